namespace Fernhallow;

/// <summary>A farm that gives coins. The first one, with carrots, waits for a tap that plants it.</summary>
public sealed class SpecialBuildingHarvestable : ProducingBuilding
{
    private const int CoinsShown = 12;

    private Subscription? _growth;

    public event Action? PlacedByFirstTime;

    public BuildingTimerInitState buildingTimerInitState { get; set; }

    /// <summary>Says in the countdown's place that the farm sows itself after a harvest; a bubble takes that place while there is something
    /// to claim.</summary>
    public SceneObject? buildingIcon { get; set; }

    /// <summary>Seconds before the countdown begins.</summary>
    public float delayTime { get; set; } = 2;

    /// <summary>Seconds after a claim until the farm is sown again.</summary>
    public float delaySeedsTime { get; set; } = 1.5f;
    public HarvestBuilding_VisualImplemntation? VisualImplementation { get; set; }

    /// <summary>0: there was no carrot farm yet, 1: it waits for its first tap, 2: it was planted.</summary>
    public static int StateTutorialBuilding
    {
        get => SaveManager.GetPersistentVariable("Buildings", "StateTutorialCarrotBuilding", 0);
        set => SaveManager.SetPersistentVariable("Buildings", "StateTutorialCarrotBuilding", value);
    }

    private protected override HarvBuildingState StateOnLoad
    {
        get
        {
            // The game ended while the new farm was still growing out of the ground.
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
            BeginToGrow();
            SetState(HarvBuildingState.FirstClick);
            Run(Plant());
            Reacted();
        }
        else if (CurrentState == HarvBuildingState.ReadyToClaim)
        {
            TotalClaimedTimes++;
            // The harvest is paid from here on; a game that ends before the farm is sown again must not offer it once more.
            BeginToGrow();
            Rewards.Give(Reward.Coins(SpecialBuildingData?.Reward ?? 0) with { Pieces = CoinsShown }, from: BuildingObject.Owner);
            SetState(HarvBuildingState.Claimed);
            Run(SowAgain());
            Reacted();
        }
        SendAnalytic("FarmRewardClaim", Id);
    }

    public override void SendAnalytic(string eventName, string buildingId) => SesionTracking.SendAndLog(eventName,
        "SessionTracking not initialized", "Send Tutorial Analytic, ".SetColor("#5EC753") + eventName, ("building_id", buildingId));

    // A farm that was never planted has no end date, which would look like a harvest.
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
        SetState(HarvBuildingState.ReadyToClaim); // the bubble must not promise what a tap doesn't give
        StartRequest();
    }

    private void Reacted()
    {
        if (IsUnplanted) StateTutorialBuilding = 2;
        VisualImplementation?.OnClaim();
        CompleteRequest();
    }

    private void BeginToGrow() => specialTimer!.EndTime = NTimeManager.CurrentTime.AddMinutes(GetNextTimer());

    /// <summary>What is in the ground has grown on while the player was away, also when that began in the middle of the sowing.</summary>
    private void GrowOn(float secondsOfSowing)
    {
        var end = specialTimer!.EndTime.AddSeconds(secondsOfSowing);
        SetTimer();
        if (end < specialTimer.EndTime) specialTimer.EndTime = end;
    }

    private IEnumerator<Wait> Plant()
    {
        yield return Wait.Seconds(delayTime);
        GrowOn(delayTime);
    }

    private IEnumerator<Wait> SowAgain()
    {
        yield return Wait.Seconds(delaySeedsTime);
        SetState(HarvBuildingState.Delay);
        yield return Wait.Seconds(delayTime);
        GrowOn(delaySeedsTime + delayTime);
    }
}
