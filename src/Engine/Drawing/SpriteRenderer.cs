namespace Fernhallow.Engine;

/// <summary>Shows a sprite with its pivot at the object's position.</summary>
public sealed class SpriteRenderer : Renderer, IHasTint, IHasOpacity, IHasSprite
{
    private const float HalfSeen = 0.5f;

    /// <summary>Sprite that is shown. Null for none.</summary>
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

    /// <summary>Whether left and right are swapped, relative to the pivot.</summary>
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

    /// <summary>Whether <see cref="Light"/> shines on the sprite. If not, the sprite keeps its colours at night.</summary>
    public bool Lit { get; set; } = true;

    public Light Light { get; set; } = Lights.World;

    /// <summary>Palette with the colour that multiplies the sprite. <see cref="ColorName"/> is the name of this colour.</summary>
    public Palette? Palette { get; set; }

    public string? ColorName { get; set; }

    /// <summary>Effects of the sprite, such as a wave of light that runs over it.</summary>
    public SpriteParameters? Parameters { get; set; }

    /// <summary>Shape to which the sprite is clipped. Ignored while the mask is disabled.</summary>
    public SpriteMask? Mask { get; set; }

    /// <summary>Whether the part outside of the <see cref="Mask"/> is shown, instead of the part inside.</summary>
    public bool ShowsOutsideMask { get; set; }

    /// <summary>Colour by which the sprite is multiplied: the tint, the colour of the palette and the light together.</summary>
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

    /// <summary>Whether the sprite covers what lies behind a point of the world.</summary>
    /// <param name="minOpacity">Sprites with this opacity or less don't count. By default, this is the opacity at which players see through
    /// a sprite.</param>
    public bool IsOpaqueAt(Vector2 world, float minOpacity = HalfSeen) => Running && Tint.A > minOpacity && Sprite is { } picture
        && Matrix3x2.Invert(SpriteToWorld(picture), out var toPicture) && picture.IsOpaqueAt(Vector2.Transform(world, toPicture));

    /// <summary>Axis-aligned rectangle around the visible part of the sprite, in the world.</summary>
    public RectF Bounds => Sprite is { } picture ? picture.Trimmed.Transform(SpriteToWorld(picture)) : default;

    protected override RectF? MeasureExtent() => Bounds;

    private Matrix3x2 SpriteToWorld(Sprite sprite)
    {
        var unit = 1 / sprite.PixelsPerUnit;
        return Matrix3x2.CreateScale(FlipX ? -unit : unit, FlipY ? -unit : unit) * Owner.Transform.LocalToWorld;
    }
}
