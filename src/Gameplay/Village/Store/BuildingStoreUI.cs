namespace Fernhallow;

/// <summary>Window of the building store. It opens on the tab that was shown last.</summary>
public sealed class BuildingStoreUI : MenuWindow
{
    private const float SecondsToRead = 6;

    /// <summary>Width of each plot in the drawing <see cref="Plots"/>, in pixels.</summary>
    internal const float PlotWidth = 54;

    private MainSceneController? _MainSceneController;
    private BuildingStoreTab? _CurrentTab;
    private bool _isStarted;
    private Subscription? _moneySubscription;
    private Subscription? _clothing;
    private Routine? _reading;

    public event Action<BuildingType>? OnTabChanged;

    public required BuildingStoreTab TaskBuldingsStoreTab { get; init; }
    public required BuildingStoreTab RestStationStoreTab { get; init; }
    public required BuildingStoreTab SpecialBuildingsStoreTab { get; init; }

    /// <summary>Text that explains why a building can't be bought. It is visible for a few seconds.</summary>
    public required SceneObject Reason { get; init; }

    /// <summary>
    /// Drawing of two adjacent plots, beside the text <see cref="Reason"/>. It is visible if the village has no free place for a building
    /// of this size.
    /// </summary>
    public required SceneObject Plots { get; init; }

    public BuildingType CurrentTabType { get; private set; }

    public IReadOnlyList<BuildingBuyButton> BuyButtons => _CurrentTab?.BuyButtons ?? [];

    /// <summary>Whether everything on all tabs is sold out.</summary>
    internal bool IsSoldOut => Tabs.All(static t => t.IsSoldOut);

    private IEnumerable<BuildingStoreTab> Tabs => [RestStationStoreTab, TaskBuldingsStoreTab, SpecialBuildingsStoreTab];

    internal BuildingStoreTab? TabOf(BuildingType kind) => Tabs.FirstOrDefault(t => t.BuildingCategory == kind);

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        SetUp();
        ChangeTab(_CurrentTab!.BuildingCategory);
        foreach (var tab in Tabs) tab.CheckMark?.Active = tab.IsSoldOut;
        Zelt.AudioManager?.PlaySoundOneShotByName("OpenMenu_SFX_UI_One Shoot");
    }

    public void ChangeTab(BuildingType buildingType)
    {
        SetUp();
        Reason.Active = false;
        _CurrentTab!.EnableTab(false);
        _CurrentTab = TabOf(buildingType) ?? _CurrentTab;
        _CurrentTab.UpdateButtons(_MainSceneController?.PlacedBuildings ?? []);
        _CurrentTab.ReorderButtons();
        _CurrentTab.EnableTab(true);
        if (_CurrentTab._TabButton is { } tab) tab.Value = true;
        CurrentTabType = buildingType;
        OnTabChanged.Raise(buildingType);
    }

    /// <summary>Explains for a few seconds why a building can't be bought.</summary>
    /// <param name="plots">Size of the free place that the building needs, in plots. The drawing shows two plots that are adjacent in the
    /// same direction. Null hides the drawing.</param>
    public void Refuse(string reason, Vector2Int? plots = null)
    {
        Reason.Label().Text = reason;
        Reason.Label().Owner.Rect = plots == null ? RectLayout.Fill(20, 6, 20, 20) : RectLayout.Fill(108, 6, 18, 20);
        Plots.Active = plots != null;
        if (plots is { } size)
        {
            var step = IsoGrid.ToWorld(size.x - 1, size.y - 1) * PlotWidth;
            // The plot that is closer to the player is drawn in front of the other one.
            foreach (var (i, plot) in Plots.Children.Index()) plot.Transform.Offset = step * (0.5f - i);
        }
        Reason.Active = true;
        _reading?.Stop();
        _reading = Run(ForgetReason());

        IEnumerator<Wait> ForgetReason()
        {
            yield return Wait.RealSeconds(SecondsToRead);
            Reason.Active = false;
        }
    }

    public void EnableScrollViews(bool value)
    {
        foreach (var tab in Tabs) tab.StoreScroll.Enabled = value;
    }

    /// <summary>
    /// Sets up the store. No tab is open afterwards, so the store shows its first tab when it opens next. Tutorials call this method again.
    /// </summary>
    public override void Initialize()
    {
        base.Initialize();
        if (!_isStarted) return; // the village is not loaded yet
        OnStartHideAnimation -= OnStartHiding;
        OnStartHideAnimation += OnStartHiding;
        _moneySubscription?.Dispose();
        _moneySubscription = Listen(CurrencyManager.Data, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
        var tutorial = FernhallowTutorialController.Instance;
        if (GameStates.Is(GameState.MainTutorial)) tutorial.Finished.Subscribe(this, OnTutorialFished);
        _clothing?.Dispose();
        _clothing = Listen(ClothingTutorialController.Instance, c => c.OnTutorialFinishedEvent += OnClothingTutorialFinished,
            c => c.OnTutorialFinishedEvent -= OnClothingTutorialFinished);
        _CurrentTab = TaskBuldingsStoreTab;
        foreach (var tab in Tabs) tab.EnableTab(false);
        SetUp();
    }

    protected override void OnStarted()
    {
        _isStarted = true;
        Initialize();
    }

    private static void OnStartHiding() => Zelt.AudioManager?.PlaySoundOneShotByName("CloseMenu_SFX_UI_One Shoot");

    private void SetUp()
    {
        _CurrentTab ??= TaskBuldingsStoreTab;
        if (_MainSceneController.Alive()) return;
        _MainSceneController = MainSceneController.Instance;
        foreach (var tab in Tabs) tab.InitTab();
    }

    private void OnCoinsUpdated(int coins) => _CurrentTab?.UpdateButtons(_MainSceneController?.PlacedBuildings ?? []);

    private void OnClothingTutorialFinished(bool hasFinished)
    {
        _clothing?.Dispose();
        OnTutorialFished();
    }

    private void OnTutorialFished()
    {
        ChangeTab(BuildingType.TaskBuilding);
        EnableScrollViews(true);
        _CurrentTab!.SetButtonsInteractable(true);
        _CurrentTab.SetTabButtonInteractable(true);
    }
}
