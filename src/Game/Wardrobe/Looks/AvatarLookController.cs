/*
 * Changes the look of the figure on the same object and tells others about it. SetLookData sends a
 * look to the setter for its type, and the setters can be called directly as well. Each changes
 * the figure first and raises its event afterwards, so listeners find the new look in place.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

/// <summary>
/// Puts looks on the figure beside it: skin and hair are tones that all its parts share, a hair style is a drawing it wears.
/// </summary>
public sealed class AvatarLookController : Component
{
    public event Action<AvatarHairStyleData>? OnHairStyleChange;
    public event Action<AvatarHairColorData>? OnHairColorChange;
    public event Action<AvatarSkinColorData>? OnSkinColorChange;

    private Figure Figure => field ??= Require<Figure>();

    public void SetLookData(AvatarLookData lookData)
    {
        // A look of another type, or null, matches no case: nothing changes and no event is
        // raised.
        switch (lookData)
        {
            case AvatarSkinColorData skin:
                SetSkinColorData(skin);
                break;
            case AvatarHairColorData color:
                SetHairColorData(color);
                break;
            case AvatarHairStyleData style:
                SetHairStyleData(style);
                break;
        }
    }

    public void SetHairStyleData(AvatarHairStyleData style)
    {
        Figure.Wear(style.Drawing);
        OnHairStyleChange.Raise(style);
    }

    public void SetHairColorData(AvatarHairColorData color)
    {
        // The colour belongs to the figure's tones and not to the drawing, so a change of style
        // doesn't have to set it again.
        Figure.Tones["hair"] = color.hairColor;
        OnHairColorChange.Raise(color);
    }

    public void SetSkinColorData(AvatarSkinColorData skin)
    {
        // The five tones belong together and are all replaced before the event, so no listener
        // sees a mixture of two skins.
        var tones = Figure.Tones;
        (tones["skin"], tones["blush"], tones["mouth"], tones["tongue"], tones["nose"]) = (skin.skinTone, skin.blushTone, skin.mouthTone,
            skin.tongueTone, skin.noseTone);
        OnSkinColorChange.Raise(skin);
    }
}
