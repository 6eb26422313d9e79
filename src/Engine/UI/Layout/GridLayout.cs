/*
 * Fills a grid of equal cells from the left, row after row downwards. When the object may shrink,
 * the base class calls ScaleIn before Arrange, and a private field carries the chosen column count
 * from one to the other. While that field is 0, Arrange derives the count from the width, as
 * Measure does.
 */
namespace Fernhallow.Engine;

/// <summary>Places the children in cells of equal size, row by row.</summary>
public sealed class GridLayout : Layout
{
    private int _columns;

    public Vector2 CellSize { get; set; } = new(100, 100);

    public Vector2 Spacing { get; set; }

    /// <summary>
    /// Number of cells in a row. 0 for as many as fit. If the grid has to shrink, it may use more columns, so that the cells stay larger.
    /// </summary>
    public int Columns { get; set; }

    private int Count
    {
        get
        {
            var count = 0;
            foreach (var child in Owner.Children) count += IsIncluded(child) ? 1 : 0;
            return count;
        }
    }

    protected internal override Vector2 Measure(float width)
    {
        var count = Count;
        var columns = ColumnsIn(width, count);
        var rows = (count + columns - 1) / columns;
        return Extent(columns, rows) + Padding.Sum;
    }

    private protected override float ScaleIn(Vector2 available)
    {
        var (count, best) = (Count, 0f);
        if (count == 0) return 1;
        var columns = ColumnsIn(available.X, count);
        // More columns can save rows: 9 cells of 100 without spacing in 200 x 200 get scale 0.4
        // with 2 columns, 0.67 with 3 and 0.5 with 4, so 3 wins.
        do
        {
            var fits = available / (Extent(Math.Min(columns, count), (count + columns - 1) / columns) + Padding.Sum);
            if (MathF.Min(fits.X, fits.Y) > best) (best, _columns) = (MathF.Min(fits.X, fits.Y), columns);
        }
        while (++columns <= count && best < 1);
        return best;
    }

    protected override void Arrange(Vector2 available)
    {
        var count = Count;
        if (count == 0) return;
        var columns = _columns > 0 ? _columns : ColumnsIn(available.X, count);
        var rest = available - Padding.Sum - Extent(Math.Min(columns, count), (count + columns - 1) / columns);
        // Align.Y counts from the bottom, but the corner from the top.
        var corner = new Vector2(Padding.Left + rest.X * Align.X, Padding.Top + rest.Y * (1 - Align.Y));
        var i = 0;
        foreach (var child in Owner.Children)
        {
            if (!IsIncluded(child)) continue;
            Put(child, corner + new Vector2(i % columns, i / columns) * (CellSize + Spacing), CellSize);
            i++;
        }
    }

    /// <summary>
    /// No gap follows the last cell. Without rows, the height stays 0 instead of becoming negative.
    /// </summary>
    private Vector2 Extent(int columns, int rows) =>
        new Vector2(columns, rows) * (CellSize + Spacing) - (rows > 0 ? Spacing : new Vector2(Spacing.X, 0));

    private int ColumnsIn(float width, int count)
    {
        if (Columns > 0) return Columns;
        if (!float.IsFinite(width)) return Math.Max(1, count);
        // The added spacing makes up for the missing last gap: width 320, cells of 100 and gaps of
        // 10 give 330.5 / 110, so 3 columns.
        return Math.Max(1, (int)((width - Padding.Sum.X + Spacing.X + 0.5f) / (CellSize.X + Spacing.X)));
    }
}
