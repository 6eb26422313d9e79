namespace Fernhallow;

/// <summary>An image, and the colour that it takes from the colours of a rarity.</summary>
public sealed record ImageColorAssociation(Image image, ColorType colorType);

/// <summary>Particles, and the start colour that they take from the colours of a rarity.</summary>
public sealed record ParticleImageColorAssociation(ParticleEmitter particleImage, ColorType colorType);

/// <summary>A patterned background, and the colours that it takes from the colours of a rarity.</summary>
public sealed record MaterialColorAssociation(
    Palette material, ColorType propertyBaseColor, ColorType propertyBaseColor1, ColorType propertyIconColor);

/// <summary>Names of the colours in a patterned background: the ground, the light on it, and the small icons.</summary>
internal static class PatternColors
{
    internal const string Base = "property_base_color";
    internal const string Base1 = "property_base_color_1";
    internal const string Icon = "property_icon_color";
}
