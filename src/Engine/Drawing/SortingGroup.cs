namespace Fernhallow.Engine;

/// <summary>Draws all renderers of its object and below it as one, so that nothing else comes between them.</summary>
public sealed class SortingGroup : Renderer
{
    private readonly Action<Painter, Matrix3x2> _drawContent;
    private KeptPicture? _kept;
    private bool _stale = true;

    public SortingGroup()
    {
        Content = new DrawList { Group = this };
        _drawContent = DrawContent;
    }

    /// <summary>
    /// For what seldom changes and the light of the world shines on, such as the ground: it is kept as a picture as long as nothing
    /// changes.
    /// Movements inside a group within the group are not noticed.
    /// </summary>
    public bool Still { get; set; }

    internal DrawList Content { get; }

    /// <summary>To be called by whatever below it has changed.</summary>
    internal void Touch() => _stale = true;

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Content.Sort()) _stale = true;
        if (Still && (_kept ??= new KeptPicture()).Draw(painter, worldToPixels, _stale, _drawContent))
        {
            _stale = false;
            return;
        }
        DrawContent(painter, worldToPixels);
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

    private void DrawContent(Painter painter, Matrix3x2 worldToPixels) =>
        Content.Draw(painter, worldToPixels, painter.VisibleThrough(worldToPixels));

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
