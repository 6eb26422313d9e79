namespace Fernhallow.Village;

/// <summary>Makes known what the village is drawn and moved with. It belongs to the start of the process.</summary>
public static class VillageSetup
{
    /// <summary>A little too large, then back.</summary>
    private static readonly Curve _swelling = new(new Curve.Key(0, 0, 3, 3), new Curve.Key(0.6f, 1.08f), new Curve.Key(1, 1));

    public static void Register()
    {
        SceneryLayers.Define();
        AnimationMachine.Register(Path.Combine(AppContext.BaseDirectory, "content", "animations"));
        Resources.Register(GameDefaultData.FILE_NAME, static () => new GameDefaultData
        {
            Name = GameDefaultData.FILE_NAME,
            DefaultPlacedBuildings = [new PlaceableObject_SaveData { DataId = BuildingCatalogue.GreatTree }],
        });
        Resources.Register(BalanceReferencesData.Path, BalanceReferencesData.Read);
        Resources.Register(ChainedSpawnBuildingAnimationConfig.FILE_NAME, static () => new ChainedSpawnBuildingAnimationConfig
        {
            Name = ChainedSpawnBuildingAnimationConfig.FILE_NAME,
            HorizontalSpawnAnimationCurve = _swelling,
            VerticalSpawnAnimationCurve = _swelling,
        });
        Resources.Register(CSVContainersData.Path, static () => new CSVContainersData { Name = CSVContainersData.Path });
        BuildingCatalogue.Register();
        GridArea.PriceOf = static id => BalanceManager.Instance.BalanceReferencesData.AreaPrices.Data.TryGetValue(id, out var price)
            ? (price.Cost, Enum.TryParse<CurrencyType>(price.Currency, out var currency) ? currency : CurrencyType.None) : null;
    }
}
