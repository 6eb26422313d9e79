namespace Fernhallow.Engine;

/// <summary>Shows a texture in the UI, such as the <see cref="Stage"/> that a camera films into.</summary>
public sealed class StageImage : Graphic
{
    public Texture? Texture { get; set; }

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color veil)
    {
        if (Texture != null) painter.Texture(Texture, Owner.Transform.Bounds, localToPixels, Tint * veil);
    }
}
