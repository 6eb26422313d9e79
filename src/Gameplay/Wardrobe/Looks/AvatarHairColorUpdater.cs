namespace Fernhallow;

/// <summary>Gives the figure's hair its colour: a tone that all its parts share.</summary>
public sealed class AvatarHairColorUpdater : Component
{
    public void SetHairColor(AvatarHairColorData color) => Owner.GetAbove<Figure>()!.Palette["hair"] = color.hairColor;

    protected override void OnEnabled()
    {
        if (Owner.GetAbove<AvatarLookController>() is not { } looks) return;
        Listen(looks, l => l.OnHairColorChange += SetHairColor, l => l.OnHairColorChange -= SetHairColor);
        if (looks.HairColor is { } color) SetHairColor(color);
    }
}
