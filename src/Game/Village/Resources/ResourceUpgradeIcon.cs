/*
 * Switches a notification icon and its outline on while some resource upgrade is affordable. It
 * checks once at the start, or when ResourcesManager has loaded, and then at each coin change
 * while enabled.
 */
namespace Fernhallow.Village;

/// <summary>Lights up whenever the player can afford some upgrade.</summary>
public sealed class ResourceUpgradeIcon : Component
{
    public required SceneObject _NotificationIcon { get; init; }
    public required SceneObject _Outline { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    protected override void OnStarted()
    {
        if (ResourcesManager.Instance is { FinishedLoading: false } resources) resources.OnFinishLoading += ShowNow;
        else ShowNow();
    }

    protected override void OnEnabled() => Currency.OnCoinsUpdated += Show;

    protected override void OnDisabled() => Currency.OnCoinsUpdated -= Show;

    protected override void OnDestroyed()
    {
        if (ResourcesManager.Instance.OrNull() is { } resources) resources.OnFinishLoading -= ShowNow;
    }

    private void ShowNow() => Show(Currency.Coins);

    /// <summary>
    /// A missing manager counts as nothing to upgrade.
    /// </summary>
    private void Show(int coins) => _NotificationIcon.Active = _Outline.Active = ResourcesManager.Instance?.CanUpgradeAnyResource(coins) ?? false;
}
