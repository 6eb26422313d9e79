namespace Fernhallow;

/// <summary>Gives a gift a day, and begins the week anew after its last one. A gift that was not taken waits.</summary>
public sealed class SnuvelDailyRewardManager : DailyRewardsManager
{
    /// <summary>Seconds in which nobody touches anything.</summary>
    private const float IdleSeconds = 3;

    private const int MaxPieces = 25;
    private const float SecondsToAim = 1;

    private readonly SavedRecord<DailyRewardSaveData> _record = new("7eb5cf26-8dd0-4611-bb90-41c92743db93", static () => new());

    public static event Action? OnInitialized;

    /// <summary>Claimed, or another day.</summary>
    public static event Action? OnDailyRewardUpdate;

    /// <summary>Seconds until the next gift.</summary>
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

    /// <summary>Takes the gifts as they were saved last.</summary>
    public void LoadData() => _record.Load();

    public override void ClaimDailyReward(string spotToSpawnRewards) => Claim(spotToSpawnRewards, 1);

    /// <summary>The same twice, for a film.</summary>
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

    /// <summary>Tomorrow morning, however late it is today.</summary>
    public override void SetTimerNextDailyReward()
    {
        _record.Change(r => r.NextDailyRewardRefreshDate = Tomorrow);
        LoopTimer();
    }

    public override void GiveCurrencyRewards(TaskRewardType rewardType, int amount, string particleSpotID) =>
        new TaskReward(rewardType, amount).Pay(particleSpotID, MaxPieces);

    /// <summary>For developers: today's gift counts as taken, and the next one is due.</summary>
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
        var lessons = FernhallowTutorialController.Instance;
        if (GameStates.Is(GameState.MainTutorial)) lessons.Finished.Subscribe(this, Open);
        else if (!HasClaimedDailyReward) Open();
    }

    private void Open() => Run(OpenWhenFree());

    /// <summary>Whoever comes back knows what to do first, and does it. The gift waits for a moment in which nothing is touched
    /// and nothing is being said.</summary>
    private static IEnumerator<Wait> OpenWhenFree()
    {
        GameContent.Preload("daily"); // its drawings need a moment, too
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
        if (isFirst || data.RewardsForTheWeek.Count != Rewards.Count) // a week that has got longer or shorter since is drawn anew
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
        if (data.HasClaimedToday || data.RewardsForTheWeek.Count == 0) return; // none are drawn before the village is there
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
        if (gift.Type != TaskRewardType.Item) Zelt.AudioManager?.PlaySoundOneShotByName("Gift_SFX_UI"); // a suitcase has its own sounds
        switch (gift.Type)
        {
            case TaskRewardType.Coins or TaskRewardType.Gems:
                GiveCurrencyRewards(gift.Type, gift.Amount * multiplier, ParticleKeySpotToSpawnRewards);
                break;
            case TaskRewardType.Item:
                var store = StoreClothesController.Instance;
                store.GiveSomethingNew(store.ClotheBoxesDataDict[DailyRewardsData.ClotheBox], multiplier);
                break;
        }
        OnClaimedReward(Rewards[data.CurrentDay]);
    }

    private IEnumerator<Wait> CloseLater()
    {
        yield return Wait.Seconds(_TimeToCloseWhenClaimReward);
        yield return Wait.Until(static () => Touches.IsIdleFor(SecondsToAim)); // a hand on its way to the cross closes it by itself
        var menu = MenuController.Instance;
        if (menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID)) menu.HideWindow(WindowIDs.DAILY_REWARD_WINDOW_ID);
    }
}
