namespace Fernhallow;

/// <summary>Price of an area, from its balance table.</summary>
public static class AreaPrice
{
    extension(GridArea area)
    {
        public int Cost => Row(area, "price")?.Cost ?? 0;

        public CurrencyType Currency => Row(area, "currency")?.Currency switch
        {
            "Gems" => CurrencyType.Gems,
            "Coins" => CurrencyType.Coins,
            _ => CurrencyType.None,
        };

        /// <summary>Whether the player has enough coins or gems to buy the area.</summary>
        public bool IsAffordable => area.Currency switch
        {
            CurrencyType.Coins => CurrencyManager.Data.HasEnoughCoins(area.Cost),
            CurrencyType.Gems => CurrencyManager.Data.HasEnoughGems(area.Cost),
            _ => true,
        };
    }

    private static AreaPricesDefinition? Row(GridArea area, string column)
    {
        var row = BalanceManager.Instance.BalanceReferencesData.AreaPrices.Data.GetValueOrDefault(area.Id);
        if (row == null) Log.Error($"Area {column} not found for area id: {area.Id}");
        return row;
    }
}
