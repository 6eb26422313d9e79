namespace Fernhallow;

/// <summary>Button that offers a reward for watching an ad. It shows how many ads are left, or when new ones become available.</summary>
public abstract class FreeAdsButton : Component, ILocalize
{
    private int _watched;
    private int _perBatch = 1;
    private int _secondsLeft = -1; // -1 until the main tutorial is over and the countdown starts
    private bool _isMainTutorial;

    public required Label _RemainginAdsText { get; init; }

    /// <summary>Text with the time at which new ads become available. It is visible while there are ads left.</summary>
    public required Label RefillText { get; init; }
    public required Label disableTimerText { get; init; }
    public required Button _Button { get; init; }

    /// <summary>Container for the title of the offer. It is visible while there are ads left.</summary>
    public required SceneObject groupTexts { get; init; }

    /// <summary>Container for the remaining time until new ads become available. It is visible when no ads are left.</summary>
    public required SceneObject disableFilter { get; init; }

    private bool IsUsedUp => _watched >= _perBatch;

    public void OnLocalize()
    {
        _RemainginAdsText.Text = _secondsLeft < 0 ? "" : IsUsedUp ? Localization.Get("Gems_Out") : $"{_watched} / {_perBatch}";
        RefillText.Text = _secondsLeft < 0 || IsUsedUp ? "" : DescribeRefill();
    }

    /// <summary>
    /// Returns a text that says when new ads become available. It names the hour, such as "6 o'clock". If that is more than a day away, it
    /// names the number of hours instead, because an hour alone would seem to mean today.
    /// </summary>
    private string DescribeRefill()
    {
        // Half a minute is added, because the seconds were rounded down. The time would otherwise lie just before the full hour.
        var wait = TimeSpan.FromSeconds(_secondsLeft + 30);
        return wait < TimeSpan.FromDays(1) ? Localization.GetFormat("Gems_RefillAt", (NTimeManager.CurrentTime + wait).Hour)
            : Localization.GetFormat("Gems_RefillIn", (int)Math.Ceiling(wait.TotalHours - 0.1));
    }

    private protected abstract void WatchAd();

    private protected abstract void SubscribeToOffer();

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

    /// <summary>Enables the button if an ad can be watched. After an ad, the next one takes some time to load.</summary>
    private void UpdateAvailability() => _Button.Interactable = !IsUsedUp && !_isMainTutorial && (Zelt.Ads?.IsAdAvaible() ?? true);

    protected override void OnCreated()
    {
        _Button.Clicked += WatchAd;
        SubscribeToOffer();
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

    private void OnAvailable(bool isAvailable) => UpdateAvailability();
}
