namespace Fernhallow;

/// <summary>The workshop where resources are upgraded. Its bubble tells that the player can afford one.</summary>
public sealed class ResourceUpgradeBuildingRequest : SpecialBuildingRequest
{
    private Listening? _balance;

    private static CurrencyData Currency => CurrencyManager.Data;

    protected override void HandleInitialization()
    {
        _balance?.Dispose(); // moved, it is initialized again
        _balance = Listen(Currency, c => c.OnCoinsUpdated += Decide, c => c.OnCoinsUpdated -= Decide, whileEnabled: true);
        ResourcesManager.Instance?.Loaded.WhenDone(this, () => Decide(Currency.Coins));
    }

    private void Decide(int coins)
    {
        if (ResourcesManager.Instance?.CanUpgradeAnyResource(coins) ?? false) StartRequest();
        else CompleteRequest();
    }
}
