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

    public Picture? Picture
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (HasOwner) Layouts.Touch(Owner);
        }
    }

    /// <inheritdoc cref="SpriteRenderer.Tones"/>
    public Tones? Tones { get; set; }

    public string? Tone { get; set; }

    /// <summary>Shows only this part of the picture, from 0 to 1.</summary>
    public float FillAmount { get; set; } = 1;

    public FillDirection FillDirection { get; set; }

    /// <summary>Stretches the middle and keeps the borders, if the picture has any.</summary>
    public bool Sliced { get; set; } = true;

    /// <summary>Fits the whole picture into the rectangle without distorting it.</summary>
    public bool KeepAspect { get; set; }

    /// <summary>
    /// Fills the whole rectangle without distorting the picture. What then lies outside is shared out by the rectangle's pivot:
    /// a ground whose pivot is at the lower edge stays whole there.
    /// </summary>
    public bool Covers { get; set; }

    /// <summary>Leaves out the empty margins of the drawing.</summary>
    public bool Trimmed { get; set; }

    /// <summary>Mirrors the picture from left to right.</summary>
    public bool Flipped { get; set; }

    /// <summary>Takes touches only within the ellipse that fills its rectangle. What lies in the corners belongs to others.</summary>
    public bool IsRound { get; set; }

    /// <summary>Named numbers, such as how far a wave of light has run over it.</summary>
    public Effects? Effects { get; set; }

    public override Vector2 PreferredSize => Picture?.Size ?? Vector2.Zero;

    /// <summary>A picture that its control shows in place of its own for now.</summary>
    internal Picture? StatePicture { get; set; }

    protected internal override bool Meets(Vector2 local)
    {
        if (!base.Meets(local)) return false;
        var box = Owner.Transform.Bounds;
        return !IsRound || ((local - box.Center) / (box.Size / 2)).LengthSquared() <= 1;
    }

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color veil)
    {
        var amount = Math.Clamp(FillAmount, 0, 1);
        if (amount <= 0) return;
        var box = Owner.Transform.Bounds;
        var tint = Tint * veil;
        if (Tone != null && Tones != null) tint *= Tones[Tone];
        var part = new Box(
            new Vector2(FillDirection == FillDirection.Left ? 1 - amount : 0, FillDirection == FillDirection.Down ? 1 - amount : 0),
            new Vector2(FillDirection == FillDirection.Right ? amount : 1, FillDirection == FillDirection.Up ? amount : 1));
        var matrix = Flipped ? new Matrix3x2(-1, 0, 0, 1, box.Min.X + box.Max.X, 0) * localToPixels : localToPixels;
        if ((StatePicture ?? Picture) is not { } picture)
        {
            painter.Fill(new Box(box.Min + part.Min * box.Size, box.Min + part.Max * box.Size), matrix, tint);
            return;
        }
        if ((KeepAspect || Covers) && picture.Size is { X: > 0, Y: > 0 }) box = Fit(picture, box);
        Box? shown = amount < 1 ? part : null;
        if (Sliced && !KeepAspect && !Covers) painter.NineSlice(picture, box, matrix, tint, part: shown);
        else painter.Picture(picture, box, matrix, tint, shown);
        if (Effects == null || picture.Size.X <= 0 || picture.Size.Y <= 0) return;
        var stretch = Matrix3x2.CreateScale(box.Size / picture.Size);
        stretch.Translation = box.Min + new Vector2(picture.Pivot.X, picture.Size.Y - picture.Pivot.Y) * box.Size / picture.Size;
        Glaze.Draw(painter, picture, stretch * matrix, Effects, tint.A * painter.Opacity);
    }

    /// <summary>The box that the whole drawing takes up, so that what shall be seen of it fits, or covers the rectangle.</summary>
    private Box Fit(Picture picture, Box box)
    {
        var (seen, middle) = (picture.Size, Vector2.Zero);
        if (Trimmed && picture.TrimmedSize is { X: > 0, Y: > 0 } trimmed)
        {
            seen = trimmed;
            middle = picture.TrimOffset + trimmed / 2 - picture.Size / 2;
        }
        var (wide, high) = (box.Width / seen.X, box.Height / seen.Y);
        var scale = Covers ? MathF.Max(wide, high) : MathF.Min(wide, high);
        var center = box.Center - new Vector2(middle.X, -middle.Y) * scale;
        if (Covers) center += (new Vector2(0.5f) - Owner.Rect.Pivot) * (seen * scale - box.Size);
        return new Box(center - picture.Size * scale / 2, center + picture.Size * scale / 2);
    }
}
