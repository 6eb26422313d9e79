/*
 * Ties the button for free gems to FreeGemsADController, which gets the click through Watch and
 * sends back count and time through Listen.
 */
namespace Fernhallow.Online;

public sealed class FreeGemsButton : FreeAdsButton
{
    public void WatchFreeGemsAD() => FreeGemsADController.Instance.WatchGemsAD();

    private protected override void Watch() => WatchFreeGemsAD();

    private protected override void Listen(bool on)
    {
        // Removed first, lest a repeated call doubles them.
        FreeGemsADController.OnRemainingAdsUpdate -= OnRemaining;
        FreeGemsADController.Instance.OrNull()?.OnTimerUpdated -= OnTimer;
        if (!on) return;
        FreeGemsADController.OnRemainingAdsUpdate += OnRemaining;
        FreeGemsADController.Instance.OrNull()?.OnTimerUpdated += OnTimer;
    }
}
