namespace Fernhallow;

/// <summary>Image that is coloured by the rarity of an item, and which colour of the rarity it gets.</summary>
public sealed record ImageColorAssociation(Image image, ColorType colorType);

/// <summary>Particles that are coloured by the rarity of an item, and the colour with which they start.</summary>
public sealed record ParticleImageColorAssociation(ParticleEmitter particleImage, ColorType colorType);

/// <summary>Patterned background that is coloured by the rarity of an item, and the colours that it gets.</summary>
public sealed record MaterialColorAssociation(
    Palette material, ColorType propertyBaseColor, ColorType propertyBaseColor1, ColorType propertyIconColor);

/// <summary>Names of the colours in a patterned background: the ground, the light on it, and the small icons.</summary>
internal static class PatternColors
{
    internal const string Base = "property_base_color";
    internal const string Base1 = "property_base_color_1";
    internal const string Icon = "property_icon_color";
}
