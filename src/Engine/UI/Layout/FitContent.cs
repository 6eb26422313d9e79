namespace Fernhallow.Engine;

/// <summary>Makes the object's rectangle as large as its text, image or layout needs to be.</summary>
public sealed class FitContent : Component
{
    public bool Width { get; set; }

    public bool Height { get; set; } = true;

    protected override void OnEnabled() => Layouts.MarkDirty(Owner);
}
