namespace Fernhallow;

/// <summary>Special building that produces coins or gems. The player can claim them each time the countdown is over.</summary>
public abstract class ProducingBuilding : CountdownBuilding
{
    public event Action<HarvBuildingState>? OnChangeState;

    public TimerSpecialBuilding? specialTimer { get; set; }

    /// <summary>Saved variable that counts how often the player has claimed the reward, as "Collection:name".</summary>
    public string totalClaimedTimesSaveKey { get; init; } = "";
    public HarvBuildingState CurrentState { get; private set; }

    public int TotalClaimedTimes
    {
        get => SaveManager.GetPersistentVariable(totalClaimedTimesSaveKey, 0);
        set => SaveManager.SetPersistentVariable(totalClaimedTimesSaveKey, value);
    }

    /// <summary>
    /// Returns the minutes until the player can claim the next reward. The first countdowns are short. Later ones have the usual length for
    /// this kind of building.
    /// </summary>
    public int GetNextTimer()
    {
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
        if (BuildingObject.PlacingState == PlacingObjectState.Confirming) return;
        SetState(HarvBuildingState.ReadyToClaim);
        StartRequest();
        Run(MoveIntoView());
    }

    private protected virtual HarvBuildingState StateOnLoad =>
        specialTimer!.RemainingTime > 0 ? HarvBuildingState.Waiting : HarvBuildingState.ReadyToClaim;

    protected override void OnStarted()
    {
        if (!SubscribeToTimer(specialTimer, () => GetNextTimer() * 60, () =>
            CurrentState == HarvBuildingState.Waiting, ReadyToClaimReward)) return;
        SetState(BuildingObject.PlacingState == PlacingObjectState.Placed ? StateOnLoad : HarvBuildingState.none);
    }

    /// <summary>Moves the building into view if controls of the screen cover it. The camera waits until the player is idle.</summary>
    private IEnumerator<Wait> MoveIntoView()
    {
        yield return Wait.Until(() => GameStates.IsPlayerIdle || CurrentState != HarvBuildingState.ReadyToClaim);
        var place = BuildingObject.Owner.Transform.WorldPosition;
        if (CurrentState == HarvBuildingState.ReadyToClaim && Camera.Main?.View.Contains(place) == true
            && InGameUIController.Instance.OrNull()?.Overlaps(
            new RectF(place - new Vector2(0.5f, 0), place + new Vector2(0.5f, 1))) == true)
            CameraController.instance.OrNull()?.BringIntoView(place, 1.8f, keepVisible: CharacterRequestIcon.WithinReach);
    }

    private protected void SetState(HarvBuildingState state)
    {
        if (state == CurrentState) return;
        CurrentState = state;
        OnChangeState.Raise(state);
        if (state is HarvBuildingState.Waiting or HarvBuildingState.ReadyToClaim or HarvBuildingState.Claimed or HarvBuildingState.Delay)
        {
            Icons.Show(timerObject, state == HarvBuildingState.Waiting);
        }
    }
}
