namespace Fernhallow.Engine;

/// <summary>Draws all renderers of its object and below it as one, so that nothing else comes between them.</summary>
public sealed class SortingGroup : Renderer
{
    public SortingGroup() => Content = new DrawList { Group = this };

    internal DrawList Content { get; }

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        Content.Sort();
        Content.Draw(painter, worldToPixels, painter.VisibleThrough(worldToPixels));
    }

    internal override void CallEnabled()
    {
        base.CallEnabled();
        RehomeBelow(Owner);
    }

    internal override void CallDisabled()
    {
        base.CallDisabled();
        if (Owner.ActiveInScene) RehomeBelow(Owner);
    }

    /// <summary>Puts all renderers from an object downwards into the lists they belong to now.</summary>
    internal static void RehomeBelow(SceneObject thing)
    {
        foreach (var component in thing.Components)
        {
            if (component is Renderer { Running: true } renderer) renderer.Rehome();
        }
        foreach (var child in thing.Children) RehomeBelow(child);
    }
}
