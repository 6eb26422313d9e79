namespace Fernhallow;

/// <summary>Offers one of the free videos, and tells how many are left or when there are new ones.</summary>
public abstract class FreeAdsButton : Component, ILocalize
{
    private int _watched;
    private int _perBatch = 1;
    private int _secondsLeft = -1; // before the first play is over nobody counts
    private bool _isMainTutorial;

    public required Label _RemainginAdsText { get; init; }

    /// <summary>When they are counted anew, for whoever has some left.</summary>
    public required Label RefillText { get; init; }
    public required Label disableTimerText { get; init; }
    public required Button _Button { get; init; }

    /// <summary>What is seen while there are videos.</summary>
    public required SceneObject groupTexts { get; init; }

    /// <summary>What is seen when there are none.</summary>
    public required SceneObject disableFilter { get; init; }

    private bool IsUsedUp => _watched >= _perBatch;

    public void OnLocalize()
    {
        _RemainginAdsText.Text = _secondsLeft < 0 ? "" : IsUsedUp ? Localization.Get("Gems_Out") : $"{_watched} / {_perBatch}";
        RefillText.Text = _secondsLeft < 0 || IsUsedUp ? "" : DescribeRefill();
    }

    /// <summary>By the clock; but whoever plays after midnight would take the next morning for the one after it.</summary>
    private string DescribeRefill()
    {
        var wait = TimeSpan.FromSeconds(_secondsLeft + 30); // whole seconds, which end a little before the full hour
        return wait < TimeSpan.FromDays(1) ? Localization.GetFormat("Gems_RefillAt", (NTimeManager.CurrentTime + wait).Hour)
            : Localization.GetFormat("Gems_RefillIn", (int)Math.Ceiling(wait.TotalHours - 0.1));
    }

    private protected abstract void WatchAd();

    private protected abstract void Follow();

    private protected void OnRemaining(int watched, int perBatch)
    {
        (_watched, _perBatch) = (watched, perBatch);
        UpdateAvailability();
        (groupTexts.Active, disableFilter.Active) = (!IsUsedUp, IsUsedUp);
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
        if (IsUsedUp) disableTimerText.Text = TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(_secondsLeft));
    }

    /// <summary>After a film the next one is on its way for a moment.</summary>
    private void UpdateAvailability() => _Button.Interactable = !IsUsedUp && !_isMainTutorial && (Zelt.Ads?.IsAdAvaible() ?? true);

    protected override void OnCreated()
    {
        _Button.Clicked += WatchAd;
        Follow();
        Localization.Instance.AddOnLocalizeEvent(this);
    }

    protected override void OnStarted()
    {
        _isMainTutorial = GameStates.Is(GameState.MainTutorial);
        FernhallowTutorialController.Instance.Finished.Subscribe(this, () =>
        {
            _isMainTutorial = false;
            UpdateAvailability();
        });
        Listen(Zelt.Ads, a => a.onVideoAdAvaible += OnAvailable, a => a.onVideoAdAvaible -= OnAvailable);
        UpdateAvailability();
    }

    private void OnAvailable(bool isThere) => UpdateAvailability();
}
