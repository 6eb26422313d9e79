namespace Fernhallow;

/// <summary>Kind of building. Its price and rewards come from a balance table, by the building's id.</summary>
public class BuildingData : PlaceableObjectData
{
    private bool _hasLoggedMissingRow;

    public CurrencyType _priceCurrency { get; set; }

    /// <summary>The neighbour who moves in when the building is placed, or null.</summary>
    public CharactersData? CharacterToGive { get; set; }

    /// <summary>Building that the village must have before the store offers this one, or null.</summary>
    public BuildingData? NeededBuilding { get; set; }

    /// <summary>Localisation key of the building's name.</summary>
    public string BuildingName { get; set; } = "";

    /// <summary>Name of the building's drawing.</summary>
    public string Drawing { get; init; } = "";

    /// <summary>Name of the drawing for the board in front of the building. Empty if there is none.</summary>
    public string Sign { get; set; } = "";

    /// <summary>Names of the sounds that are heard near the building all day.</summary>
    public IReadOnlyList<string> Sounds { get; set; } = [];

    public Sprite? BuyIcon => Sprites.Find(Drawing);

    /// <summary>Name of the animation that a neighbour plays here. The number of the neighbour's spot is added to the name.</summary>
    public string BuildingAnimationKeys { get; set; } = "";
    public int TimesCanBeBought { get; set; } = 1;

    /// <summary>
    /// Whether the badge of the store appears when the player can afford the building. The store can also sell buildings without this flag.
    /// </summary>
    public bool CanBePurchased { get; set; } = true;

    /// <summary>Goods that neighbours make here, or null.</summary>
    public BuildingResourceData? BuildingResourceData { get; set; }

    public virtual int Price => 0;

    public virtual CurrencyType PriceCurrency => _priceCurrency;

    /// <summary>Seconds of one cycle of work or rest.</summary>
    public virtual float RequestDuration => 0;

    /// <summary>Whether a tutorial guides the player through buying the building.</summary>
    public virtual bool IsTutorialized => false;

    public virtual BuildingType BuildingType => BuildingType.None;

    /// <summary>Whether the balance table has a row for the building. Without a row, the building can't be sold.</summary>
    public virtual bool HasBalance => true;

    /// <summary>
    /// Returns the building's row in a balance table. If there is none, the building is free, and the error is logged once.
    /// </summary>
    private protected TRow? Row<TRow>(KeyedTable<string, TRow> table, ref TRow? cached) where TRow : class
    {
        if (cached != null || table.Data.TryGetValue(ID, out cached)) return cached;
        if (!_hasLoggedMissingRow) Log.Error($"\"{ID}\" has no row in the balance table {typeof(TRow).Name}.");
        _hasLoggedMissingRow = true;
        return null;
    }

    private protected CurrencyType CurrencyOf(IPricedDefinition? row)
    {
        if (_priceCurrency == CurrencyType.None && row != null && Enum.TryParse<CurrencyType>(row.Currency, out var currency))
            _priceCurrency = currency;
        return row == null && _priceCurrency == CurrencyType.None ? CurrencyType.Coins : _priceCurrency;
    }

    private protected static bool HasTutorial(IPricedDefinition? row) => row?.IsTutorialized == "TRUE";
}

/// <summary>Workshop where neighbours make goods.</summary>
public sealed class TaskBuilding : BuildingData
{
    private TaskBuildingsDefinition? _myBalanceData;

    public override int Price => Balance?.BasePrice ?? 0;
    public override CurrencyType PriceCurrency => CurrencyOf(Balance);
    public override float RequestDuration => Balance?.TaskAnimTime ?? 0;
    public override bool IsTutorialized => HasTutorial(Balance);
    public override BuildingType BuildingType => BuildingType.TaskBuilding;
    public override bool HasBalance => Balance != null;

    private TaskBuildingsDefinition? Balance => Row(BalanceManager.Instance.BalanceReferencesData.TaskBuildingsData, ref _myBalanceData);
}

/// <summary>Place where tired neighbours rest.</summary>
public sealed class RestStationData : BuildingData
{
    private RestStationsDefinition? _myBalanceData;

    public override int Price => Balance?.BasePrice ?? 0;
    public override CurrencyType PriceCurrency => CurrencyOf(Balance);
    public override float RequestDuration => Balance?.RestTime ?? 0;
    public override bool IsTutorialized => HasTutorial(Balance);
    public override BuildingType BuildingType => BuildingType.RestStation;
    public override bool HasBalance => Balance != null;
    public int RestingSpaces => Balance?.RestingSpaces ?? 0;

    /// <summary>Where neighbours sit, lie or swim, relative to the centre of the building's first cell.</summary>
    public IReadOnlyList<Vector2> Spots { get; init; } = [];

    private RestStationsDefinition? Balance => Row(BalanceManager.Instance.BalanceReferencesData.RestStationsData, ref _myBalanceData);
}

/// <summary>Building that gives a reward at regular intervals, or opens a window.</summary>
public class SpecialBuildingData : BuildingData
{
    private SpecialBuildingsDefinition? _myBalanceData;

    public SpecialInteractableType SpecialInteractableType { get; set; }

    /// <summary>Id of the window that a tap opens. Empty if there is none.</summary>
    public string UIToOpen { get; set; } = "";

    public override int Price => Balance?.BasePrice ?? 0;
    public override CurrencyType PriceCurrency => CurrencyOf(Balance);
    public override bool IsTutorialized => HasTutorial(Balance);
    public override BuildingType BuildingType => BuildingType.SpecialBuilding;
    public override bool HasBalance => Balance != null;

    /// <summary>Minutes between two rewards.</summary>
    public virtual int Timer => Balance?.Timer ?? 0;

    /// <summary>Number of coins or gems per reward.</summary>
    public virtual int Reward => Balance?.Reward ?? 0;

    /// <summary>Whether the reward is gems instead of coins.</summary>
    public virtual bool GivesGems => AreGems(Balance?.RewardCurrency);

    private protected static bool AreGems(string? currency) => currency == nameof(CurrencyType.Gems);

    private protected SpecialBuildingsDefinition? Balance =>
        Row(BalanceManager.Instance.BalanceReferencesData.SpecialBuildingsData, ref _myBalanceData);
}

/// <summary>Building that the village gets for free.</summary>
public sealed class EssentialBuildingData : SpecialBuildingData
{
    private EssentialBuildingsDefinition? _myBalanceData;

    public override int Price => 0;
    public override BuildingType BuildingType => BuildingType.EssentialBuilding;
    public override int Timer => Essential?.Timer ?? 0;
    public override int Reward => Essential?.Reward ?? 0;
    public override bool GivesGems => AreGems(Essential?.RewardCurrency);

    private EssentialBuildingsDefinition? Essential =>
        Row(BalanceManager.Instance.BalanceReferencesData.EssentialBuildingsData, ref _myBalanceData);
}

/// <summary>Construction site that is replaced by a finished building. Like an <see cref="EssentialBuildingData"/>, it is free.</summary>
public sealed class ConstructionBuildingData : SpecialBuildingData
{
    public BuildingData? BuildingToConstruct { get; set; }

    public int SecondsToBuild { get; set; } = 120;

    /// <summary>Dialogue that starts when the building is finished. Its path is empty if there is none.</summary>
    public TemplateReference ClaimFlowchartPrefab { get; set; } = new("");

    public override int Price => 0;
    public override BuildingType BuildingType => BuildingType.EssentialBuilding;

    /// <summary>Seconds until the building is finished. The timers of other buildings are in minutes.</summary>
    public override int Timer => SecondsToBuild;
}
