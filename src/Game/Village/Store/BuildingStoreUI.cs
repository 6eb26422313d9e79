/*
 * Shows one of three tabs of buildings and keeps its buttons up to date with the player's coins
 * and the buildings already placed. Show, ChangeTab and OnStarted each go through SetUp first, so
 * a current tab exists and the tabs are initialised whichever of them runs first. ChangeTab does
 * the switching for callers, for Show and for the end of the tutorial.
 */
namespace Fernhallow.Village;

/// <summary>The store for buildings. It opens on the tab that was shown last.</summary>
public sealed class BuildingStoreUI : MenuWindow
{
    private MainSceneController? _MainSceneController;
    private BuildingStoreTab? _CurrentTab;

    public event Action<BuildingType>? OnTabChanged;

    public required BuildingStoreTab TaskBuldingsStoreTab { get; init; }
    public required BuildingStoreTab RestStationStoreTab { get; init; }
    public required BuildingStoreTab SpecialBuildingsStoreTab { get; init; }
    public BuildingType CurrentTabType { get; private set; }

    public IReadOnlyList<BuildingBuyButton> BuyButtons => _CurrentTab?.BuyButtons ?? [];

    private IEnumerable<BuildingStoreTab> Tabs => [RestStationStoreTab, TaskBuldingsStoreTab, SpecialBuildingsStoreTab];

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        SetUp();
        ChangeTab(_CurrentTab!.BuildingCategory);
        Zelt.AudioManager?.PlaySoundOneShotByName("OpenMenu_SFX_UI_One Shoot");
    }

    public void ChangeTab(BuildingType buildingType)
    {
        SetUp();
        // The old tab goes off before the new one is looked up and turned on. In this order,
        // choosing the tab that is already current still leaves it on.
        _CurrentTab!.EnableTab(false);
        _CurrentTab = Tabs.FirstOrDefault(t => t.BuildingCategory == buildingType) ?? _CurrentTab;
        _CurrentTab.UpdateButtons(_MainSceneController?.PlacedBuildings ?? []);
        _CurrentTab.ReorderButtons();
        _CurrentTab.EnableTab(true);
        if (_CurrentTab._TabButton is { } tab) tab.Value = true;
        CurrentTabType = buildingType;
        OnTabChanged.Raise(buildingType);
    }

    public void EnableScrollViews(bool value)
    {
        foreach (var tab in Tabs) tab.StoreScroll.Enabled = value;
    }

    protected override void OnStarted()
    {
        OnStartHideAnimation += static () => Zelt.AudioManager?.PlaySoundOneShotByName("CloseMenu_SFX_UI_One Shoot");
        CurrencyManager.Instance.CurrencyData.OnCoinsUpdated += OnCoinsUpdated;
        // Listened to only while the tutorial still runs; the handler removes itself when it is
        // called, and OnDestroyed removes it if that never happened.
        if (!FernhallowTutorialController.Instance.MainTutorialHasFinished) FernhallowTutorialController.Instance.OnTutorialFinishedEvent += OnTutorialFished;
        SetUp();
        foreach (var tab in Tabs) tab.EnableTab(false);
    }

    protected override void OnDestroyed()
    {
        CurrencyManager.Data.OnCoinsUpdated -= OnCoinsUpdated;
        if (FernhallowTutorialController.Instance.OrNull() is { } tutorial) tutorial.OnTutorialFinishedEvent -= OnTutorialFished;
    }

    private void SetUp()
    {
        _CurrentTab ??= TaskBuldingsStoreTab;
        // A living controller means that the tabs were initialised for it. Without one, or once it
        // is gone, the current instance is fetched and each tab is initialised again.
        if (_MainSceneController.Alive()) return;
        _MainSceneController = MainSceneController.Instance;
        foreach (var tab in Tabs) tab.InitTab();
    }

    /// <summary>
    /// Refreshing the current tab is enough, since ChangeTab updates the buttons of a tab before
    /// showing it.
    /// </summary>
    private void OnCoinsUpdated(int coins) => _CurrentTab?.UpdateButtons(_MainSceneController?.PlacedBuildings ?? []);

    private void OnTutorialFished(bool hasFinished)
    {
        FernhallowTutorialController.Instance.OnTutorialFinishedEvent -= OnTutorialFished;
        ChangeTab(BuildingType.TaskBuilding);
        EnableScrollViews(hasFinished);
        _CurrentTab!.SetButtonsInteractable(true);
        _CurrentTab.SetTabButtonInteractable(true);
    }
}
