/*
 * Connects the inherited button to the controller for gems: WatchAd passes the request on, and the
 * controller's two events call the inherited handlers OnRemaining and OnTimer.
 */
namespace Fernhallow;

public sealed class FreeGemsButton : FreeAdsButton
{
    public void WatchFreeGemsAD() => FreeGemsADController.Instance.WatchGemsAD();

    private protected override void WatchAd() => WatchFreeGemsAD();

    private protected override void SubscribeToOffer()
    {
        Listen(() => FreeGemsADController.OnRemainingAdsUpdate += OnRemaining,
            () => FreeGemsADController.OnRemainingAdsUpdate -= OnRemaining);
        Listen(FreeGemsADController.Instance, c => c.OnTimerUpdated += OnTimer, c => c.OnTimerUpdated -= OnTimer);
    }
}
