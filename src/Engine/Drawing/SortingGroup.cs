namespace Fernhallow.Engine;

/// <summary>Draws all renderers of its object and the descendants as one unit, so that no other renderer is drawn between them.</summary>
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
    /// Whether the group is cached as an image until something changes. For content that rarely changes and is lit by
    /// <see cref="Lights.World"/>, such as the ground. Movements in a group within this group are not noticed.
    /// </summary>
    public bool IsStatic { get; set; }

    internal DrawList Content { get; }

    /// <summary>Call this when a renderer of the group has changed.</summary>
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

    /// <summary>Puts all renderers of an object and its descendants into the lists to which they belong now.</summary>
    internal static void UpdateDrawListsBelow(SceneObject sceneObject)
    {
        foreach (var component in sceneObject.Components)
        {
            if (component is Renderer { Running: true } renderer) renderer.UpdateDrawList();
        }
        foreach (var child in sceneObject.Children) UpdateDrawListsBelow(child);
    }
}
