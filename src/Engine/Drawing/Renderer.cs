namespace Fernhallow.Engine;

/// <summary>
/// Visible component. The drawing order depends on the sorting layer, then on the order, then on the depth. Among equal renderers, the one
/// that was created first is drawn first.
/// </summary>
public abstract class Renderer : Component, IDrawable
{
    private static int _nextSerial;

    private static readonly ResetAtRestart _reset = new(() => _nextSerial = 0);

    private int _sortingLayerId = SortingLayers.DefaultId;
    private int _seenVersion = -1;

    public string SortingLayer { get => SortingLayers.Name(_sortingLayerId); set => SortingLayerId = SortingLayers.Id(value); }

    public int SortingLayerId
    {
        get => _sortingLayerId;
        set
        {
            _sortingLayerId = value;
            Resort();
        }
    }

    /// <summary>Drawing order within the sorting layer. A renderer with a larger value is drawn later.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            Resort();
        }
    }

    /// <summary>
    /// Number from 0 to 31, by which cameras choose what they show. For renderers in a <see cref="SortingGroup"/>, the layer of the group
    /// counts.
    /// </summary>
    public int Layer { get; set; }

    internal int Serial { get; } = _nextSerial++;

    internal DrawList? DrawList { get; set; }

    /// <summary>
    /// Axis-aligned rectangle around the renderer at its last known position, in the world. If it is null, the extent is unknown, and the
    /// renderer is always drawn.
    /// </summary>
    internal RectF? Extent { get; private set; }

    internal float WorldDepth { get; private set; }

    /// <summary>Whether the renderer is drawn on top of all cameras. Its world units are pixels of the screen then.</summary>
    protected internal virtual bool IsOverlay => false;

    public abstract void Draw(Painter painter, in Matrix3x2 worldToPixels);

    /// <summary>Whether this renderer is drawn after the other renderer, and covers it where both overlap.</summary>
    public bool IsOver(Renderer other) => DrawList.Compare(this, other) > 0;

    /// <summary>
    /// Returns the axis-aligned rectangle around the renderer in the world. Called again only after a movement or
    /// <see cref="InvalidateExtent"/>.
    /// </summary>
    protected virtual RectF? MeasureExtent() => null;

    /// <summary>Call this when the extent has changed for another reason than a movement of the object.</summary>
    protected void InvalidateExtent() => _seenVersion = -1;

    /// <summary>Call this when the renderer looks different at the same position.</summary>
    protected void InvalidateContent() => DrawList?.Group?.MarkDirty();

    /// <summary>Call this when <see cref="IsOverlay"/> or a parent has changed.</summary>
    protected internal void UpdateDrawList()
    {
        DrawList?.Remove(this);
        if (Running) DrawList.Of(this)?.Add(this);
    }

    /// <summary>Updates everything that depends on the position. Returns true if the position has changed.</summary>
    internal bool Refresh()
    {
        var place = Owner.Transform;
        if (_seenVersion == place.Version) return false;
        _ = place.LocalToWorld; // a transform counts its next change only after this property was read
        _seenVersion = place.Version;
        Extent = MeasureExtent();
        WorldDepth = place.WorldDepth;
        return true;
    }

    internal override void CallEnabled()
    {
        _seenVersion = -1;
        UpdateDrawList();
        base.CallEnabled();
    }

    internal override void CallDisabled()
    {
        DrawList?.Remove(this);
        base.CallDisabled();
    }

    private void Resort() => DrawList?.Resort();
}
