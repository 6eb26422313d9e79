namespace Fernhallow;

/// <summary>Settings of the style store: all looks that it can offer, and the number of offers of each kind.</summary>
public sealed class LooksStoreData : DataAsset
{
    private const int MinLooks = 2;

    public required string Id { get; init; }
    public int RefreshPrice { get; init; }
    public CurrencyType RefreshCurrencyType { get; init; }
    public IReadOnlyList<AvatarHairColorData> AllHairColors { get; init; } = [];
    public IReadOnlyList<AvatarHairStyleData> AllHairStyles { get; init; } = [];
    public IReadOnlyList<StoreClotheItemData> AllAccesories { get; init; } = [];
    public LooksTimingConfig LooksTimingConfig { get; init; } = new();
    public int AccesoriesToShow { get; init; } = 4;
    public int HairColorsToShow { get; init; } = 2;
    public int HairStylesToShow { get; init; } = 2;

    public List<AvatarHairStyleData> GetRandomHairStylesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        TopUp(DropTable.Draw(AllHairStyles, maxItems, static s => s.Rarity.Probability, excludedItems), AllHairStyles);

    public List<AvatarHairColorData> GetRandomHairColorsFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        TopUp(DropTable.Draw(AllHairColors, maxItems, static c => c.Rarity.Probability, excludedItems), AllHairColors);

    public List<StoreClotheItemData> GetRandomAccesoryFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(AllAccesories, maxItems, static a => a.Rarity.Probability, excludedItems);

    /// <summary>Fills the offers up to a minimum, even with looks that the player already owns.</summary>
    private static List<T> TopUp<T>(List<T> drawn, IReadOnlyList<T> pool)
    {
        for (var place = drawn.Count; place < MinLooks; place++) drawn.Add(pool[place]);
        return drawn;
    }
}
