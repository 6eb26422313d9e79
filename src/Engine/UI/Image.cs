namespace Fernhallow.Engine;

/// <summary>The way in which a partly filled image grows.</summary>
public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,
}

/// <summary>A picture in the UI; without one a plain rectangle in its tint.</summary>
public sealed class Image : Graphic, IPictured
{
    public Image() => TakesTouches = true;

    public Picture? Picture { get; set; }

    /// <summary>Shows only this part of the picture, from 0 to 1.</summary>
    public float FillAmount { get; set; } = 1;

    public FillDirection FillDirection { get; set; }

    /// <summary>Stretches the middle and keeps the borders, if the picture has any.</summary>
    public bool Sliced { get; set; } = true;

    /// <summary>Fits the whole picture into the rectangle without distorting it.</summary>
    public bool KeepAspect { get; set; }

    public override Vector2 PreferredSize => Picture?.Size ?? Vector2.Zero;
}
