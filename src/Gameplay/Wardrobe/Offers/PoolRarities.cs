namespace Fernhallow;

/// <summary>Weight that items of one rarity have in a box.</summary>
public abstract class PoolRarity
{
    public Rarity Rarity { get; init; }
    public float Probability { get; init; }

    /// <summary>Returns the weight of a rarity, or 0 if it is not listed. The box never gives items of such a rarity.</summary>
    internal static float Of(IEnumerable<PoolRarity> rows, Rarity rarity) => rows.FirstOrDefault(r => r.Rarity == rarity)?.Probability ?? 0;
}

public sealed class ClothesInPoolRarities : PoolRarity;

public sealed class LooksInPoolRarities : PoolRarity;
