using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Manages the level of each kind of goods. The level decides the sale price of one unit and the price of the next upgrade.
/// </summary>
public sealed class ResourcesManager : ManagerBase
{
    private const string Id = "47fd6429-e2cd-427f-91a8-8025d0bddfbe";
    private const int Unaffordable = 999999999;

    private List<BuildingData> taskBuildingsData = [];
    private readonly SavedRecord<ResourceUpgradeSaveData> _saved = new(Id, static () => new());

    public static ResourcesManager? Instance => Scenes.The<ResourcesManager>();

    /// <summary>Raised with the id of goods that are new or have reached a new level.</summary>
    public static event Action<string>? OnResourceUpdate;

    public ResourceUpgradeSaveData SavedData => _saved.Value;

    public ResourceUpgradeSaveData resourcesSaveData { get => _saved.Value; set => _saved.Value = value; }

    public int GetResourceLevel(string resourceID) => SavedData.GetResourceObject(resourceID)?.CurrentLevel ?? 1;

    public int GetResourceReward(string resourceID, bool isNextLevel) =>
        UpgradeOf(resourceID)?.GetSellCost(GetResourceLevel(resourceID) + (isNextLevel ? 1 : 0)) ?? 0;

    public int GetResourceUpgradeCost(string resourceID) => UpgradeOf(resourceID)?.GetSellUpgradeCost(GetResourceLevel(resourceID)) ?? 0;

    /// <summary>Returns by how many percent the sale price of one unit rises with the next upgrade.</summary>
    public string GetIncreasePercent(string resourceID)
    {
        double now = GetResourceReward(resourceID, false);
        var percent = (GetResourceReward(resourceID, true) - now) / now * 100;
        return Math.Round(percent, MidpointRounding.AwayFromZero).ToString("F0", CultureInfo.InvariantCulture);
    }

    /// <summary>Whether the goods have reached their highest level.</summary>
    public bool IsAtLastLevel(string id) =>
        SavedData.GetResourceObject(id) is { } resource && UpgradeOf(id) is { } data && resource.CurrentLevel >= data.MaxLevel;

    public bool CanUpgradeAnyResource(int currentCoins) =>
        SavedData.ResourceUpgradeList.Exists(r => PriceOf(r) is { } price && price <= currentCoins);

    public ResourceUpgradeObject? GetCheapestResourceToUpgrade()
    {
        var (best, cheapest) = ((ResourceUpgradeObject?)null, Unaffordable);
        foreach (var resource in SavedData.ResourceUpgradeList)
        {
            if (PriceOf(resource) is { } price && price < cheapest) (best, cheapest) = (resource, price);
        }
        return best;
    }

    /// <summary>Raises the level of goods by one. The caller has to take the price from the player.</summary>
    public void UpgradeResource(string id)
    {
        if (SavedData.GetResourceObject(id) is not { } resource) return;
        resource.UpgradeResource();
        SaveData();
        OnResourceUpdate.Raise(id);
        var level = resource.CurrentLevel.ToString(CultureInfo.InvariantCulture);
        Log.Info(("Send BuyResourceUpgrade. Id: " + id + ", level: " + level).SetColor("magenta"));
        ZVAnalyticsAdapter.SendEvent(
            "BuyResourceUpgrade", new Dictionary<string, object> { ["res_upgrade_id"] = id, ["res_upgrade_level"] = level });
    }

    public BuildingData? GetBuildingDataByID(string buildingID) => taskBuildingsData.Find(b => b.ID == buildingID);

    public BuildingData? GetBuildingDataByResourceID(string resourceID) =>
        taskBuildingsData.Find(b => b.BuildingResourceData?.Id == resourceID);

    public bool HasPlacedBuilding(string buildingID) => MainSceneController.Instance?.GetPlacedBuildingById(buildingID, out _) ?? false;

    /// <summary>Reads the levels again, in case another save has been loaded.</summary>
    public void LoadData() => _saved.Load();

    public void SaveData() => _saved.Save();

    protected override void OnStarted()
    {
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        MainSceneController.WhenReady(this, OnFinishInit);
    }

    private void OnFinishInit()
    {
        taskBuildingsData = AssetReferencesManager.Instance.GetBuildingsData(BuildingCategoriesKeys.TaskBuildingKey);
        foreach (var building in taskBuildingsData)
        {
            if (HasPlacedBuilding(building.ID)) AddNew(building);
        }
        RestoreLostLevels();
        RaiseFinishLoading();
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        if (placingType != PlacingType.ByPlacingFirstTime || building.BuildingType != BuildingType.TaskBuilding) return;
        if (GetBuildingDataByID(building.MySaveData.DataId) is { } data && AddNew(data))
            OnResourceUpdate.Raise(data.BuildingResourceData!.Id);
    }

    private bool AddNew(BuildingData building)
    {
        if (building.BuildingResourceData is not { } resource || SavedData.ResourceExists(resource.Id)) return false;
        SavedData.AddNewResource(resource.Id);
        SaveData();
        return true;
    }

    /// <summary>
    /// Restores levels that were higher in an earlier save. A level never falls, so the higher one was lost with a damaged save.
    /// </summary>
    private void RestoreLostLevels()
    {
        foreach (var older in SaveRescue.ReadEarlierRecords<ResourceUpgradeSaveData>(Id).SelectMany(static o => o.ResourceUpgradeList))
        {
            if (SavedData.GetResourceObject(older.ResourceID) is not { } current || current.CurrentLevel >= older.CurrentLevel) continue;
            Log.Error($"{older.ResourceID} had level {older.CurrentLevel} in an earlier state of the save, and gets it back.");
            current.CurrentLevel = older.CurrentLevel;
            SaveData();
        }
    }

    private ResourceUpgradeData? UpgradeOf(string resourceID) => GetBuildingDataByResourceID(resourceID)?.BuildingResourceData?.UpgradeData;

    /// <summary>Returns the price of the next upgrade, or null at the highest level.</summary>
    private int? PriceOf(ResourceUpgradeObject resource) =>
        UpgradeOf(resource.ResourceID) is { } data && resource.CurrentLevel < data.MaxLevel
            ? data.GetSellUpgradeCost(resource.CurrentLevel) : null;
}
