/*
 * Links the button to FreeCoinsADController: a click starts an ad with the store flag, and the
 * controller's events feed the watched count to OnRemaining and the seconds to OnTimer.
 */
namespace Fernhallow;

public sealed class FreeCoinsButton : FreeAdsButton
{
    public bool _IsFromGemStore { get; init; }

    public void WatchFreeCoinsAD() => FreeCoinsADController.Instance.WatchFreeCoinsAD(_IsFromGemStore);

    private protected override void WatchAd() => WatchFreeCoinsAD();

    private protected override void SubscribeToOffer()
    {
        Listen(() => FreeCoinsADController.OnRemainingAdsUpdate += OnRemaining,
            () => FreeCoinsADController.OnRemainingAdsUpdate -= OnRemaining);
        Listen(FreeCoinsADController.Instance, c => c.OnTimerUpdated += OnTimer, c => c.OnTimerUpdated -= OnTimer);
    }
}
