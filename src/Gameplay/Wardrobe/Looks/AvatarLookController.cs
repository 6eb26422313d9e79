/*
 * Holds the current hair style, hair colour and skin colour of a figure, and announces each new
 * one through its own event. SetLookData chooses the setter by the runtime type of the look.
 * Updaters such as AvatarHairStyleUpdater subscribe when they are enabled and then read the stored
 * property.
 */
namespace Fernhallow;

/// <summary>Passes each new look to the parts of the figure that show it. Parts that are enabled later read the current looks.</summary>
public sealed class AvatarLookController : Component
{
    public event Action<AvatarHairStyleData>? OnHairStyleChange;
    public event Action<AvatarHairColorData>? OnHairColorChange;
    public event Action<AvatarSkinColorData>? OnSkinColorChange;

    public AvatarHairStyleData? HairStyle { get; private set; }
    public AvatarHairColorData? HairColor { get; private set; }
    public AvatarSkinColorData? SkinColor { get; private set; }

    public void SetLookData(AvatarLookData lookData)
    {
        // A look of another type matches no case and is dropped without an event.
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
        // Stored before the event, so that a handler that reads HairStyle gets the new style.
        HairStyle = style;
        OnHairStyleChange.Raise(style);
    }

    public void SetHairColorData(AvatarHairColorData color)
    {
        HairColor = color;
        OnHairColorChange.Raise(color);
    }

    public void SetSkinColorData(AvatarSkinColorData skin)
    {
        SkinColor = skin;
        OnSkinColorChange.Raise(skin);
    }
}
