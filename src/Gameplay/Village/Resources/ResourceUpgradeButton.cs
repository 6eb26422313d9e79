/*
 * Keeps one button on the cheapest upgrade that the player can afford, and hides it when there is
 * none. Changes of coins, reserved coins or language, a newly placed task building, loaded levels
 * and the end of the tutorial all lead to CheckForUpgrades, which chooses the offer anew.
 * UpgradeCurrentResource buys the stored offer and then looks for the next one.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Button on the screen that offers the cheapest upgrade of goods while the player can afford it.</summary>
public sealed class ResourceUpgradeButton : Component
{
    /// <summary>
    /// The upgrade on offer, or null while the button is hidden.
    /// </summary>
    private ResourceUpgradeObject? _CurrentResourceUpgradeObject;
    /// <summary>
    /// Null until OnStarted. A change of coins before that finds no manager and so offers nothing.
    /// </summary>
    private ResourcesManager? _ResourcesManager;
    private int _reservedCoins;

    public required SceneObject _ButtonObject { get; init; }
    public required Image _ResourceIcon { get; init; }
    public required Label _PriceText { get; init; }
    public required Label _LevelText { get; init; }

    /// <summary>Sparks after an upgrade. Their object is not a child of the button, because the button may be hidden by then.</summary>
    public ParticleEmitter? _ParticleImage { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    public void UpgradeCurrentResource()
    {
        if (_CurrentResourceUpgradeObject is not { } resource
            || _ResourcesManager?.GetBuildingDataByResourceID(resource.ResourceID) is not { } building) return;
        // The price must be taken first: resource is the object in the saved list, so
        // UpgradeResource raises the very CurrentLevel that is read here.
        var price = building.BuildingResourceData!.UpgradeData.GetSellUpgradeCost(resource.CurrentLevel);
        _ResourcesManager.UpgradeResource(resource.ResourceID);
        Currency.AddCoins(-price);
        CheckForUpgrades(Currency.Coins);
        _ParticleImage?.Play();
        Zelt.AudioManager?.PlaySoundOneShotByName("Upgrade_SFX_UI");
    }

    protected override void OnCreated() =>
        Listen(Currency, c => c.OnCoinsUpdated += CheckForUpgrades, c => c.OnCoinsUpdated -= CheckForUpgrades);

    protected override void OnStarted()
    {
        _ResourcesManager = ResourcesManager.Instance;
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        Listen(ResourceUpgradeTutorialController.Instance,
            t => t.OnTutorialFinishedEvent += OnTutorialFinished, t => t.OnTutorialFinishedEvent -= OnTutorialFinished);
        // Stays hidden until a check finds an offer, at the latest when the levels have been
        // loaded.
        _ButtonObject.Active = false;
        _ResourcesManager?.Loaded.Subscribe(this, Check);
        Listen(() => Localization.OnLanguageChanged += Check, () => Localization.OnLanguageChanged -= Check);
    }

    protected override void OnFrame()
    {
        // Compares with the reservation that the last check used, so a full check runs only in
        // frames where it has changed.
        if (Currency.PriceInCoinsInQueue != _reservedCoins) Check();
    }

    private void Check() => CheckForUpgrades(Currency.Coins);

    private void OnTutorialFinished(bool finished) => Check();

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        // ResourcesManager adds new goods under the same condition; moving a building adds none.
        if (placingType == PlacingType.ByPlacingFirstTime && building.BuildingType == BuildingType.TaskBuilding) Check();
    }

    private void CheckForUpgrades(int coins)
    {
        // Cleared first, so that no old offer survives when the conditions below fail.
        _CurrentResourceUpgradeObject = null;
        _reservedCoins = Currency.PriceInCoinsInQueue; // price of a building that is being placed, as a negative number
        // The reservation is negative, so adding it lowers the budget: 500 coins with -200
        // reserved allow upgrades up to 300.
        if (FeatureTutorials.IsResourceUpgradeTutorialFinished
            && _ResourcesManager is { } resources && resources.CanUpgradeAnyResource(coins + _reservedCoins))
        {
            // No second comparison with the budget is needed: if any upgrade is affordable, the
            // cheapest one is too.
            _CurrentResourceUpgradeObject = resources.GetCheapestResourceToUpgrade();
        }
        _ButtonObject.Active = _CurrentResourceUpgradeObject != null;
        if (_CurrentResourceUpgradeObject is not { } offered
            || _ResourcesManager!.GetBuildingDataByResourceID(offered.ResourceID) is not { } building) return;
        _ResourceIcon.Sprite = building.BuildingResourceData!.Icon;
        _PriceText.Text = Numbers.Format(building.BuildingResourceData.UpgradeData.GetSellUpgradeCost(offered.CurrentLevel));
        _LevelText.Text = "Lv. " + offered.CurrentLevel.ToString(CultureInfo.InvariantCulture);
    }
}
