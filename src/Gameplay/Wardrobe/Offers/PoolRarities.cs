namespace Fernhallow;

/// <summary>What things of a rarity weigh in a box.</summary>
public abstract class PoolRarity
{
    public Rarity Rarity { get; init; }
    public float Probability { get; init; }

    /// <summary>0 for a rarity that isn't listed: the box never gives it.</summary>
    internal static float Of(IEnumerable<PoolRarity> rows, Rarity rarity) => rows.FirstOrDefault(r => r.Rarity == rarity)?.Probability ?? 0;
}

public sealed class ClothesInPoolRarities : PoolRarity;

public sealed class LooksInPoolRarities : PoolRarity;
