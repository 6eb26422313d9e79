namespace Fernhallow;

/// <summary>Offers one of the free videos, and tells how many are left or when there are new ones.</summary>
public abstract class FreeAdsButton : Component, ILocalize
{
    private int _watched;
    private int _perBatch = 1;
    private int _secondsLeft = -1; // before the first play is over nobody counts
    private bool _isTaught;

    public required Label _RemainginAdsText { get; init; }
    public required Label disableTimerText { get; init; }
    public required Button _Button { get; init; }

    /// <summary>What is seen while there are videos.</summary>
    public required SceneObject groupTexts { get; init; }

    /// <summary>What is seen when there are none.</summary>
    public required SceneObject disableFilter { get; init; }

    /// <summary>At this full hour there are new ones. The seconds are whole ones, so they end a little before it.</summary>
    private int NextHour => NTimeManager.CurrentTime.AddSeconds(_secondsLeft + 30).Hour;

    private bool IsOut => _watched >= _perBatch;

    /// <summary>Whoever has seen some knows when they are counted anew.</summary>
    public void OnLocalize() => _RemainginAdsText.Text = _secondsLeft < 0 ? "" : IsOut ? Localization.Get("Gems_Out")
        : Localization.GetFormat("Gems_Watched", _watched, _perBatch, NextHour);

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
