/*
 * Runs a building through a cycle of countdown and claim. SetTimer starts a countdown and brings
 * the state Waiting; when it ends, ReadyToClaimReward brings ReadyToClaim and starts a request for
 * the subclass to answer. OnStarted ties the two together through the timer's event, so
 * specialTimer must be set before it runs. The stored number of claims decides how long each
 * countdown lasts.
 */
namespace Fernhallow.Village;

/// <summary>A special building that has something to claim whenever its countdown has ended.</summary>
public abstract class ProducingBuilding : SpecialBuildingRequest
{
    private Listening? _placing;

    public event Action<HarvBuildingState>? OnChangeState;

    public TimerSpecialBuilding? specialTimer { get; set; }

    /// <summary>What shows the countdown.</summary>
    public SceneObject? timerObject { get; set; }
    public required BuildingSigns Signs { get; init; }

    /// <summary>"Collection:name" of the number of claims.</summary>
    public string totalClaimedTimesSaveKey { get; init; } = "";
    public HarvBuildingState CurrentState { get; private set; }

    public int TotalClaimedTimes
    {
        get => SaveManager.GetPersistentVariable(totalClaimedTimesSaveKey, 0);
        set => SaveManager.SetPersistentVariable(totalClaimedTimesSaveKey, value);
    }

    private protected string Id => BuildingObject.MySaveData.DataId;

    /// <summary>Minutes until the next claim: short at first, then as long as the kind of building has it.</summary>
    public int GetNextTimer()
    {
        // The claims so far are the index into the list: with lengths 1 and 5, no claims give 1
        // minute and one claim gives 5. From two claims on, the building's own Timer counts, or 1
        // minute if it has no data.
        var first = BalanceManager.Instance.GetGeneralTimers().SpecialBuildingsTutorialTimers;
        var claimed = TotalClaimedTimes;
        return claimed < first.Length ? first[claimed] : SpecialBuildingData?.Timer ?? 1;
    }

    public void SetTimer()
    {
        specialTimer!.SetTimer(GetNextTimer(), areMinutes: true);
        SendAnalytic("FarmTimerStart", Id);
        SetState(HarvBuildingState.Waiting);
    }

    public virtual void ReadyToClaimReward(TimerSpecialBuilding timerBuilding)
    {
        // The state stays Waiting here, which lets LookAgain make up for the missed end once the
        // building is placed.
        if (BuildingObject.PlacingState == PlacingObjectState.Confirming) return;
        SetState(HarvBuildingState.ReadyToClaim);
        StartRequest();
    }

    private protected virtual HarvBuildingState StateOnLoad =>
        specialTimer!.RemainingTime > 0 ? HarvBuildingState.Waiting : HarvBuildingState.ReadyToClaim;

    protected override void OnStarted()
    {
        if (specialTimer == null)
        {
            Log.Error("TimerBuilding is null".SetColor("#F3E919"));
            return;
        }
        // Worked out at each call, so the length follows the number of claims; 5 minutes give 300
        // seconds.
        specialTimer.WholeLength = () => GetNextTimer() * 60;
        specialTimer.OnCompleteTimer += ReadyToClaimReward;
        BuildingObject.OnBuildingIsPlacing += LookAgain;
        if (BuildingObject.PlacingState == PlacingObjectState.Confirming)
        {
            _placing = Listen(
                () => BuildingObject.OnBuildingPlacedGlobal += OnPlaced, () => BuildingObject.OnBuildingPlacedGlobal -= OnPlaced);
        }
        SetState(BuildingObject.PlacingState == PlacingObjectState.Placed ? StateOnLoad : HarvBuildingState.none);
    }

    /// <summary>This building stands for the first time.</summary>
    private protected abstract void OnPlacedFirstTime();

    private protected void SetState(HarvBuildingState state)
    {
        if (state == CurrentState) return;
        // Set before the event is raised, so that handlers who read CurrentState find the new
        // state.
        CurrentState = state;
        OnChangeState.Raise(state);
        if (state is HarvBuildingState.Waiting or HarvBuildingState.ReadyToClaim or HarvBuildingState.Claimed or HarvBuildingState.Delay)
        {
            Signs.Show(timerObject, state == HarvBuildingState.Waiting);
        }
    }

    // A countdown that ends while the player moves the building is not heard.
    private void LookAgain(BuildingObject building, PlacingObjectState state)
    {
        if (state == PlacingObjectState.Placed && CurrentState == HarvBuildingState.Waiting
            && TimeUtils.TimeHasPassed(specialTimer!.EndTime)) ReadyToClaimReward(specialTimer);
    }

    private void OnPlaced(BuildingObject building, PlacingType placingType)
    {
        // The event also tells of other buildings, hence the comparison of ids. Listening ends
        // with the first match, so that OnPlacedFirstTime runs once.
        if (placingType != PlacingType.ByPlacingFirstTime || building.MySaveData.DataId != Id) return;
        _placing?.Dispose();
        OnPlacedFirstTime();
    }
}
