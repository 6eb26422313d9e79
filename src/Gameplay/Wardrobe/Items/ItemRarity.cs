namespace Fernhallow;

/// <summary>A rarity with the weight that its things have where each weighs by itself.</summary>
public sealed class ItemRarity : DataAsset
{
    public Rarity RarityType { get; init; }
    public float Probability { get; init; }

    /// <summary>"Rarities/Common" and so on.</summary>
    public static ItemRarity Of(string name) => Resources.Load<ItemRarity>("Rarities/" + name)!;

    /// <summary>As reports have it.</summary>
    public override string ToString() => $"{Name} ({nameof(ItemRarity)})";
}
