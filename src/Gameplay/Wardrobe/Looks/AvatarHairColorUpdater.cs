namespace Fernhallow;

/// <summary>Applies the hair colour to the player's figure. All parts of the hair share this colour.</summary>
public sealed class AvatarHairColorUpdater : Component
{
    public void SetHairColor(AvatarHairColorData color)
    {
        var tones = Owner.GetAbove<Figure>()!.Palette;
        (tones["hair"], tones["shine"]) = (color.hairColor, color.Shine);
    }

    protected override void OnEnabled()
    {
        if (Owner.GetAbove<AvatarLookController>() is not { } looks) return;
        Listen(looks, l => l.OnHairColorChange += SetHairColor, l => l.OnHairColorChange -= SetHairColor);
        if (looks.HairColor is { } color) SetHairColor(color);
    }
}
