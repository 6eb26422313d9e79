namespace Fernhallow;

public sealed class AvatarSkinColorData : AvatarLookData
{
    public Color skinTone { get; init; } = Color.White;
    public Color blushTone { get; init; } = Color.White;
    public Color mouthTone { get; init; } = Color.White;
    public Color tongueTone { get; init; } = Color.White;
    public Color noseTone { get; init; } = Color.White;

    /// <summary>Colour that multiplies brows and closed eyes, so that they stay visible on dark skin. White changes nothing.</summary>
    public Color LineTone { get; init; } = Color.White;

    public override AvatarLookType LookType => AvatarLookType.SkinColor;
}
