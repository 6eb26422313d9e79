/*
 * Drives a store button that starts a video for a gift and shows how much of the batch is used up.
 * On creation the base class ties the click to Watch and calls Listen(true), where each derived
 * button hooks OnRemaining and OnTimer to the events of its own controller; Listen(false) unhooks
 * them at the end. The count itself lives in the controller, so the button only draws what it is
 * told.
 */
namespace Fernhallow.Online;

/// <summary>Offers one of the free videos, and tells how many are left or when there are new ones.</summary>
public abstract class FreeAdsButton : Component
{
    public required Label _RemainginAdsText { get; init; }
    public required Label disableTimerText { get; init; }
    public required Button _Button { get; init; }

    /// <summary>What is seen while there are videos.</summary>
    public required SceneObject groupTexts { get; init; }

    /// <summary>What is seen when there are none.</summary>
    public required SceneObject disableFilter { get; init; }

    private protected abstract void Watch();

    private protected abstract void Listen(bool on);

    private protected void OnRemaining(int watched, int perBatch)
    {
        // With perBatch 4, a count of 3 keeps the button open and shows "3 / 4", while 4 closes it
        // and swaps the two groups.
        var isOut = watched >= perBatch;
        _Button.Interactable = !isOut;
        _RemainginAdsText.Text = isOut ? "Out of ads!" : $"{watched} / {perBatch}";
        (groupTexts.Active, disableFilter.Active) = (!isOut, isOut);
    }

    private protected void OnTimer(int seconds) => disableTimerText.Text = TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(seconds));

    protected override void OnCreated()
    {
        _Button.Clicked += Watch;
        Listen(true);
    }

    /// <summary>
    /// This can only close the button, never open it; during the tutorial it stays shut until a
    /// later OnRemaining sets it anew.
    /// </summary>
    protected override void OnStarted() => _Button.Interactable &= FernhallowTutorialController.Instance.MainTutorialHasFinished;

    protected override void OnDestroyed() => Listen(false);
}

public sealed class FreeCoinsButton : FreeAdsButton
{
    public bool _IsFromGemStore { get; init; }

    public void WatchFreeCoinsAD() => FreeCoinsADController.Instance.WatchFreeCoinsAD(_IsFromGemStore);

    private protected override void Watch() => WatchFreeCoinsAD();

    private protected override void Listen(bool on)
    {
        // Unhooking comes first so that a second call with true does not leave two handlers;
        // removing one that is not there does nothing.
        FreeCoinsADController.OnRemainingAdsUpdate -= OnRemaining;
        FreeCoinsADController.Instance.OrNull()?.OnTimerUpdated -= OnTimer;
        if (!on) return;
        FreeCoinsADController.OnRemainingAdsUpdate += OnRemaining;
        FreeCoinsADController.Instance.OrNull()?.OnTimerUpdated += OnTimer;
    }
}

public sealed class FreeGemsButton : FreeAdsButton
{
    public void WatchFreeGemsAD() => FreeGemsADController.Instance.WatchGemsAD();

    private protected override void Watch() => WatchFreeGemsAD();

    private protected override void Listen(bool on)
    {
        FreeGemsADController.OnRemainingAdsUpdate -= OnRemaining;
        FreeGemsADController.Instance.OrNull()?.OnTimerUpdated -= OnTimer;
        if (!on) return;
        FreeGemsADController.OnRemainingAdsUpdate += OnRemaining;
        FreeGemsADController.Instance.OrNull()?.OnTimerUpdated += OnTimer;
    }
}
