namespace Fernhallow;

/// <summary>The workshop where resources are upgraded. Its bubble tells that the player can afford one.</summary>
public sealed class ResourceUpgradeBuildingRequest : SpecialBuildingRequest
{
    private Subscription? _balance;

    private static CurrencyData Currency => CurrencyManager.Data;

    protected override void HandleInitialization()
    {
        _balance?.Dispose(); // moved, it is initialized again
        _balance = Listen(Currency, c => c.OnCoinsUpdated += UpdateRequest, c => c.OnCoinsUpdated -= UpdateRequest, whileEnabled: true);
        ResourcesManager.Instance?.Loaded.Subscribe(this, () => UpdateRequest(Currency.Coins));
    }

    private void UpdateRequest(int coins)
    {
        if (ResourcesManager.Instance?.CanUpgradeAnyResource(coins) ?? false) StartRequest();
        else CompleteRequest();
    }
}
