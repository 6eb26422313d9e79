namespace Fernhallow;

/// <summary>Changes the price or the availability of store entries at certain times and under certain conditions.</summary>
public sealed class NEconomyModifier
{
    public string Name { get; set; } = "";

    /// <summary>Whether the entry is for sale while this modifier is active.</summary>
    public bool Available { get; set; } = true;

    /// <summary>
    /// Whether <see cref="CostAdditiveAmount"/> is added to the price. Otherwise the price is multiplied by
    /// <see cref="CostPriceMultiplier"/>.
    /// </summary>
    public bool CostAdditive { get; set; }
    public float CostAdditiveAmount { get; set; }
    public float CostPriceMultiplier { get; set; } = 1;

    /// <summary>An operation for each currency, as a note for authors. The game ignores it.</summary>
    public List<ConstIntOperations> costOperations { get; init; } = [];

    /// <summary>A number for each currency, as a note for authors. The game ignores it.</summary>
    public List<double> costs { get; init; } = [];
    public bool SellAdditive { get; set; }
    public float SellAdditiveAmount { get; set; }
    public float SellpriceMultiplier { get; set; } = 1;
    public NTimeModifier timeLapse { get; init; } = new();
    public NVarModifier variable { get; init; } = new();

    public bool Evaluate(DateTime date) => timeLapse.Evaluate(date) && variable.Evaluate();

    public bool Evaluate(DateTime date, IReadOnlyList<double> costs, out List<double> price)
    {
        price = GetPrices(costs);
        return Evaluate(date);
    }

    /// <summary>Returns the changed prices, truncated to whole numbers.</summary>
    public List<double> GetPrices(IReadOnlyList<double> costs) =>
        [.. costs.Select(cost => Math.Truncate(CostAdditive ? cost + CostAdditiveAmount : cost * CostPriceMultiplier))];
}
