/*
 * Shows resource upgrades and sells them for coins, in a window with a row for each resource or
 * through a single button that offers the cheapest one. The window fills pooled rows from the
 * saved upgrade list, and each row then keeps itself current through resource and coin events. The
 * single button and the notification icon work out their state anew whenever coins change, and
 * hold back their first check until ResourcesManager has finished loading. Levels and prices come
 * from ResourcesManager and the upgrade data, coins from CurrencyManager.
 */
using System.Globalization;

namespace Fernhallow.Village;

/// <summary>One resource in the window of upgrades.</summary>
public sealed class ResourceUpgradeBarObject : Component
{
    private BuildingData _BuildingData = null!; // SetData comes first
    private ResourceUpgradeObject _UpgradeData = null!;

    public required Image _ResourceIcon { get; init; }
    public required Label _LevelText { get; init; }
    public required Label _NameText { get; init; }
    public required Label _CurrentRewardText { get; init; }
    public required Label _UpgradePercentText { get; init; }
    public required Label _UpgradePrice { get; init; }
    public required Button _UpgradeButton { get; init; }
    public required SceneObject IncreasePercentObject { get; init; }
    public FeedbackPlayer? upgradeFeedback { get; init; }
    public string freeTextKey { get; init; } = "GenericFree";

    private static CurrencyData Currency => CurrencyManager.Data;
    private static ResourcesManager Resources => ResourcesManager.Instance!;

    private string Id => _UpgradeData.ResourceID;
    private ResourceUpgradeData Upgrade => _BuildingData.BuildingResourceData!.UpgradeData;
    /// <summary>
    /// Needs both the running tutorial and the resource's own flag. It is asked anew at each read,
    /// so a price text already written does not change until SetUpgradeData runs again.
    /// </summary>
    private bool IsFree => FeatureTutorials.IsResourceUpgradeTutorialActive && Upgrade.IsFreeOnTutorial;

    /// <summary>
    /// Rows are reused from a pool, so this must overwrite whatever the last resource left. The
    /// texts come before the button state, because at the highest level CheckForButtonState
    /// replaces the price that SetUpgradeData has just written.
    /// </summary>
    public void SetData(BuildingData buildingData, ResourceUpgradeObject upgradeData)
    {
        (_BuildingData, _UpgradeData) = (buildingData, upgradeData);
        _ResourceIcon.Picture = buildingData.BuildingResourceData!.Icon;
        SetUpgradeData();
        CheckForButtonState();
    }

    public void SetInteractableButton(bool active) => _UpgradeButton.Interactable = active;

    /// <summary>
    /// Checks neither coins nor level itself; it relies on CheckForButtonState having switched the
    /// button off when either forbids the upgrade.
    /// </summary>
    public void UpgradeResource()
    {
        // Taken before the upgrade, since the cost is looked up by id and could afterwards be that
        // of the next level.
        var price = IsFree ? 0 : Resources.GetResourceUpgradeCost(Id);
        Resources.UpgradeResource(Id);
        Currency.AddCoins(-price);
        upgradeFeedback?.Play();
    }

    protected override void OnCreated() => _UpgradeButton.Clicked += UpgradeResource;

    protected override void OnEnabled()
    {
        ResourcesManager.OnResourceUpdate += OnResourceUpdate;
        Currency.OnCoinsUpdated += OnCoinsUpdated;
    }

    protected override void OnDisabled()
    {
        ResourcesManager.OnResourceUpdate -= OnResourceUpdate;
        CurrencyManager.Data.OnCoinsUpdated -= OnCoinsUpdated;
    }

    private void SetUpgradeData()
    {
        _LevelText.Text = "Lv " + Text(_UpgradeData.CurrentLevel);
        _NameText.Text = Localization.Get(_BuildingData.BuildingResourceData!.ResourceNameKey);
        _CurrentRewardText.Text = Text(Resources.GetResourceReward(Id, false));
        _UpgradePrice.Text = IsFree ? Localization.Get(freeTextKey) : Text(Resources.GetResourceUpgradeCost(Id));
        _UpgradePercentText.Text = "+" + Resources.GetIncreasePercent(Id) + "%";
    }

    /// <summary>
    /// Growth ends when the level reaches MaxLevel: with a maximum of 5, level 4 can still be
    /// upgraded and level 5 cannot, however many coins there are.
    /// </summary>
    private void CheckForButtonState()
    {
        var canGrow = _UpgradeData.CurrentLevel < Upgrade.MaxLevel;
        IncreasePercentObject.Active = canGrow;
        _UpgradeButton.Interactable = canGrow && Currency.HasEnoughCoins(Resources.GetResourceUpgradeCost(Id));
        if (!canGrow) _UpgradePrice.Text = Localization.Get("Max_Button");
    }

    private void OnResourceUpdate(string id)
    {
        // OnEnabled subscribes without waiting for SetData, so an event can arrive while the row
        // is still empty, and Id would then fail on null.
        if (_UpgradeData != null && id == Id) SetUpgradeData();
    }

    private void OnCoinsUpdated(int coins)
    {
        if (_UpgradeData != null) CheckForButtonState();
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>The window in which resources get better.</summary>
public sealed class ResourceUpgradeUI : MenuWindow
{
    public required SceneObject _ParentTransform { get; init; }
    public required ScrollReset _ScrollReset { get; init; }
    public required ScrollView Scroll { get; init; }

    private static PrefabPool Rows => PoolManager.Instance.GetPrefabPool(PoolKeys.UpgradeResourceUI);

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        SetResourcesUpgrades();
        _ScrollReset.ForceReset();
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        base.Hide(animationTime, animationType, OnComplete);
        // Gives the rows back to the pool. The pool is looked up by key and shared, so this takes
        // in every row spawned from it.
        Rows.DespawnAll();
    }

    private void SetResourcesUpgrades()
    {
        Rows.DespawnAll(); // it may be shown again while it is still closing
        // Until this dialogue is over, the player is led to the first entry: the other rows start
        // with their buttons off and the list does not scroll.
        var finished = TutorialManager.Finished(TutorialKeys.UpgradeResourceFinalDialogue);
        var resources = ResourcesManager.Instance!;
        foreach (var (i, resource) in resources.SavedData.ResourceUpgradeList.Index())
        {
            // An entry whose building is not found gets no row, but it still counts in i, which is
            // the place in the saved list.
            if (resources.GetBuildingDataByResourceID(resource.ResourceID) is not { } building) continue;
            var thing = Rows.Spawn();
            thing.SetParent(_ParentTransform, keepWorld: false);
            thing.SiblingIndex = _ParentTransform.Children.Count - 1;
            thing.Transform.Scale = Vector2.One;
            var row = thing.Get<ResourceUpgradeBarObject>()!;
            row.SetData(building, resource);
            // Must follow SetData, which sets the button by level and coins and would undo the
            // lock.
            if (i > 0 && !finished) row.SetInteractableButton(false);
        }
        Scroll.Enabled = finished;
    }
}

/// <summary>Offers the cheapest upgrade that the player can afford, without a window.</summary>
public sealed class ResourceUpgradeButton : Component
{
    /// <summary>
    /// The upgrade on offer, or null when there is none; CheckForUpgrades alone sets it, and the
    /// button is visible only while it is set.
    /// </summary>
    private ResourceUpgradeObject? _CurrentResourceUpgradeObject;
    private ResourcesManager? _ResourcesManager;

    public required SceneObject _ButtonObject { get; init; }
    public required Image _ResourceIcon { get; init; }
    public required Label _PriceText { get; init; }
    public required Label _LevelText { get; init; }
    public ParticleEmitter? _ParticleImage { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    public void UpgradeCurrentResource()
    {
        if (_CurrentResourceUpgradeObject is not { } resource || _ResourcesManager?.GetBuildingDataByResourceID(resource.ResourceID) is not { } building) return;
        // The cost of leaving the present level, so it has to be read before UpgradeResource
        // changes that level.
        var price = building.BuildingResourceData!.UpgradeData.GetSellUpgradeCost(resource.CurrentLevel);
        if (!Currency.HasEnoughCoins(price - Currency.PriceInCoinsInQueue)) return; // a building that is being placed waits for its coins
        _ResourcesManager.UpgradeResource(resource.ResourceID);
        Currency.AddCoins(-price);
        // Looks for the next offer at once with the coins that are left, which may be another
        // resource or none.
        CheckForUpgrades(Currency.Coins);
        _ParticleImage?.Play();
    }

    /// <summary>
    /// Coin events can come before OnStarted has fetched the manager; CheckForUpgrades then finds
    /// it null and hides the button.
    /// </summary>
    protected override void OnCreated() => Currency.OnCoinsUpdated += CheckForUpgrades;

    protected override void OnStarted()
    {
        _ResourcesManager = ResourcesManager.Instance;
        BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced;
        FernhallowTutorialController.Instance.OnTutorialFinishedEvent += OnTutorialFinished;
        _ButtonObject.Active = false;
        // While saved data is still loading, the check waits for the event. A missing manager
        // falls through to Check, which leaves the button hidden.
        if (_ResourcesManager is { FinishedLoading: false }) _ResourcesManager.OnFinishLoading += Check;
        else Check();
    }

    protected override void OnDestroyed()
    {
        CurrencyManager.Data.OnCoinsUpdated -= CheckForUpgrades;
        BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced;
    }

    private void Check() => CheckForUpgrades(Currency.Coins);

    private void OnTutorialFinished(bool finished) => Check();

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        // Moving a building that already stands leads to no new check, nor does placing one of
        // another type.
        if (placingType == PlacingType.ByPlacingFirstTime && building.BuildingType == BuildingType.TaskBuilding) Check();
    }

    private void CheckForUpgrades(int coins)
    {
        // Cleared first, so that an offer the player can no longer afford does not outlive this
        // check.
        _CurrentResourceUpgradeObject = null;
        if (FeatureTutorials.IsResourceUpgradeTutorialFinished && _ResourcesManager is { } resources && resources.CanUpgradeAnyResource(coins))
        {
            _CurrentResourceUpgradeObject = resources.GetCheapestResourceToUpgrade();
        }
        _ButtonObject.Active = _CurrentResourceUpgradeObject != null;
        if (_CurrentResourceUpgradeObject is not { } offered || _ResourcesManager!.GetBuildingDataByResourceID(offered.ResourceID) is not { } building) return;
        _ResourceIcon.Picture = building.BuildingResourceData!.Icon;
        _PriceText.Text = building.BuildingResourceData.UpgradeData.GetSellUpgradeCost(offered.CurrentLevel).ToString(CultureInfo.InvariantCulture);
        _LevelText.Text = "Lv. " + offered.CurrentLevel.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>Lights up whenever the player can afford some upgrade.</summary>
public sealed class ResourceUpgradeIcon : Component
{
    public required SceneObject _NotificationIcon { get; init; }
    public required SceneObject _Outline { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    protected override void OnStarted()
    {
        // Without a manager this goes straight to ShowNow, which then switches both lights off.
        if (ResourcesManager.Instance is { FinishedLoading: false } resources) resources.OnFinishLoading += ShowNow;
        else ShowNow();
    }

    protected override void OnEnabled() => Currency.OnCoinsUpdated += Show;

    protected override void OnDisabled() => Currency.OnCoinsUpdated -= Show;

    protected override void OnDestroyed()
    {
        // The manager may already be gone when the scene is torn down. Removing a handler that was
        // never added does nothing.
        if (ResourcesManager.Instance.OrNull() is { } resources) resources.OnFinishLoading -= ShowNow;
    }

    private void ShowNow() => Show(Currency.Coins);

    /// <summary>
    /// One result goes to both objects, so icon and outline are lit or dark together.
    /// </summary>
    private void Show(int coins) => _NotificationIcon.Active = _Outline.Active = ResourcesManager.Instance?.CanUpgradeAnyResource(coins) ?? false;
}
