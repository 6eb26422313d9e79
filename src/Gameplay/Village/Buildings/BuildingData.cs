namespace Fernhallow;

/// <summary>A kind of building. What it costs and gives comes from the balance table of its kind, by its id.</summary>
public class BuildingData : PlaceableObjectData
{
    private bool _hasLoggedMissingRow;

    public CurrencyType _priceCurrency { get; set; }

    /// <summary>The visitor that it brings when it is placed.</summary>
    public CharactersData? CharacterToGive { get; set; }

    /// <summary>Has to stand before the store offers this one.</summary>
    public BuildingData? NeededBuilding { get; set; }

    /// <summary>Key of its name.</summary>
    public string BuildingName { get; set; } = "";

    /// <summary>Name of what is drawn.</summary>
    public string Drawing { get; init; } = "";

    /// <summary>Name of a board that stands before it, if any.</summary>
    public string Sign { get; set; } = "";

    /// <summary>What it sounds like from nearby, all day.</summary>
    public IReadOnlyList<string> Sounds { get; set; } = [];

    public Sprite? BuyIcon => Sprites.Find(Drawing);

    /// <summary>What a visitor plays here; the spot's number is added.</summary>
    public string BuildingAnimationKeys { get; set; } = "";
    public int TimesCanBeBought { get; set; } = 1;

    /// <summary>Whether the badge of the store points to it.</summary>
    public bool CanBePurchased { get; set; } = true;

    /// <summary>What visitors who work here make.</summary>
    public BuildingResourceData? BuildingResourceData { get; set; }

    public virtual int Price => 0;

    public virtual CurrencyType PriceCurrency => _priceCurrency;

    /// <summary>Seconds of one cycle of work or rest.</summary>
    public virtual float RequestDuration => 0;

    /// <summary>A tutorial guides through buying it.</summary>
    public virtual bool IsTutorialized => false;

    public virtual BuildingType BuildingType => BuildingType.None;

    /// <summary>Without its row in the balance it can't be sold.</summary>
    public virtual bool HasBalance => true;

    /// <summary>A building that lacks its row costs nothing and stops nobody; the log tells it once.</summary>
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

/// <summary>A workshop.</summary>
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

/// <summary>A place where tired visitors rest.</summary>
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

    /// <summary>Where one sits, lies or swims, from the centre of its first cell.</summary>
    public IReadOnlyList<Vector2> Spots { get; init; } = [];

    private RestStationsDefinition? Balance => Row(BalanceManager.Instance.BalanceReferencesData.RestStationsData, ref _myBalanceData);
}

/// <summary>A building that gives something from time to time, or opens a window.</summary>
public class SpecialBuildingData : BuildingData
{
    private SpecialBuildingsDefinition? _myBalanceData;

    public SpecialInteractableType SpecialInteractableType { get; set; }

    /// <summary>The window that a tap opens.</summary>
    public string UIToOpen { get; set; } = "";

    public override int Price => Balance?.BasePrice ?? 0;
    public override CurrencyType PriceCurrency => CurrencyOf(Balance);
    public override bool IsTutorialized => HasTutorial(Balance);
    public override BuildingType BuildingType => BuildingType.SpecialBuilding;
    public override bool HasBalance => Balance != null;

    /// <summary>Minutes until it gives again.</summary>
    public virtual int Timer => Balance?.Timer ?? 0;

    /// <summary>Coins or gems a claim.</summary>
    public virtual int Reward => Balance?.Reward ?? 0;

    /// <summary>A mine, and no farm.</summary>
    public virtual bool GivesGems => AreGems(Balance?.RewardCurrency);

    private protected static bool AreGems(string? currency) => currency == nameof(CurrencyType.Gems);

    private protected SpecialBuildingsDefinition? Balance =>
        Row(BalanceManager.Instance.BalanceReferencesData.SpecialBuildingsData, ref _myBalanceData);
}

/// <summary>A building that the village gets for free.</summary>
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

/// <summary>A site on which another building grows. It behaves like an essential building.</summary>
public sealed class ConstructionBuildingData : SpecialBuildingData
{
    public BuildingData? BuildingToConstruct { get; set; }

    public int SecondsToBuild { get; set; } = 120;

    /// <summary>The dialogue when it is finished, if any.</summary>
    public TemplateReference ClaimFlowchartPrefab { get; set; } = new("");

    public override int Price => 0;
    public override BuildingType BuildingType => BuildingType.EssentialBuilding;

    /// <summary>Seconds here, not minutes.</summary>
    public override int Timer => SecondsToBuild;
}
