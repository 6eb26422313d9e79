namespace Fernhallow.Engine;

/// <summary>Position of a text in its rectangle.</summary>
public enum TextAlign
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
    /// <summary>Aligned at both sides, beginning at the top.</summary>
    Justified,
}
