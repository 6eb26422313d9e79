namespace Fernhallow;

/// <summary>The tool shed, where the player upgrades goods. Its bubble is visible while the player can afford an upgrade.</summary>
public sealed class ResourceUpgradeBuildingRequest : SpecialBuildingRequest
{
    private Subscription? _balance;

    private static CurrencyData Currency => CurrencyManager.Data;

    protected override void HandleInitialization()
    {
        _balance?.Dispose(); // ends an older subscription, because a building is initialised again after it was moved
        _balance = Listen(Currency, c => c.OnCoinsUpdated += UpdateRequest, c => c.OnCoinsUpdated -= UpdateRequest, whileEnabled: true);
        ResourcesManager.Instance?.Loaded.Subscribe(this, () => UpdateRequest(Currency.Coins));
    }

    private void UpdateRequest(int coins)
    {
        if (ResourcesManager.Instance?.CanUpgradeAnyResource(coins) ?? false) StartRequest();
        else CompleteRequest();
    }
}
