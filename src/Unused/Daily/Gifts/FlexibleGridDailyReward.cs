namespace Fernhallow;

/// <summary>Grid with cells of equal size for daily rewards. <see cref="fitType"/> decides how many rows and columns it has.</summary>
public sealed class FlexibleGridDailyReward : Layout
{
    public enum FitType
    {
        /// <summary>As many rows as columns.</summary>
        Uniform,
        Width,
        Height,
        FixedRows,
        FixedColumns,
    }

    public FitType fitType { get; set; }
    public int rows { get; set; } = 1;
    public int columns { get; set; } = 1;

    /// <summary>
    /// Size of a cell. If <see cref="fitX"/> or <see cref="fitY"/> is true, the width or the height is calculated from the available space
    /// instead.
    /// </summary>
    public Vector2 cellSize { get; set; } = new(100, 100);
    public Vector2 spacing { get; set; }
    public bool fitX { get; set; }
    public bool fitY { get; set; }

    protected override Vector2 Measure(float width)
    {
        Count();
        return new Vector2(columns, rows) * (cellSize + spacing) - spacing + Padding.Sum;
    }

    protected override void Arrange(Vector2 room)
    {
        Count();
        cellSize = new Vector2(
            fitX ? (room.X - 2 * spacing.X - Padding.Left - Padding.Right) / columns : cellSize.X,
            fitY ? (room.Y - 2 * spacing.Y - Padding.Top - Padding.Bottom) / rows : cellSize.Y);
        var corner = new Vector2(Padding.Left, Padding.Top);
        foreach (var (i, child) in Owner.Children.Where(IsIncluded).Index())
            Put(child, corner + new Vector2(i % columns, i / columns) * (cellSize + spacing), cellSize);
    }

    private void Count()
    {
        var children = Math.Max(1, Owner.Children.Count(IsIncluded));
        if (fitType is FitType.Uniform or FitType.Width or FitType.Height) rows = columns = (int)MathF.Ceiling(MathF.Sqrt(children));
        (rows, columns) = (Math.Max(1, rows), Math.Max(1, columns));
        if (fitType is FitType.Width or FitType.FixedColumns) rows = (children + columns - 1) / columns;
        if (fitType is FitType.Height or FitType.FixedRows) columns = (children + rows - 1) / rows;
    }
}
