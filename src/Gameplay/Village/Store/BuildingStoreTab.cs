namespace Fernhallow;

/// <summary>Tab of the building store with all buildings of one category.</summary>
public sealed class BuildingStoreTab : Component
{
    private readonly List<BuildingBuyButton> _BuyButtons = [];
    private BuildingBuyButton? _CommingSoonButton;

    public BuildingType BuildingCategory { get; init; }
    public required ScrollView StoreScroll { get; init; }
    public required ScrollReset ScrollReset { get; init; }
    public required SceneObject _ButtonSpawnTransform { get; init; }
    public Toggle? _TabButton { get; set; }

    /// <summary>Shade over the tab's button while the tab is closed or can't be selected.</summary>
    public SceneObject? _BlockTabImage { get; set; }

    /// <summary>
    /// Check mark on the tab's button. It tells the player that everything on this tab is sold out. Other tabs may still have buildings for
    /// sale.
    /// </summary>
    internal SceneObject? CheckMark { get; set; }

    public UITutorialButton? TutorialButton { get; set; }
    public ScrollToItem? _ScrollToItem { get; init; }

    /// <summary>Cards of all buildings on the tab, in the order of registration.</summary>
    public IReadOnlyList<BuildingBuyButton> BuyButtons => _BuyButtons;

    /// <summary>Whether everything on the tab is sold out.</summary>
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

    /// <summary>
    /// Sorts the cards. Buildings that can still be bought come first, then the sold-out ones, and at last the card that announces more
    /// buildings.
    /// </summary>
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
        var card = PoolManager.Instance.GetPrefabPool(PoolKeys.BuildingStoreBuyButton).Spawn();
        card.SetParent(_ButtonSpawnTransform, keepWorld: false);
        card.Transform.Scale = Vector2.One;
        var button = card.Get<BuildingBuyButton>()!;
        button.SetBuildingData(building);
        button.Init();
        card.Get<UITutorialButton>()?.Initialize();
        return button;
    }
}
