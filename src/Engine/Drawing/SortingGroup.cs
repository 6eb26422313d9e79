namespace Fernhallow.Engine;

/// <summary>Draws all renderers of its object and below it as one, so that nothing else comes between them.</summary>
public sealed class SortingGroup : Renderer
{
    private readonly Action<Painter, Matrix3x2> _drawContent;
    private GroupCache? _cache;
    private bool _isDirty = true;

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
    public bool IsStatic { get; set; }

    internal DrawList Content { get; }

    /// <summary>To be called by whatever below it has changed.</summary>
    internal void MarkDirty() => _isDirty = true;

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Content.Sort()) _isDirty = true;
        if (IsStatic && (_cache ??= new GroupCache()).Draw(painter, worldToPixels, _isDirty, _drawContent))
        {
            _isDirty = false;
            return;
        }
        DrawContent(painter, worldToPixels);
    }

    internal override void CallEnabled()
    {
        base.CallEnabled();
        UpdateDrawListsBelow(Owner);
    }

    internal override void CallDisabled()
    {
        base.CallDisabled();
        if (Owner.ActiveInScene) UpdateDrawListsBelow(Owner);
    }

    private void DrawContent(Painter painter, Matrix3x2 worldToPixels) =>
        Content.Draw(painter, worldToPixels, painter.VisibleThrough(worldToPixels));

    /// <summary>Puts all renderers from an object downwards into the lists they belong to now.</summary>
    internal static void UpdateDrawListsBelow(SceneObject sceneObject)
    {
        foreach (var component in sceneObject.Components)
        {
            if (component is Renderer { Running: true } renderer) renderer.UpdateDrawList();
        }
        foreach (var child in sceneObject.Children) UpdateDrawListsBelow(child);
    }
}
