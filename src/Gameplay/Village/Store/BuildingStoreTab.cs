namespace Fernhallow;

/// <summary>The buildings of one category in the store.</summary>
public sealed class BuildingStoreTab : Component
{
    private readonly List<BuildingBuyButton> _BuyButtons = [];
    private BuildingBuyButton? _CommingSoonButton;

    public BuildingType BuildingCategory { get; init; }
    public required ScrollView StoreScroll { get; init; }
    public required ScrollReset ScrollReset { get; init; }
    public required SceneObject _ButtonSpawnTransform { get; init; }
    public Toggle? _TabButton { get; set; }

    /// <summary>Lies over the tab while its list is hidden or the tab can't be chosen.</summary>
    public SceneObject? _BlockTabImage { get; set; }

    /// <summary>Stands on the tab when nothing is left to buy there, for whoever looks for the rest.</summary>
    internal SceneObject? CheckMark { get; set; }

    public UITutorialButton? TutorialButton { get; set; }
    public ScrollToItem? _ScrollToItem { get; init; }

    /// <summary>In the order of the registry.</summary>
    public IReadOnlyList<BuildingBuyButton> BuyButtons => _BuyButtons;

    /// <summary>Nothing on it can ever be bought again.</summary>
    internal bool IsSoldOut => _BuyButtons.TrueForAll(static b => b.IsSoldOut(MainSceneController.Instance?.PlacedBuildings ?? []));

    private string Category => BuildingCategory switch
    {
        BuildingType.TaskBuilding => BuildingCategoriesKeys.TaskBuildingKey,
        BuildingType.RestStation => BuildingCategoriesKeys.RestingStationKey,
        BuildingType.SpecialBuilding => BuildingCategoriesKeys.SpecialBuildingKey,
        _ => "",
    };

    public void InitTab()
    {
        if (Owner.ActiveInScene) ScrollReset.ForceReset();
        if (_CommingSoonButton == null) SpawnButtons();
    }

    public void ChangeTab()
    {
        Log.Info("ChangeTab, tab: " + BuildingCategory);
        (MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID) as BuildingStoreUI)?.ChangeTab(BuildingCategory);
    }

    public void SetTabButtonInteractable(bool interactable)
    {
        if (_TabButton != null) _TabButton.Interactable = interactable;
        Block(!interactable);
    }

    public void SetButtonsInteractable(bool interactable)
    {
        foreach (var button in _BuyButtons) button.EnableButtonInteractable(interactable);
    }

    public void EnableTab(bool isEnabled)
    {
        Owner.Active = isEnabled;
        Block(!isEnabled);
        if (isEnabled && Owner.ActiveInScene) ScrollReset.ForceReset();
    }

    public void HideTabButtonVisual(bool hide)
    {
        if (_TabButton != null) _TabButton.Owner.Active = !hide;
    }

    public void MoveScrollToBuilding(BuildingData buildingData)
    {
        if (_BuyButtons.Find(b => b.BuildingData == buildingData) is { } button) _ScrollToItem?.ScrollToBuilding(button.Owner);
    }

    public void UpdateButtons(IReadOnlyList<BuildingObject> placedBuildings)
    {
        foreach (var button in _BuyButtons) button.SetButtonState(placedBuildings);
        _CommingSoonButton?.SetButtonState(placedBuildings);
    }

    /// <summary>What can still be bought stands before what is sold out, and the promise of more at the end.</summary>
    public void ReorderButtons()
    {
        var place = 0;
        foreach (var button in _BuyButtons)
        {
            var isOpen = button.buttonState is BuildingBuyButtonState.Blocked or BuildingBuyButtonState.Buyable;
            button.Owner.SiblingIndex = isOpen ? place++ : _ButtonSpawnTransform.Children.Count - 1;
        }
        if (_CommingSoonButton != null) _CommingSoonButton.Owner.SiblingIndex = _ButtonSpawnTransform.Children.Count - 1;
    }

    private void Block(bool isBlocked)
    {
        if (_BlockTabImage != null) _BlockTabImage.Active = isBlocked;
    }

    private void SpawnButtons()
    {
        var buildings = AssetReferencesManager.Instance.GetBuildingsData(Category);
        Log.Info(("BuildingStoreTab, SpawnButtons, buildingsAssetReferences.Count: " + buildings.Count).SetColor("green"));
        foreach (var building in buildings.Where(static b => b.HasBalance)) _BuyButtons.Add(Spawn(building));
        _CommingSoonButton = Spawn(null);
        _CommingSoonButton.EnableButtonInteractable(false);
        ReorderButtons();
    }

    private BuildingBuyButton Spawn(BuildingData? building)
    {
        var thing = PoolManager.Instance.GetPrefabPool(PoolKeys.BuildingStoreBuyButton).Spawn();
        thing.SetParent(_ButtonSpawnTransform, keepWorld: false);
        thing.Transform.Scale = Vector2.One;
        var button = thing.Get<BuildingBuyButton>()!;
        button.SetBuildingData(building);
        button.Init();
        thing.Get<UITutorialButton>()?.Initialize();
        return button;
    }
}
