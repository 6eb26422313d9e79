namespace Fernhallow.Village;

/// <summary>Loads the village, and saves it whenever a building or an area changes.</summary>
public sealed class MainSceneDataController : GameManagerBase<MainSceneDataController>
{
    private MainSceneDataEntity? _mainSceneData;
    private PersistentVariable<MainSceneDataEntity>? savedMainSceneDataPersistant;

    public MainSceneDataEntity MainSceneData => _mainSceneData ??= MainSceneDataEntity.Default;

    public MainSceneDataEntity savedMainSceneData
    {
        get
        {
            savedMainSceneDataPersistant ??= new PersistentVariable<MainSceneDataEntity>("a7ff2e36-af4a-48d9-a43c-2e880f13c7e9", "MainScene", "MainSceneDataEntity");
            if (savedMainSceneDataPersistant.Value == null) savedMainSceneDataPersistant.Value = MainSceneDataEntity.Default;
            return savedMainSceneDataPersistant.Value!;
        }
        set => SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", value);
    }

    public void LoadData()
    {
        Log.Info("Load Main Scene Data");
        _mainSceneData = savedMainSceneData;
    }

    public void SaveData()
    {
        Log.Info("Save Main Scene Data");
        savedMainSceneData = MainSceneData;
    }

    public override void OnFinishLoadingManagers()
    {
        LoadData();
        base.OnFinishLoadingManagers();
    }

    protected override void OnEnabled()
    {
        BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced;
        BuildingObject.OnBuildingRemovedGlobal += OnBuildingRemoved;
        GridArea.OnAreaUnlockedStateUpdate += OnAreaUnlockedStateUpdate;
    }

    protected override void OnDisabled()
    {
        BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced;
        BuildingObject.OnBuildingRemovedGlobal -= OnBuildingRemoved;
        GridArea.OnAreaUnlockedStateUpdate -= OnAreaUnlockedStateUpdate;
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        if (placingType == PlacingType.ByPlacingFirstTime) MainSceneData.AddPlacedBuilding(building);
        SaveData();
    }

    private void OnBuildingRemoved(BuildingObject building)
    {
        MainSceneData.RemovePlacedBuilding(building);
        SaveData();
    }

    private void OnAreaUnlockedStateUpdate(GridArea area) => SaveData();
}
