namespace Fernhallow.Engine;

/// <summary>
/// Something visible. Sorting layer, then order, then depth decide what is drawn over what; among equals the one that was made first lies
/// below.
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

    /// <summary>Within the sorting layer, larger is drawn later.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            Resort();
        }
    }

    /// <summary>A number from 0 to 31; a camera chooses which ones it sees. In a group that of the group counts.</summary>
    public int Layer { get; set; }

    internal int Serial { get; } = _nextSerial++;

    internal DrawList? DrawList { get; set; }

    /// <summary>Where it was seen last, in the world; null when it can't be said, then it is always drawn.</summary>
    internal RectF? Extent { get; private set; }

    internal float WorldDepth { get; private set; }

    /// <summary>True for what lies over all cameras, with pixels of the screen as its world.</summary>
    protected internal virtual bool IsOverlay => false;

    public abstract void Draw(Painter painter, in Matrix3x2 worldToPixels);

    /// <summary>True when this one is drawn after the other, so that it lies over it.</summary>
    public bool IsOver(Renderer other) => DrawList.Compare(this, other) > 0;

    /// <summary>The upright box around it in the world. Asked again only after a move or <see cref="InvalidateExtent"/>.</summary>
    protected virtual RectF? MeasureExtent() => null;

    /// <summary>To be called when something other than the object's place changes the extent.</summary>
    protected void InvalidateExtent() => _seenVersion = -1;

    /// <summary>To be called when it looks different in the same place.</summary>
    protected void InvalidateContent() => DrawList?.Group?.MarkDirty();

    /// <summary>To be called when <see cref="IsOverlay"/> or what lies above it has changed.</summary>
    protected internal void UpdateDrawList()
    {
        DrawList?.Remove(this);
        if (Running) DrawList.Of(this)?.Add(this);
    }

    /// <summary>Reads again what depends on the place; true when there was a change.</summary>
    internal bool Refresh()
    {
        var place = Owner.Transform;
        if (_seenVersion == place.Version) return false;
        _ = place.LocalToWorld; // a place counts its next change only after it was read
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
