namespace Fernhallow.Engine;

/// <summary>Makes the object's rectangle as big as its text, picture or layout wants to be.</summary>
public sealed class FitContent : Component
{
    public bool Width { get; set; }

    public bool Height { get; set; } = true;

    protected override void OnEnabled() => Layouts.MarkDirty(Owner);
}
