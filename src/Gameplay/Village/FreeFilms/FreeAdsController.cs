using System.Globalization;

namespace Fernhallow;

/// <summary>Offers a limited number of ads with a reward for each. New ads are available every morning and evening.</summary>
public abstract class FreeAdsController<TSaved> : Component where TSaved : class, IFreeAdsSaveData, new()
{
    private const float Tick = 0.5f;

    private DateTime ADTimer;

    /// <summary>Raised at each tick with the whole seconds until new ads become available.</summary>
    public event Action<int>? OnTimerUpdated;

    public TSaved SavedData => Stored.Value;

    public double RemainingTime => Math.Max((ADTimer - NTimeManager.CurrentTime).TotalSeconds + 0.1, 0);

    private protected abstract FreeAdsData AdsData { get; }

    private protected abstract string Placement { get; }

    private protected abstract SavedRecord<TSaved> Stored { get; }

    public void SaveData() => Stored.Save();

    private protected static TSaved First() => new() { DateToRefreshAds = NumberText.Of(VedadoTime.Now) };

    private protected abstract void GiveReward();

    private protected abstract void RaiseRemaining(int watched, int max);

    private protected void WatchAd()
    {
        if (Zelt.Ads is not { } ads) return;
        ads.ShowVideoAd((_, completed) =>
        {
            if (!completed) return;
            SavedData.RemainingAds++;
            SaveData(); // saved before the reward, in case the reward's animation fails
            GiveReward();
            RaiseRemaining(SavedData.RemainingAds, AdsData.MaxAdsPerBatch);
        }, Placement);
    }

    protected override void OnStarted() => FernhallowTutorialController.Instance.Finished.Subscribe(this, Begin);

    private void Begin()
    {
        RaiseRemaining(SavedData.RemainingAds, AdsData.MaxAdsPerBatch);
        StartTimer();
    }

    private void StartTimer()
    {
        if (!DateTime.TryParse(SavedData.DateToRefreshAds, CultureInfo.InvariantCulture, out ADTimer)) ADTimer = DateTime.MinValue;
        TimersManager.SetLoopableTimer(this, Tick, Check);
        Check();
    }

    private void Check()
    {
        if (TimeUtils.TimeHasPassed(ADTimer)) Refresh();
        // If the saved date is too far in the future, the clock was ahead when the date was saved.
        else if (ADTimer > NTimeManager.CurrentTime + AdsData.LongestWait) WaitUntil(NextRefresh());
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void Refresh()
    {
        SavedData.RemainingAds = 0;
        WaitUntil(NextRefresh());
        RaiseRemaining(0, AdsData.MaxAdsPerBatch);
    }

    private void WaitUntil(DateTime date)
    {
        ADTimer = date;
        SavedData.DateToRefreshAds = NumberText.Of(date);
        SaveData();
    }

    /// <summary>
    /// Returns the date at which new ads become available. It is based on the device's date. If the game's clock is ahead and has already
    /// passed the result, it is based on the game's date.
    /// </summary>
    private DateTime NextRefresh()
    {
        var now = NTimeManager.CurrentTime;
        var next = AdsData.NextRefresh(now, Time.Device.GetLocalNow().Date);
        return next > now ? next : AdsData.NextRefresh(now, now);
    }
}
