namespace Fernhallow.Engine;

/// <summary>Direction in which a partly filled <see cref="Image"/> grows.</summary>
public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,
}

/// <summary>Shows a sprite in the UI. Without a sprite, it is a rectangle in the colour of its tint.</summary>
public sealed class Image : Graphic, IHasSprite
{
    public Image() => TakesTouches = true;

    public Sprite? Sprite
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (HasOwner) Layouts.MarkDirty(Owner);
        }
    }

    /// <inheritdoc cref="SpriteRenderer.Palette"/>
    public Palette? Palette { get; set; }

    public string? ColorName { get; set; }

    /// <summary>Visible part of the sprite, from 0 to 1. The <see cref="FillDirection"/> tells at which side it begins.</summary>
    public float FillAmount { get; set; } = 1;

    public FillDirection FillDirection { get; set; }

    /// <summary>Whether only the middle of the sprite is stretched, and its borders keep their size.</summary>
    public bool Sliced { get; set; } = true;

    /// <summary>Whether the whole sprite is fitted into the rectangle without distortion.</summary>
    public bool KeepAspect { get; set; }

    /// <summary>
    /// Whether the sprite fills the whole rectangle without distortion. A part of it then lies outside of the rectangle. The pivot of the
    /// rectangle decides which part: with a pivot at the lower edge, the lower edge of the sprite stays visible.
    /// </summary>
    public bool FillsAndCrops { get; set; }

    /// <summary>Whether the empty margins of the drawing are ignored when the sprite is fitted into the rectangle.</summary>
    public bool Trimmed { get; set; }

    /// <summary>Whether left and right are swapped.</summary>
    public bool Flipped { get; set; }

    /// <summary>
    /// Whether the image accepts touches only within the ellipse that fills its rectangle. Touches in the corners reach other objects.
    /// </summary>
    public bool IsRound { get; set; }

    /// <summary>Effects of the sprite, such as a wave of light that runs over it.</summary>
    public SpriteParameters? Parameters { get; set; }

    public override Vector2 PreferredSize => Sprite?.Size ?? Vector2.Zero;

    /// <summary>Sprite that the control shows in its current state instead of the normal one, or null.</summary>
    internal Sprite? StateSprite { get; set; }

    /// <summary>
    /// Whether the world is rarely drawn while this image fills the screen with an opaque colour. Without a graphics card, this saves a
    /// third of the time for each frame. Don't set it for an image that covers a scene while it loads: the first frames of the scene take
    /// long, and have to be drawn before the image fades out.
    /// </summary>
    public bool ReplacesWorld { get; init; }

    /// <summary>Whether the image fills its whole rectangle with one colour that hides everything behind it.</summary>
    internal bool IsPlainAndOpaque => Sprite == null && StateSprite == null && FillAmount >= 1 && ShownTint.A >= 1;

    /// <summary>The tint, multiplied by the colour of the palette.</summary>
    private Color ShownTint => ColorName != null && Palette != null ? Tint * Palette[ColorName] : Tint;

    protected internal override bool HitTest(Vector2 local)
    {
        if (!base.HitTest(local)) return false;
        var box = Owner.Transform.Bounds;
        return !IsRound || ((local - box.Center) / (box.Size / 2)).LengthSquared() <= 1;
    }

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color parentTint)
    {
        var amount = Math.Clamp(FillAmount, 0, 1);
        if (amount <= 0) return;
        var box = Owner.Transform.Bounds;
        var tint = ShownTint * parentTint;
        var part = new RectF(
            new Vector2(FillDirection == FillDirection.Left ? 1 - amount : 0, FillDirection == FillDirection.Down ? 1 - amount : 0),
            new Vector2(FillDirection == FillDirection.Right ? amount : 1, FillDirection == FillDirection.Up ? amount : 1));
        var matrix = Flipped ? new Matrix3x2(-1, 0, 0, 1, box.Min.X + box.Max.X, 0) * localToPixels : localToPixels;
        if ((StateSprite ?? Sprite) is not { } picture)
        {
            painter.FillRect(new RectF(box.Min + part.Min * box.Size, box.Min + part.Max * box.Size), matrix, tint);
            return;
        }
        if ((KeepAspect || FillsAndCrops) && picture.Size is { X: > 0, Y: > 0 }) box = Fit(picture, box);
        RectF? shown = amount < 1 ? part : null;
        if (Sliced && !KeepAspect && !FillsAndCrops) painter.DrawNineSlice(picture, box, matrix, tint, part: shown);
        else painter.DrawSprite(picture, box, matrix, tint, shown);
        if (Parameters == null || picture.Size.X <= 0 || picture.Size.Y <= 0) return;
        var stretch = Matrix3x2.CreateScale(box.Size / picture.Size);
        stretch.Translation = box.Min + new Vector2(picture.Pivot.X, picture.Size.Y - picture.Pivot.Y) * box.Size / picture.Size;
        SpriteEffectPainter.Draw(painter, picture, stretch * matrix, Parameters, tint.A * painter.Opacity);
    }

    /// <summary>
    /// Returns the rectangle in which the whole sprite is drawn. It is larger than the given rectangle if the margins
    /// (<see cref="Trimmed"/>) or other parts of the sprite (<see cref="FillsAndCrops"/>) may lie outside.
    /// </summary>
    private RectF Fit(Sprite sprite, RectF rect)
    {
        var (seen, middle) = (sprite.Size, Vector2.Zero);
        if (Trimmed && sprite.TrimmedSize is { X: > 0, Y: > 0 } trimmed)
        {
            seen = trimmed;
            middle = sprite.TrimOffset + trimmed / 2 - sprite.Size / 2;
        }
        var (wide, high) = (rect.Width / seen.X, rect.Height / seen.Y);
        var scale = FillsAndCrops ? MathF.Max(wide, high) : MathF.Min(wide, high);
        var center = rect.Center - new Vector2(middle.X, -middle.Y) * scale;
        if (FillsAndCrops) center += (new Vector2(0.5f) - Owner.Rect.Pivot) * (seen * scale - rect.Size);
        return new RectF(center - sprite.Size * scale / 2, center + sprite.Size * scale / 2);
    }
}
