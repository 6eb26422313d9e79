using System.Globalization;

namespace Fernhallow;

/// <summary>Saved state of the ads that resting neighbours can offer.</summary>
public sealed class RestRequestAdSaveData
{
    public int availableAds;
    public string dateToRefreshAd = "";
    public string dateToRefreshAllAds = "";

    /// <summary>Ids of the neighbours that offered an ad during their last rest.</summary>
    public List<string> offeredBy = [];
}

/// <summary>
/// Limited stock of ads that resting neighbours can offer. One ad is added after each cooldown. The number of neighbours in the village
/// determines the size of the stock and the length of the cooldown.
/// </summary>
public sealed class RestRequestAdManager : Component
{
    private const float updateInterval = 0.5f;
    private const float ShareOfRests = 0.85f;

    private readonly SavedRecord<RestRequestAdSaveData> _saved;
    private double lastUpdateTime;

    public RestRequestAdManager() => _saved = new("887316f5-5c71-4efa-89b7-93d84626a472", Full);

    public static RestRequestAdManager? Instance => Scenes.The<RestRequestAdManager>();

    public bool Initialized { get; private set; }

    public int MaxAvailableRestAds { get; private set; }

    /// <summary>Seconds until one ad is added to the stock.</summary>
    public int ColdownRestoreRestAd { get; private set; } = 120;

    public RestRequestAdSaveData RestRequestAdSaveData => _saved.Value;

    public bool HasAvailableRestRequestAd() => RestRequestAdSaveData.availableAds > 0;

    public void ReduceAvailableRestRequestAd()
    {
        if (!HasAvailableRestRequestAd()) return;
        RestRequestAdSaveData.availableAds--;
        SaveAdData();
    }

    /// <summary>
    /// Decides whether a neighbour that begins to rest offers an ad, and takes the ad from the stock. Most neighbours offer one as long as
    /// the stock isn't empty. While the player is away, no neighbour does.
    /// </summary>
    internal bool DrawFor(string visitor)
    {
        if (CharacterRequest.IsPlayerAway)
        {
            NoteOffer(visitor, false);
            return false;
        }
        var drawn = Dice.Unit();
        var hasAd = drawn < ShareOfRests && HasAvailableRestRequestAd();
        if (hasAd) ReduceAvailableRestRequestAd();
        NoteOffer(visitor, hasAd);
        Log.Info("CheckForRestAdAvailable. " + (hasAd ? "Show ad because there are available ads."
            : "Dont show ad because " + (drawn < ShareOfRests ? "there are no available ads."
            : $"randomN: {NumberText.Of(drawn)} is higher than percent: {NumberText.Of(ShareOfRests)}")));
        return hasAd;
    }

    /// <summary>
    /// Whether the neighbour offered an ad during its last rest. The answer is saved, so that a restart of the game doesn't change it.
    /// </summary>
    public bool IsOfferedBy(string visitor) => RestRequestAdSaveData.offeredBy.Contains(visitor);

    public void RestoreAllAds()
    {
        var full = Full();
        full.offeredBy = RestRequestAdSaveData.offeredBy;
        _saved.Value = full;
    }

    public void SaveAdData() => _saved.Save();

    public void LoadAdData() => _saved.Load();

    protected override void OnStarted()
    {
        if (CharactersManager.Instance is { } visitors) visitors.Loaded.Subscribe(this, Initialize);
        else Initialize();
    }

    protected override void OnFrame()
    {
        if (!Initialized || Time.Seconds - lastUpdateTime < updateInterval) return;
        lastUpdateTime = Time.Seconds;
        LimitToLength();
        if (RestRequestAdSaveData.availableAds < MaxAvailableRestAds && HasPassed(RestRequestAdSaveData.dateToRefreshAd)) RestoreOne();
    }

    protected override void OnPause(bool paused)
    {
        if (!Initialized) return;
        if (paused)
        {
            SaveAdData();
            return;
        }
        RefreshBalance();
        LoadAdData();
        RestoreByInactiveTime();
    }

    private void NoteOffer(string visitor, bool hasAd)
    {
        var by = RestRequestAdSaveData.offeredBy;
        if (by.Contains(visitor) == hasAd) return;
        if (hasAd) by.Add(visitor);
        else by.Remove(visitor);
        SaveAdData();
    }

    private static bool HasPassed(string date) =>
        !DateTime.TryParse(date, CultureInfo.InvariantCulture, out var at) || TimeUtils.TimeHasPassed(at);

    private void Initialize()
    {
        Listen(CharactersManager.Instance, v => v.OnCharacterUnlocked += OnCharacterUnlocked,
            v => v.OnCharacterUnlocked -= OnCharacterUnlocked);
        RefreshBalance();
        RestoreByInactiveTime();
        Initialized = true;
    }

    private void OnCharacterUnlocked(ForestCharacter character) => RefreshBalance();

    private void RefreshBalance()
    {
        var row = BalanceManager.Instance.GetCharactersBalance()
            .GetBalanceByCharactersCount(CharactersManager.Instance?.CurrentCharactersNumber() ?? 0);
        (MaxAvailableRestAds, ColdownRestoreRestAd) = (row.MaxAvailableRestAds, row.ColdownRestAdReset);
    }

    private void RestoreByInactiveTime()
    {
        LimitToLength();
        if (HasPassed(RestRequestAdSaveData.dateToRefreshAllAds)) RestoreAllAds();
        else if (HasPassed(RestRequestAdSaveData.dateToRefreshAd)) RestoreOne();
    }

    // Corrects dates that were set while the system clock was ahead.
    private void LimitToLength()
    {
        var (data, now) = (RestRequestAdSaveData, NTimeManager.CurrentTime);
        if (Shorten(data.dateToRefreshAd, ColdownRestoreRestAd) is { } one) data.dateToRefreshAd = one;
        if (Shorten(data.dateToRefreshAllAds, MaxAvailableRestAds * ColdownRestoreRestAd) is { } all) data.dateToRefreshAllAds = all;

        string? Shorten(string date, int seconds) =>
            DateTime.TryParse(date, CultureInfo.InvariantCulture, out var at)
                && at > now.AddSeconds(seconds) ? NumberText.Of(now.AddSeconds(seconds)) : null;
    }

    private void RestoreOne()
    {
        var (data, now) = (RestRequestAdSaveData, NTimeManager.CurrentTime);
        data.availableAds = Math.Min(data.availableAds + 1, MaxAvailableRestAds);
        data.dateToRefreshAd = NumberText.Of(now.AddSeconds(ColdownRestoreRestAd));
        data.dateToRefreshAllAds = NumberText.Of(now.AddSeconds(MaxAvailableRestAds * ColdownRestoreRestAd));
        SaveAdData();
    }

    private RestRequestAdSaveData Full()
    {
        var now = NumberText.Of(NTimeManager.CurrentTime);
        return new RestRequestAdSaveData { availableAds = MaxAvailableRestAds, dateToRefreshAd = now, dateToRefreshAllAds = now };
    }
}
