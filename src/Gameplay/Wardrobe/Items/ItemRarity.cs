namespace Fernhallow;

/// <summary>Rarity of items, with the default weight of such items in random selections.</summary>
public sealed class ItemRarity : DataAsset
{
    public Rarity RarityType { get; init; }
    public float Probability { get; init; }

    /// <summary>Returns the rarity with this name, for example "Common".</summary>
    public static ItemRarity Of(string name) => Resources.Load<ItemRarity>("Rarities/" + name)!;

    /// <summary>Returns the text for log entries and analytics events.</summary>
    public override string ToString() => $"{Name} ({nameof(ItemRarity)})";
}
