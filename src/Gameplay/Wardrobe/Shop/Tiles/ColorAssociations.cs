namespace Fernhallow;

/// <summary>A picture, and which of a rarity's colours it takes.</summary>
public sealed record ImageColorAssociation(Image image, ColorType colorType);

/// <summary>Particles, and which of a rarity's colours they begin with.</summary>
public sealed record ParticleImageColorAssociation(ParticleEmitter particleImage, ColorType colorType);

/// <summary>The tones of a pattern, and which of a rarity's colours they take.</summary>
public sealed record MaterialColorAssociation(
    Palette material, ColorType propertyBaseColor, ColorType propertyBaseColor1, ColorType propertyIconColor);

/// <summary>What the tones of patterned backgrounds are called: the ground, light on it, and what is strewn over it.</summary>
internal static class PatternColors
{
    internal const string Base = "property_base_color";
    internal const string Base1 = "property_base_color_1";
    internal const string Icon = "property_icon_color";
}
