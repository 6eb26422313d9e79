namespace Fernhallow.Online;

/// <summary>Offers one of the free videos, and tells how many are left or when there are new ones.</summary>
public abstract class FreeAdsButton : Component, ILocalize
{
    private int _watched;
    private int _perBatch = 1;
    private int _secondsLeft;
    private bool _isTaught;

    public required Label _RemainginAdsText { get; init; }
    public required Label disableTimerText { get; init; }
    public required Button _Button { get; init; }

    /// <summary>What is seen while there are videos.</summary>
    public required SceneObject groupTexts { get; init; }

    /// <summary>What is seen when there are none.</summary>
    public required SceneObject disableFilter { get; init; }

    /// <summary>The next ones come in the morning.</summary>
    private bool IsNight => NTimeManager.CurrentTime.AddSeconds(_secondsLeft).Hour < 12;

    private bool IsOut => _watched >= _perBatch;

    /// <summary>Whoever has seen some knows when they are counted anew: those of the day in the evening, and the other way round.</summary>
    public void OnLocalize() => _RemainginAdsText.Text = IsOut ? Localization.Get("Gems_Out")
        : Localization.GetFormat(IsNight ? "Gems_WatchedTonight" : "Gems_WatchedToday", _watched, _perBatch);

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
