namespace Fernhallow.Engine;

/// <summary>Shows a picture with its pivot on the object's position.</summary>
public sealed class SpriteRenderer : Renderer, IHasTint, IHasOpacity, IHasSprite
{
    private const float HalfSeen = 0.5f;

    /// <summary>Null draws nothing.</summary>
    public Sprite? Sprite
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateExtent();
        }
    }

    /// <summary>Mirrors left and right around the pivot.</summary>
    public bool FlipX
    {
        get;
        set
        {
            field = value;
            InvalidateExtent();
        }
    }

    public bool FlipY
    {
        get;
        set
        {
            field = value;
            InvalidateExtent();
        }
    }

    public Color Tint
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateContent();
        }
    } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    /// <summary>An unlit sprite keeps its colours at night.</summary>
    public bool Lit { get; set; } = true;

    public Light Light { get; set; } = Lights.World;

    /// <summary>Multiplies the picture by the tone with the name <see cref="ColorName"/>.</summary>
    public Palette? Palette { get; set; }

    public string? ColorName { get; set; }

    /// <summary>Named numbers, such as how far a wave of light has run over it.</summary>
    public SpriteParameters? Parameters { get; set; }

    /// <summary>Cuts the sprite to a shape, as long as the mask is there and switched on.</summary>
    public SpriteMask? Mask { get; set; }

    /// <summary>Shows what lies outside of the <see cref="Mask"/> instead of what lies inside.</summary>
    public bool ShowsOutsideMask { get; set; }

    /// <summary>The tint with tone and light, as it is drawn.</summary>
    public Color ShownTint
    {
        get
        {
            var tint = Tint;
            if (ColorName != null && Palette != null) tint *= Palette[ColorName];
            return Lit ? tint * Light.Tint : tint;
        }
    }

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Sprite is not { } picture || Tint.A <= 0) return;
        var toPixels = SpriteToWorld(picture) * worldToPixels;
        var mask = Mask is { Running: true } ? Mask : null;
        mask?.BeginClip(painter, worldToPixels, !ShowsOutsideMask);
        painter.DrawSprite(picture, toPixels, ShownTint);
        if (Parameters != null) SpriteEffectPainter.Draw(painter, picture, toPixels, Parameters, Tint.A * painter.Opacity);
        if (mask == null) return;
        painter.Flush();
        painter.CloseCanvas();
    }

    /// <summary>Whether it hides what lies behind a point of the world.</summary>
    /// <param name="minOpacity">How faint it may be; as a rule one sees through what is half faded.</param>
    public bool IsOpaqueAt(Vector2 world, float minOpacity = HalfSeen) => Running && Tint.A > minOpacity && Sprite is { } picture
        && Matrix3x2.Invert(SpriteToWorld(picture), out var toPicture) && picture.IsOpaqueAt(Vector2.Transform(world, toPicture));

    /// <summary>The upright box around what is drawn, in the world.</summary>
    public RectF Bounds => Sprite is { } picture ? picture.Trimmed.Transform(SpriteToWorld(picture)) : default;

    protected override RectF? MeasureExtent() => Bounds;

    private Matrix3x2 SpriteToWorld(Sprite sprite)
    {
        var unit = 1 / sprite.PixelsPerUnit;
        return Matrix3x2.CreateScale(FlipX ? -unit : unit, FlipY ? -unit : unit) * Owner.Transform.LocalToWorld;
    }
}
