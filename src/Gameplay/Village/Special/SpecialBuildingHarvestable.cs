namespace Fernhallow;

/// <summary>Farm that gives coins. The first carrot farm waits for a tap before it is sown.</summary>
public sealed class SpecialBuildingHarvestable : ProducingBuilding
{
    private const int CoinsShown = 12;

    private Subscription? _growth;

    public event Action? PlacedByFirstTime;

    public BuildingTimerInitState buildingTimerInitState { get; set; }

    /// <summary>Text that replaces the countdown after a harvest, and says that the farm is being sown again.</summary>
    public SceneObject? buildingIcon { get; set; }

    /// <summary>Seconds between the sowing and the start of the countdown.</summary>
    public float delayTime { get; set; } = 2;

    /// <summary>Seconds between a harvest and the next sowing.</summary>
    public float delaySeedsTime { get; set; } = 1.5f;
    public HarvestBuilding_VisualImplemntation? VisualImplementation { get; set; }

    /// <summary>State of the carrot farm: 0 if the player never had one, 1 if it waits for its first tap, 2 if it was sown.</summary>
    public static int StateTutorialBuilding
    {
        get => SaveManager.GetPersistentVariable("Buildings", "StateTutorialCarrotBuilding", 0);
        set => SaveManager.SetPersistentVariable("Buildings", "StateTutorialCarrotBuilding", value);
    }

    private protected override HarvBuildingState StateOnLoad
    {
        get
        {
            // If the carrot farm has neither a state nor a timer, the game ended while the new farm was still growing part by part. The
            // farm then waits for its first tap.
            if (Id == BuildingIds.CarrotFarm && StateTutorialBuilding == 0 && !SpecialsTimersManager.Instance.ExistsTimer(Id))
                StateTutorialBuilding = 1;
            return IsUnplanted ? HarvBuildingState.Tutorial : base.StateOnLoad;
        }
    }

    private bool IsUnplanted => Id == BuildingIds.CarrotFarm && StateTutorialBuilding == 1;

    public override void Claim()
    {
        if (CurrentState == HarvBuildingState.Tutorial)
        {
            SaveEndDate();
            SetState(HarvBuildingState.FirstClick);
            Run(Plant());
            FinishClaim();
        }
        else if (CurrentState == HarvBuildingState.ReadyToClaim)
        {
            TotalClaimedTimes++;
            // The end date is saved before the coins are paid. Otherwise the player could get the same harvest twice if the game ends
            // before the farm is sown again.
            SaveEndDate();
            Rewards.Give(Reward.Coins(SpecialBuildingData?.Reward ?? 0) with { Pieces = CoinsShown }, from: BuildingObject.Owner);
            SetState(HarvBuildingState.Claimed);
            Run(Resow());
            FinishClaim();
        }
        SendAnalytic("FarmRewardClaim", Id);
    }

    public override void SendAnalytic(string eventName, string buildingId) => SesionTracking.SendAndLog(eventName,
        "SessionTracking not initialized", "Send Tutorial Analytic, ".SetColor("#5EC753") + eventName, ("building_id", buildingId));

    // Ignores the timer of a farm that was never sown. Such a farm has no end date, so its timer would report a harvest at once.
    public override void ReadyToClaimReward(TimerSpecialBuilding timerBuilding)
    {
        if (!IsUnplanted) base.ReadyToClaimReward(timerBuilding);
    }

    protected override void OnStarted()
    {
        OnChangeState += state => Icons.Show(buildingIcon, state is HarvBuildingState.Claimed or HarvBuildingState.Delay);
        base.OnStarted();
        if (CurrentState == HarvBuildingState.Tutorial) StartRequest();
    }

    private protected override void OnPlacedFirstTime()
    {
        if (buildingTimerInitState == BuildingTimerInitState.Waiting || !SpawnBuildingParticlesManager.Instance.Alive()) SetTimer();
        else _growth = Listen(
            SpawnBuildingParticlesManager.Instance, m => m.OnFinishedAnimation += OnGrown, m => m.OnFinishedAnimation -= OnGrown);
    }

    private void OnGrown(string id)
    {
        if (id != Id) return;
        _growth?.Dispose();
        if (Id == BuildingIds.CarrotFarm)
        {
            StateTutorialBuilding = 1;
            SetState(HarvBuildingState.Tutorial);
            StartRequest();
            PlacedByFirstTime.Raise();
            return;
        }
        SetState(HarvBuildingState.ReadyToClaim); // sets the state in which a tap on the bubble gives the coins
        StartRequest();
    }

    private void FinishClaim()
    {
        if (IsUnplanted) StateTutorialBuilding = 2;
        VisualImplementation?.OnClaim();
        CompleteRequest();
    }

    private void SaveEndDate() => specialTimer!.EndTime = NTimeManager.CurrentTime.AddMinutes(GetNextTimer());

    /// <summary>
    /// Starts the countdown after the sowing. If the computer slept during the sowing, the time of the sleep counts as a part of the
    /// countdown.
    /// </summary>
    private void StartCountdown(float sowingSeconds)
    {
        var end = specialTimer!.EndTime.AddSeconds(sowingSeconds);
        SetTimer();
        if (end < specialTimer.EndTime) specialTimer.EndTime = end;
    }

    private IEnumerator<Wait> Plant()
    {
        yield return Wait.Seconds(delayTime);
        StartCountdown(delayTime);
    }

    private IEnumerator<Wait> Resow()
    {
        yield return Wait.Seconds(delaySeedsTime);
        SetState(HarvBuildingState.Delay);
        yield return Wait.Seconds(delayTime);
        StartCountdown(delaySeedsTime + delayTime);
    }
}
