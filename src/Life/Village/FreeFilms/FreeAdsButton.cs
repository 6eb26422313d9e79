namespace Fernhallow;

/// <summary>Offers one of the free videos, and tells how many are left or when there are new ones.</summary>
public abstract class FreeAdsButton : Component, ILocalize
{
    private int _watched;
    private int _perBatch = 1;
    private int _secondsLeft = -1; // before the first play is over nobody counts
    private bool _isTaught;

    public required Label _RemainginAdsText { get; init; }

    /// <summary>When they are counted anew, for whoever has some left.</summary>
    public required Label Refill { get; init; }
    public required Label disableTimerText { get; init; }
    public required Button _Button { get; init; }

    /// <summary>What is seen while there are videos.</summary>
    public required SceneObject groupTexts { get; init; }

    /// <summary>What is seen when there are none.</summary>
    public required SceneObject disableFilter { get; init; }

    private bool IsOut => _watched >= _perBatch;

    public void OnLocalize()
    {
        _RemainginAdsText.Text = _secondsLeft < 0 ? "" : IsOut ? Localization.Get("Gems_Out") : $"{_watched} / {_perBatch}";
        Refill.Text = _secondsLeft < 0 || IsOut ? "" : TellRefill();
    }

    /// <summary>By the clock; but whoever plays after midnight would take the next morning for the one after it.</summary>
    private string TellRefill()
    {
        var wait = TimeSpan.FromSeconds(_secondsLeft + 30); // whole seconds, which end a little before the full hour
        return wait < TimeSpan.FromDays(1) ? Localization.GetFormat("Gems_RefillAt", (NTimeManager.CurrentTime + wait).Hour)
            : Localization.GetFormat("Gems_RefillIn", (int)Math.Ceiling(wait.TotalHours - 0.1));
    }

    private protected abstract void Watch();

    private protected abstract void Follow();

    private protected void OnRemaining(int watched, int perBatch)
    {
        (_watched, _perBatch) = (watched, perBatch);
        Allow();
        (groupTexts.Active, disableFilter.Active) = (!IsOut, IsOut);
        OnLocalize();
        ShowTimeLeft();
    }

    private protected void OnTimer(int seconds)
    {
        if (_secondsLeft == seconds) return;
        _secondsLeft = seconds;
        OnLocalize();
        ShowTimeLeft();
    }

    private void ShowTimeLeft()
    {
        if (IsOut) disableTimerText.Text = TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(_secondsLeft));
    }

    /// <summary>After a film the next one is on its way for a moment.</summary>
    private void Allow() => _Button.Interactable = !IsOut && !_isTaught && (Zelt.Ads?.IsAdAvaible() ?? true);

    protected override void OnCreated()
    {
        _Button.Clicked += Watch;
        Follow();
        Localization.Instance.AddOnLocalizeEvent(this);
    }

    protected override void OnStarted()
    {
        _isTaught = Play.Is(PlayMode.Taught);
        FernhallowTutorialController.Instance.Finished.WhenDone(this, () =>
        {
            _isTaught = false;
            Allow();
        });
        Listen(Zelt.Ads, a => a.onVideoAdAvaible += OnAvailable, a => a.onVideoAdAvaible -= OnAvailable);
        Allow();
    }

    private void OnAvailable(bool isThere) => Allow();
}
