namespace Fernhallow.Engine;

/// <summary>Places the children of its object one after another.</summary>
public abstract class Layout : Component
{
    public Margins Padding { get; set; }

    /// <summary>Where the children stand when there is room left: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vector2 Align { get; set; } = new(0, 1);
}

/// <summary>Children side by side.</summary>
public sealed class RowLayout : Layout
{
    public float Spacing { get; set; }

    /// <summary>Makes all children as high as the row.</summary>
    public bool Stretch { get; set; }

    /// <summary>From right to left.</summary>
    public bool Reversed { get; set; }
}

/// <summary>Children one below the other.</summary>
public sealed class ColumnLayout : Layout
{
    public float Spacing { get; set; }

    /// <summary>Makes all children as wide as the column.</summary>
    public bool Stretch { get; set; }

    /// <summary>From the bottom up.</summary>
    public bool Reversed { get; set; }
}

/// <summary>Children in cells of one size, row by row.</summary>
public sealed class GridLayout : Layout
{
    public Vector2 CellSize { get; set; } = new(100, 100);

    public Vector2 Spacing { get; set; }

    /// <summary>Cells in a row; 0 for as many as fit.</summary>
    public int Columns { get; set; }
}
