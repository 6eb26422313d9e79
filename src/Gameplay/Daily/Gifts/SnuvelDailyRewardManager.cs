namespace Fernhallow;

/// <summary>
/// Gives the player a gift each day. After the last day of the week the first one follows. A gift that was not taken stays available on the
/// next day.
/// </summary>
public sealed class SnuvelDailyRewardManager : DailyRewardsManager
{
    /// <summary>Seconds without a touch before the window with the gift opens by itself.</summary>
    private const float IdleSeconds = 3;

    private const int MaxPieces = 25;
    private const float SecondsToAim = 1;

    private readonly SavedRecord<DailyRewardSaveData> _record = new("7eb5cf26-8dd0-4611-bb90-41c92743db93", static () => new());

    public static event Action? OnInitialized;

    /// <summary>Raised when a gift has been taken, or when a new day has begun.</summary>
    public static event Action? OnDailyRewardUpdate;

    /// <summary>Raised with the seconds until the next gift.</summary>
    public event Action<int>? OnTimerUpdated;

    public static SnuvelDailyRewardManager Instance => Scenes.TheOrNew<SnuvelDailyRewardManager>();

    public float _TimeToCloseWhenClaimReward { get; init; } = 3;
    public bool Initialized { get; private set; }
    public string ParticleKeySpotToSpawnRewards { get; private set; } = "";

    public bool HasClaimedDailyReward => GetDailyRewardsSaveData().HasClaimedToday;
    public DateTime EndTime => GetDailyRewardsSaveData().NextDailyRewardRefreshTime;
    public double RemainingTime => NextMorning.SecondsUntil(EndTime);

    private string Tomorrow => NextMorning.At(DailyRewardsData.HourToRefreshRewards);

    public DailyRewardSaveData GetDailyRewardsSaveData() => _record.Value;

    /// <summary>Reads the saved gifts again.</summary>
    public void LoadData() => _record.Load();

    public override void ClaimDailyReward(string spotToSpawnRewards) => Claim(spotToSpawnRewards, 1);

    /// <summary>Gives today's gift twice after an ad.</summary>
    public override void ClaimDoubleReward(string spotToSpawnRewards)
    {
        if (HasClaimedDailyReward) return;
        Zelt.Ads?.ShowVideoAd((_, isCompleted) =>
        {
            if (isCompleted) Claim(spotToSpawnRewards, 2);
        }, PlacementKeys.DuplicateDailyRewardAD);
    }

    public override void Initialize()
    {
        if (CharactersManager.Instance is { } village) village.Loaded.Subscribe(this, Begin);
    }

    /// <summary>Sets the date of the next gift to the next morning.</summary>
    public override void SetTimerNextDailyReward()
    {
        _record.Change(r => r.NextDailyRewardRefreshDate = Tomorrow);
        LoopTimer();
    }

    public override void GiveCurrencyRewards(TaskRewardType rewardType, int amount, string particleSpotID) =>
        new TaskReward(rewardType, amount).Pay(particleSpotID, MaxPieces);

    /// <summary>Marks today's gift as taken and makes the next one available. Only for tests by developers.</summary>
    public void ClaimRewardTest()
    {
        if (!MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID))
            MenuController.Instance.ShowWindow(WindowIDs.DAILY_REWARD_WINDOW_ID, hideOtherWindows: true);
        _record.Change(static r => r.HasClaimedToday = true);
        SetTimerNextDailyReward();
        TimerComplete();
    }

    private void Begin()
    {
        SetTodaysGift();
        Initialized = true;
        OnInitialized.Raise();
        var tutorials = FernhallowTutorialController.Instance;
        if (GameStates.Is(GameState.MainTutorial)) tutorials.Finished.Subscribe(this, Open);
        else if (!HasClaimedDailyReward) Open();
    }

    private void Open() => Run(OpenWhenFree());

    /// <summary>
    /// Opens the window with the daily gift when the player hasn't touched anything for a while and no hint is visible. Returning players
    /// often want to do something else first.
    /// </summary>
    private static IEnumerator<Wait> OpenWhenFree()
    {
        GameContent.Preload("daily"); // loads the drawings of the window early, because that takes some time
        var since = Time.RealSeconds;
        while (Time.RealSeconds - Math.Max(since, Touches.LastTime) < IdleSeconds)
        {
            yield return Wait.Frame;
            if (Fingers.Count > 0 || !PassingHint.CanBeRead) since = Time.RealSeconds;
        }
        if (!Instance.HasClaimedDailyReward) MenuController.Instance.ShowWindow(WindowIDs.DAILY_REWARD_WINDOW_ID, hideOtherWindows: true);
    }

    private void SetTodaysGift()
    {
        var data = GetDailyRewardsSaveData();
        var isFirst = data.NextDailyRewardRefreshDate.Length == 0;
        if (isFirst) data.NextDailyRewardRefreshDate = NumberText.Of(Time.Device.GetLocalNow().DateTime);
        if (isFirst || data.RewardsForTheWeek.Count != Rewards.Count) // the settings may have another number of days than the saved week
        {
            if (isFirst || data.CurrentDay >= Rewards.Count) (data.CurrentDay, data.HasClaimedToday) = (0, false);
            SetNewRewards();
        }
        if (TimeUtils.TimeHasPassed(EndTime)) TimerComplete();
        else LoopTimer();
    }

    private void SetNewRewards()
    {
        _record.Change(r =>
        {
            r.KEY = "DailyRewardsSaveData";
            r.RewardsForTheWeek = [.. Rewards.Select((_, day) => DailyRewardsData.CreateRewardStruct(day))];
        });
        RaiseReadyToClaim();
    }

    private void LoopTimer()
    {
        TimersManager.SetLoopableTimer(this, 0.5f, Tick);
        Tick();
    }

    private void Tick()
    {
        if (TimeUtils.TimeHasPassed(EndTime)) TimerComplete();
        else if (NextMorning.IsBefore(EndTime, DailyRewardsData.HourToRefreshRewards))
            _record.Change(r => r.NextDailyRewardRefreshDate = Tomorrow);
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void TimerComplete()
    {
        if (HasClaimedDailyReward)
        {
            TimersManager.ClearTimer(Tick);
            _record.Change(r => (r.CurrentDay, r.HasClaimedToday) = ((r.CurrentDay + 1) % Rewards.Count, false));
            SetNewRewards();
        }
        OnDailyRewardUpdate.Raise();
    }

    private void Claim(string spot, int multiplier)
    {
        var data = GetDailyRewardsSaveData();
        if (data.HasClaimedToday || data.RewardsForTheWeek.Count == 0) return; // the list of gifts is empty until the village has loaded
        ParticleKeySpotToSpawnRewards = spot;
        _record.Change(r => (r.HasClaimedToday, r.NextDailyRewardRefreshDate) = (true, Tomorrow));
        GiveReward(multiplier);
        LoopTimer();
        OnDailyRewardUpdate.Raise();
        Run(CloseLater());
        ZVAnalyticsAdapter.SendEvent("ClaimDailyReward", new Dictionary<string, object>
        {
            ["dailyreward_index"] = data.CurrentDay, ["dailyreward_duplicated"] = multiplier > 1 ? "yes" : "no",
        });
    }

    private void GiveReward(int multiplier)
    {
        var data = GetDailyRewardsSaveData();
        var gift = data.RewardsForTheWeek[data.CurrentDay];
        // A gift of clothes comes in a box that plays its own sound.
        if (gift.Type != TaskRewardType.Item) Zelt.AudioManager?.PlaySoundOneShotByName("Gift_SFX_UI");
        switch (gift.Type)
        {
            case TaskRewardType.Coins or TaskRewardType.Gems:
                GiveCurrencyRewards(gift.Type, gift.Amount * multiplier, ParticleKeySpotToSpawnRewards);
                break;
            case TaskRewardType.Item:
                var store = StoreClothesController.Instance;
                store.GiveNewPiece(store.ClotheBoxesDataDict[DailyRewardsData.ClotheBox], multiplier);
                break;
        }
        OnClaimedReward(Rewards[data.CurrentDay]);
    }

    private IEnumerator<Wait> CloseLater()
    {
        yield return Wait.Seconds(_TimeToCloseWhenClaimReward);
        yield return Wait.Until(static () => Touches.IsIdleFor(SecondsToAim)); // the player may be about to press the close button
        var menu = MenuController.Instance;
        if (menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID)) menu.HideWindow(WindowIDs.DAILY_REWARD_WINDOW_ID);
    }
}
