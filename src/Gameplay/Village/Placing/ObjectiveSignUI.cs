namespace Fernhallow;

/// <summary>
/// Panel that shows the next workshop to build, and how much of its price the player has saved up. If the player has saved enough coins but
/// spent them on something else, the panel still asks for this workshop.
/// </summary>
public sealed class ObjectiveSignUI : Component, ILocalize
{
    private List<BuildingData> taskBuildingsData = [];
    private BuildingData? _CurrentBuilding;
    private BuildingData? _tutorialBuilding;

    /// <summary>Workshops that the player has been able to afford at some time and that aren't built yet.</summary>
    private readonly HashSet<BuildingData> _planned = [];

    public required SceneObject _ObjectiveSignObject { get; init; }
    public required SceneObject _CoinsMissionObject { get; init; }
    public required SceneObject _BuildingMissionObject { get; init; }
    public required Label _CoinObjectiveText { get; init; }
    public required Label _BuildingObjectiveText { get; init; }
    public required Slider _FillImage { get; init; }

    /// <summary>Image of the workshop, visible in both states of the panel.</summary>
    public Image? Icon { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    private BuildingData? ShownBuilding => _tutorialBuilding ?? _CurrentBuilding;

    /// <summary>
    /// Shows the building to which a tutorial leads the player, in place of the next workshop. Null shows the next workshop again.
    /// </summary>
    public void ShowTutorialBuilding(BuildingData? tutorialBuilding)
    {
        if (_tutorialBuilding == tutorialBuilding) return;
        _tutorialBuilding = tutorialBuilding;
        if (_ObjectiveSignObject.Active = ShownBuilding != null) SetObjectiveState(ShownBuilding!);
    }

    /// <summary>Opens the store on the tab with the shown building.</summary>
    public void OpenStore()
    {
        if (ShownBuilding is not { } building || InGameUIController.Instance.StoreButton is { button.Interactable: false }) return;
        var store = MenuController.Instance.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true) as BuildingStoreUI;
        store?.ChangeTab(building.BuildingType);
    }

    public void OnLocalize()
    {
        if (ShownBuilding is not { } building) return;
        _BuildingObjectiveText.Text = Localization.Get(building.BuildingName);
        _CoinObjectiveText.Text = Numbers.Format(building.Price);
    }

    protected override void OnStarted()
    {
        _ObjectiveSignObject.Active = false;
        Localization.Instance.AddOnLocalizeEvent(this);
        MainSceneController.Instance?.Ready.Subscribe(this, () => FernhallowTutorialController.Instance.Finished.Subscribe(this, Begin));
    }

    private void Begin()
    {
        _ObjectiveSignObject.Active = true;
        Listen(Currency, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        taskBuildingsData = AssetReferencesManager.Instance.GetBuildingsData(BuildingCategoriesKeys.TaskBuildingKey);
        GetNextBuildingToBuy();
    }

    private void GetNextBuildingToBuy()
    {
        _CurrentBuilding = taskBuildingsData.Find(b => !MainSceneController.Instance.GetPlacedBuildingById(b.ID, out _));
        if (ShownBuilding == null) _ObjectiveSignObject.Active = false;
        else SetObjectiveState(ShownBuilding);
    }

    private void SetObjectiveState(BuildingData building)
    {
        Icon?.Sprite = building.BuyIcon;
        OnCoinsUpdated(Currency.Coins);
    }

    private void OnCoinsUpdated(int coins)
    {
        if (ShownBuilding is not { } building) return;
        if (coins >= building.Price) _planned.Add(building);
        _BuildingMissionObject.Active = _planned.Contains(building);
        _CoinsMissionObject.Active = !_BuildingMissionObject.Active;
        _FillImage.Value = Math.Clamp((float)coins / Math.Max(building.Price, 1), 0, 1);
        OnLocalize();
    }

    private void OnBuildingPlaced(BuildingObject placed, PlacingType placingType)
    {
        if (placed.MySaveData.DataId != _CurrentBuilding?.ID) return;
        _planned.Remove(_CurrentBuilding);
        GetNextBuildingToBuy();
    }
}
