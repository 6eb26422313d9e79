/*
 * Writes the colours of a skin into the palette of the Figure above, where each updater sets only
 * the keys for its SkinColorType.
 */
namespace Fernhallow;

public enum SkinColorType
{
    None,
    Body,
    Mouth,
    Nose,
}

/// <summary>Applies the colours of a skin to one part of the player's figure.</summary>
public sealed class AvatarSkinColorUpdater : Component
{
    public required SkinColorType SkinColorType { get; init; }

    public void SetSkinColor(AvatarSkinColorData skin)
    {
        // Requires a Figure above the owner. With the type None, the palette stays unchanged.
        var tones = Owner.GetAbove<Figure>()!.Palette;
        if (SkinColorType == SkinColorType.Body)
            (tones["skin"], tones["blush"], tones["lines"]) = (skin.skinTone, skin.blushTone, skin.LineTone);
        else if (SkinColorType == SkinColorType.Mouth) (tones["mouth"], tones["tongue"]) = (skin.mouthTone, skin.tongueTone);
        else if (SkinColorType == SkinColorType.Nose) tones["nose"] = skin.noseTone;
    }

    protected override void OnEnabled()
    {
        if (Owner.GetAbove<AvatarLookController>() is not { } looks) return;
        Listen(looks, l => l.OnSkinColorChange += SetSkinColor, l => l.OnSkinColorChange -= SetSkinColor);
        // The event isn't repeated for a part that is enabled later, so the current skin is
        // applied here. It is null until one is set.
        if (looks.SkinColor is { } skin) SetSkinColor(skin);
    }
}
