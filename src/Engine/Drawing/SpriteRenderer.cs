namespace Fernhallow.Engine;

/// <summary>Shows a picture with its pivot on the object's position.</summary>
public sealed class SpriteRenderer : Renderer, ITinted, IFades, IPictured
{
    private const float HalfSeen = 0.5f;

    /// <summary>Null draws nothing.</summary>
    public Picture? Picture
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Reshaped();
        }
    }

    /// <summary>Mirrors left and right around the pivot.</summary>
    public bool FlipX
    {
        get;
        set
        {
            field = value;
            Reshaped();
        }
    }

    public bool FlipY
    {
        get;
        set
        {
            field = value;
            Reshaped();
        }
    }

    public Color Tint
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Repainted();
        }
    } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    /// <summary>An unlit sprite keeps its colours at night.</summary>
    public bool Lit { get; set; } = true;

    public Light Light { get; set; } = Lights.World;

    /// <summary>Multiplies the picture by the tone with the name <see cref="Tone"/>.</summary>
    public Tones? Tones { get; set; }

    public string? Tone { get; set; }

    /// <summary>Named numbers, such as how far a wave of light has run over it.</summary>
    public Effects? Effects { get; set; }

    /// <summary>Cuts the sprite to a shape, as long as the mask is there and switched on.</summary>
    public SpriteMask? Mask { get; set; }

    /// <summary>Shows what lies outside of the <see cref="Mask"/> instead of what lies inside.</summary>
    public bool ShowsOutside { get; set; }

    /// <summary>The tint with tone and light, as it is drawn.</summary>
    public Color ShownTint
    {
        get
        {
            var tint = Tint;
            if (Tone != null && Tones != null) tint *= Tones[Tone];
            return Lit ? tint * Light.Tint : tint;
        }
    }

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Picture is not { } picture || Tint.A <= 0) return;
        var toPixels = PictureToWorld(picture) * worldToPixels;
        var mask = Mask is { Running: true } ? Mask : null;
        mask?.Cut(painter, worldToPixels, !ShowsOutside);
        painter.Picture(picture, toPixels, ShownTint);
        if (Effects != null) Glaze.Draw(painter, picture, toPixels, Effects, Tint.A * painter.Opacity);
        if (mask == null) return;
        painter.Flush();
        painter.Close();
    }

    /// <summary>Whether it hides what lies behind a point of the world.</summary>
    /// <param name="faintest">How faint it may be; as a rule one sees through what is half faded.</param>
    public bool Covers(Vector2 world, float faintest = HalfSeen) => Running && Tint.A > faintest && Picture is { } picture
        && Matrix3x2.Invert(PictureToWorld(picture), out var toPicture) && picture.Covers(Vector2.Transform(world, toPicture));

    /// <summary>The upright box around what is drawn, in the world.</summary>
    public Box Bounds => Picture is { } picture ? picture.Trimmed.Through(PictureToWorld(picture)) : default;

    protected override Box? MeasureExtent() => Bounds;

    private Matrix3x2 PictureToWorld(Picture picture)
    {
        var unit = 1 / picture.PixelsPerUnit;
        return Matrix3x2.CreateScale(FlipX ? -unit : unit, FlipY ? -unit : unit) * Owner.Transform.LocalToWorld;
    }
}
