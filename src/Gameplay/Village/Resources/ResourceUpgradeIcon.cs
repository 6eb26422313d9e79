/*
 * Switches badge and outline together, on when some goods below their highest level have an
 * upgrade price within the player's coins. It checks at the start, after the levels are loaded and
 * when coins change; without a ResourcesManager both are off.
 */
namespace Fernhallow;

/// <summary>Shows a badge and sparkles while the player can afford an upgrade of goods.</summary>
public sealed class ResourceUpgradeIcon : Component
{
    public required SceneObject _NotificationIcon { get; init; }
    public required SceneObject _Outline { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    protected override void OnStarted()
    {
        Show(Currency.Coins);
        ResourcesManager.Instance?.Loaded.Subscribe(this, () => Show(Currency.Coins));
    }

    protected override void OnEnabled() => Listen(Currency, c => c.OnCoinsUpdated += Show, c => c.OnCoinsUpdated -= Show);

    private void Show(int coins) =>
        _NotificationIcon.Active = _Outline.Active = ResourcesManager.Instance?.CanUpgradeAnyResource(coins) ?? false;
}
