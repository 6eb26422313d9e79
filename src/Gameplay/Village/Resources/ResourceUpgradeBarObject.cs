/*
 * Shows the level, sale price and next upgrade of one kind of goods, and buys that upgrade on a
 * click. SetData binds the row to a building and its saved level, and has to come before any other
 * use; until then the event handlers do nothing. After that, OnResourceUpdate refreshes the texts
 * and OnCoinsUpdated refreshes the state of the button.
 */
namespace Fernhallow;

/// <summary>Row of the upgrade window for one kind of goods.</summary>
public sealed class ResourceUpgradeBarObject : Component
{
    private BuildingData _BuildingData = null!; // set by SetData
    /// <summary>
    /// Null until SetData, which sets both fields together, so the event handlers need to test only
    /// this one.
    /// </summary>
    private ResourceUpgradeObject _UpgradeData = null!;

    public required Image _ResourceIcon { get; init; }
    public required Label _LevelText { get; init; }
    public required Label _NameText { get; init; }
    public required Label _CurrentRewardText { get; init; }
    public required Label _UpgradePercentText { get; init; }
    public required Label _UpgradePrice { get; init; }
    public required Button _UpgradeButton { get; init; }

    /// <summary>Coin beside the price. It is hidden at the highest level.</summary>
    public required SceneObject Coin { get; init; }
    public required SceneObject IncreasePercentObject { get; init; }
    public FeedbackPlayer? upgradeFeedback { get; init; }
    /// <summary>
    /// Key of the localized text that replaces the price while IsFree holds.
    /// </summary>
    public string freeTextKey { get; init; } = "GenericFree";

    private static CurrencyData Currency => CurrencyManager.Data;
    private static ResourcesManager Resources => ResourcesManager.Instance!;

    private string Id => _UpgradeData.ResourceID;
    /// <summary>
    /// The window finds the building by the id of its BuildingResourceData, so that can't be null
    /// here.
    /// </summary>
    private ResourceUpgradeData Upgrade => _BuildingData.BuildingResourceData!.UpgradeData;

    /// <summary>
    /// Whether the upgrade is free. Only the tutorial step that asks for an upgrade makes it free. The dialogues before and after that step
    /// don't, because the player could otherwise get a second free upgrade.
    /// </summary>
    private bool IsFree => FeatureTutorials.IsResourceUpgradeTutorialActive && Upgrade.IsFreeOnTutorial
        && TutorialManager.Triggered(TutorialKeys.UpgradeResource);

    /// <summary>
    /// The order matters: SetUpgradeData writes a price at any level, and CheckForButtonState then
    /// replaces it with the "Max_Button" text at the highest one.
    /// </summary>
    public void SetData(BuildingData buildingData, ResourceUpgradeObject upgradeData)
    {
        (_BuildingData, _UpgradeData) = (buildingData, upgradeData);
        _ResourceIcon.Sprite = buildingData.BuildingResourceData!.Icon;
        SetUpgradeData();
        CheckForButtonState();
    }

    /// <summary>
    /// Call this after SetData, which sets the state of the button itself and would overwrite an
    /// earlier value.
    /// </summary>
    public void SetInteractableButton(bool active) => _UpgradeButton.Interactable = active;

    public void UpgradeResource()
    {
        // Read before the upgrade, because the cost depends on the current level. At level 3 this
        // is the price from 3 to 4; one line later it would be the price from 4 to 5.
        var price = IsFree ? 0 : Resources.GetResourceUpgradeCost(Id);
        Resources.UpgradeResource(Id);
        Currency.AddCoins(-price);
        upgradeFeedback?.Play();
    }

    protected override void OnCreated()
    {
        _UpgradeButton.Clicked += UpgradeResource;
        _UpgradeButton.IgnoresDoubleClick = true;
        // An active coin means that the highest level isn't reached. With a price of 500 and 380
        // coins the text names the missing 120; with enough coins it is empty.
        _UpgradeButton.DisabledReason = () => Coin.Active && Resources.GetResourceUpgradeCost(Id) - Currency.Coins is > 0 and var left
            ? Localization.GetPlural("Upgrade_Missing", Text(left)) : "";
    }

    protected override void OnEnabled()
    {
        Listen(() => ResourcesManager.OnResourceUpdate += OnResourceUpdate, () => ResourcesManager.OnResourceUpdate -= OnResourceUpdate);
        Listen(Currency, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
    }

    private void SetUpgradeData()
    {
        _LevelText.Text = "Lv " + Text(_UpgradeData.CurrentLevel);
        _NameText.Text = Localization.Get(_BuildingData.BuildingResourceData!.ResourceNameKey);
        _CurrentRewardText.Text = Text(Resources.GetResourceReward(Id, false));
        _UpgradePrice.Text = IsFree ? Localization.Get(freeTextKey) : Text(Resources.GetResourceUpgradeCost(Id));
        _UpgradePercentText.Text = "+" + Resources.GetIncreasePercent(Id) + "%";
    }

    private void CheckForButtonState()
    {
        var canGrow = _UpgradeData.CurrentLevel < Upgrade.MaxLevel;
        IncreasePercentObject.Active = Coin.Active = canGrow;
        _UpgradePrice.Owner.Rect = Ui.PriceRect(hasIcon: canGrow);
        // A free upgrade needs no coins, but even that is refused at the highest level.
        _UpgradeButton.Interactable = canGrow && (IsFree || Currency.HasEnoughCoins(Resources.GetResourceUpgradeCost(Id)));
        if (!canGrow) _UpgradePrice.Text = Localization.Get("Max_Button");
    }

    private void OnResourceUpdate(string id)
    {
        // The event is static and reaches the rows of other goods too, hence the comparison of
        // ids.
        if (_UpgradeData != null && id == Id) SetUpgradeData();
    }

    private void OnCoinsUpdated(int coins)
    {
        if (_UpgradeData != null) CheckForButtonState();
    }

    private static string Text(int number) => Numbers.Format(number);
}
