namespace Fernhallow.Engine;

/// <summary>
/// A list of any length in a <see cref="ScrollView"/> on the same object. It makes only as many cells as are seen and fills them anew
/// as they come back at the other end, so that scrolling costs next to nothing. The content needs no layout.
/// </summary>
public sealed class CellList : Component
{
    private readonly List<(SceneObject Cell, int Index)> _cells = [];
    private (int First, int Cells, int Columns, Vector2 Room) _seen;

    /// <summary>Makes one empty cell.</summary>
    public required Func<SceneObject> Compose { get; init; }

    /// <summary>Shows the item of a number in a cell that may have shown another one.</summary>
    public required Action<SceneObject, int> Fill { get; init; }

    public Vector2 CellSize { get; init; } = new(100, 100);

    public Vector2 Spacing { get; init; }

    public Margins Padding { get; init; }

    /// <summary>Cells in a row; 0 for as many as fit.</summary>
    public int Columns { get; init; }

    /// <summary>How many items there are. After a change of the items themselves call <see cref="Refresh"/>.</summary>
    public int Count
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Refresh();
        }
    }

    private ScrollView Scroll => field ??= Require<ScrollView>();

    private Vector2 Step => CellSize + Spacing;

    /// <summary>Fills all cells that are seen anew.</summary>
    public void Refresh()
    {
        for (var i = 0; i < _cells.Count; i++) _cells[i] = (_cells[i].Cell, -1);
        _seen = default;
        if (Running) Arrange();
    }

    /// <summary>Scrolls so that an item stands in the first row, as far as the end of the list allows it.</summary>
    public void Show(int index)
    {
        Layouts.Now(Owner);
        Arrange();
        if (Scroll.Content is not { } content) return;
        var range = content.Transform.Size.Y - Owner.Transform.Size.Y;
        if (range <= 0) return;
        Scroll.NormalizedPosition = new Vector2(0, 1 - Math.Clamp(index / _seen.Columns * Step.Y / range, 0, 1));
        Arrange();
    }

    protected override void OnEnabled() => Refresh();

    protected override void OnLateFrame() => Arrange();

    private void Arrange()
    {
        if (Scroll.Content is not { } content) return;
        var view = Owner.Transform.Bounds;
        var room = view.Size;
        var columns = Columns > 0 ? Columns : Math.Max(1, (int)((room.X - Padding.Sum.X + Spacing.X + 0.5f) / Step.X));
        var rows = (Count + columns - 1) / columns;
        var height = MathF.Max(0, rows * Step.Y - Spacing.Y) + Padding.Sum.Y;
        if (content.Rect.Size.Y != height) content.Rect = content.Rect with { Size = content.Rect.Size with { Y = height } };

        var place = content.Transform;
        var scrolled = place.Position.Y + place.Bounds.Max.Y - view.Max.Y;
        var rowsSeen = (int)MathF.Ceiling(room.Y / Step.Y) + 1;
        var first = Math.Clamp((int)((scrolled - Padding.Top) / Step.Y), 0, Math.Max(0, rows - rowsSeen)) * columns;
        var seen = (first, Math.Min(rowsSeen, rows) * columns, columns, room);
        if (seen == _seen) return;
        if (columns != _seen.Columns || room != _seen.Room)
        {
            for (var i = 0; i < _cells.Count; i++) _cells[i] = (_cells[i].Cell, -1); // all stand elsewhere now
        }
        _seen = seen;
        while (_cells.Count < _seen.Cells) _cells.Add((Make(content), -1));
        for (var i = 0; i < _cells.Count; i++) Put(i);
    }

    private SceneObject Make(SceneObject content)
    {
        var cell = Compose();
        cell.Active = false;
        content.Children.Add(cell);
        return cell;
    }

    /// <summary>Each cell takes every so-many-th item, so that a step down changes only the cells of one row.</summary>
    private void Put(int at)
    {
        var (cell, shown) = _cells[at];
        var index = at < _seen.Cells ? _seen.First + Modulo(at - _seen.First, _seen.Cells) : Count;
        if (index == shown && cell.Active) return;
        _cells[at] = (cell, index);
        cell.Active = index < Count;
        if (!cell.Active) return;
        var left = (_seen.Room.X - Padding.Sum.X - _seen.Columns * Step.X + Spacing.X) / 2; // what is over goes to both sides
        var corner = new Vector2(Padding.Left + left, -Padding.Top) + new Vector2(index % _seen.Columns, -(index / _seen.Columns)) * Step;
        cell.Rect = new RectLayout(
            Vector2.UnitY, Vector2.UnitY, RectLayout.Middle, corner + new Vector2(CellSize.X, -CellSize.Y) / 2, CellSize);
        Fill(cell, index);
    }

    private static int Modulo(int number, int by) => (number % by + by) % by;
}
