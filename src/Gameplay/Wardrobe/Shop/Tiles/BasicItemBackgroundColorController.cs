/*
 * Colours the images, particles and materials of a tile for a rarity. ApplyColors finds the entry
 * of that rarity in rarityColorData, and each association tells which colour of the entry its
 * target receives.
 */
namespace Fernhallow;

/// <summary>Gives a background the colours of a rarity.</summary>
public sealed class BasicItemBackgroundColorController : Component
{
    public RarityColorsItemDisplay? rarityColorData { get; init; } = RarityColorsItemDisplay.Colors;
    public IReadOnlyList<ImageColorAssociation> imageAssociations { get; init; } = [];
    public IReadOnlyList<ParticleImageColorAssociation> particleImageAssociations { get; init; } = [];
    public IReadOnlyList<MaterialColorAssociation> materialAssociations { get; init; } = [];

    /// <summary>Applies the colours of a rarity. Does nothing if the rarity has no colours.</summary>
    public void ApplyColors(Rarity rarityType)
    {
        // None ends here with a warning. A caller that only wants to keep the current colours
        // should test for None first, as BasicItemDisplay.Finish does.
        if (rarityColorData == null || rarityType == Rarity.None)
        {
            Log.Warning("RarityColorData no asignado o Indice de estado fuera de rango.");
            return;
        }
        // A rarity without an entry is skipped silently, and the targets keep their earlier
        // colours.
        if (rarityColorData.states.FirstOrDefault(s => s.rarity == rarityType) is not { } colors) return;
        foreach (var (image, type) in imageAssociations) image.Tint = colors.Of(type);
        foreach (var (particles, type) in particleImageAssociations) particles.StartColor = colors.Of(type);
        // A material takes three colours at once, so its association names three types where an
        // image has one.
        foreach (var (material, ground, light, icons) in materialAssociations)
        {
            material[PatternColors.Base] = colors.Of(ground);
            material[PatternColors.Base1] = colors.Of(light);
            material[PatternColors.Icon] = colors.Of(icons);
        }
    }
}
