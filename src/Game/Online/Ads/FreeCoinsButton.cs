/*
 * Ties the button for free coins to FreeCoinsADController: a click goes there through Watch, and
 * Listen joins or leaves its events.
 */
namespace Fernhallow.Online;

public sealed class FreeCoinsButton : FreeAdsButton
{
    public bool _IsFromGemStore { get; init; }

    public void WatchFreeCoinsAD() => FreeCoinsADController.Instance.WatchFreeCoinsAD(_IsFromGemStore);

    private protected override void Watch() => WatchFreeCoinsAD();

    private protected override void Listen(bool on)
    {
        // Leaving first keeps a repeated call from adding a second handler.
        FreeCoinsADController.OnRemainingAdsUpdate -= OnRemaining;
        FreeCoinsADController.Instance.OrNull()?.OnTimerUpdated -= OnTimer;
        if (!on) return;
        FreeCoinsADController.OnRemainingAdsUpdate += OnRemaining;
        FreeCoinsADController.Instance.OrNull()?.OnTimerUpdated += OnTimer;
    }
}
