namespace Fernhallow;

/// <summary>Work and rest of the neighbour: their timers and rewards.</summary>
public sealed partial class CharacterRequest
{
    private const float Tick = 0.5f;
    private const float SecondsInTutorial = 7;

    private float _TimerToGiveCoins;

    /// <summary>Seconds until the current work or rest ends.</summary>
    public float timeLeft { get; private set; }

    /// <summary>Progress of the current rest, from 0 to 1.</summary>
    public float normalizedTime { get; private set; }

    /// <summary>
    /// Whether the player is away, so that work and rests of neighbours bring nothing. During the main tutorial this is always false,
    /// because its next step waits for the first neighbour.
    /// </summary>
    internal static bool IsPlayerAway => PlayerPresence.IsAway && !IsMainTutorial;

    private static bool IsMainTutorial => GameStates.Is(GameState.MainTutorial);

    private static CharactersManager Roster => CharactersManager.Instance!;

    internal static CharactersBalanceDefinition Balance =>
        BalanceManager.Instance.GetCharactersBalance().GetBalanceByCharactersCount(Roster.CurrentCharactersNumber());

    /// <summary>
    /// Waits a few seconds, then looks for a workshop, or for a rest station if the neighbour is tired. While the player is away, no
    /// neighbour gets tired.
    /// </summary>
    public IEnumerator<Wait> RequestCooldown(bool tutorialCooldown)
    {
        yield return Wait.Seconds(tutorialCooldown ? 0 : Dice.Float(_CooldownRate.Least, _CooldownRate.Most));
        if (tutorialCooldown)
        {
            GetNewRequest();
            ForestCharacter.RemainingRequestsToDo = ForestCharacter.CalculateRemainingRequestBase();
        }
        else if (ForestCharacter.RemainingRequestsToDo <= 0 && !IsPlayerAway)
        {
            State = CharacterState.NeedsRest;
            Begin(new RequestNeedRest());
            RaiseUpdate();
        }
        else GetTaskRequest();
    }

    public void SetTaskEndDate()
    {
        var (extra, alone) = (Roster.extraWorkingTime, Roster.TimeWorking);
        SetEnd(IsMainTutorial ? SecondsInTutorial
            : CurrentBuildingForRequest is { } building
                ? Dice.Float(extra.X, extra.Y) + building.BuildingData.RequestDuration * Balance.TaskAnimLoops
            : Dice.Float(alone.X, alone.Y));
    }

    public void SetRestEndDate()
    {
        var (extra, alone) = (Roster.extraRestingTime, Roster.TimeWorking);
        SetEnd(IsMainTutorial ? SecondsInTutorial
            : CurrentBuildingForRequest is { } building
                ? Dice.Float(extra.X, extra.Y) + building.BuildingData.RequestDuration * Balance.RestMultiplier
            : Dice.Float(alone.X, alone.Y));
    }

    public void StartTaskRequestTimer()
    {
        _TimerToGiveCoins = PauseBetweenGoods();
        TaskEndDateTime = ReadEnd();
        if (TimeUtils.TimeHasPassed(TaskEndDateTime))
        {
            OnTaskTimerComplete();
            return;
        }
        TimersManager.SetLoopableTimer(this, Tick, UpdateTaskTimer);
        UpdateTaskTimer();
    }

    public void UpdateTaskTimer()
    {
        LimitEnd();
        if (!IsMainTutorial && (_TimerToGiveCoins -= Tick) <= 0)
        {
            DropGoods();
            _TimerToGiveCoins = PauseBetweenGoods();
        }
        if (!TimeUtils.TimeHasPassed(TaskEndDateTime)) return;
        TimersManager.ClearTimer(UpdateTaskTimer);
        OnTaskTimerComplete();
    }

    public void OnTaskTimerComplete()
    {
        if (State != CharacterState.DoingRequest) return;
        var (building, place) = (CurrentBuildingForRequest, Owner.Transform.WorldPosition);
        Begin(new RequestClaimCoins());
        OnCharacterInit.Raise(ForestCharacter);
        RaiseUpdate();
        if (IsMainTutorial && building?.BuildingData.BuildingResourceData is { } good) RaiseResourceSpawned(good, place);
    }

    /// <summary>
    /// Begins the rest at the current building. If all spots are taken, the neighbour uses another rest station or, as a last resort,
    /// shares a spot.
    /// </summary>
    public void StartRestRequest(bool isResumed = false)
    {
        State = CharacterState.Resting;
        var building = CurrentBuildingForRequest!;
        var spot = building.InteractingSpots.Count > 0 ? building.StartRequest(this) : null;
        if (spot == null && Requests?.GetAvailableRestStationForRequest() is { } other)
        {
            HoldBuilding(building = other);
            spot = building.StartRequest(this);
        }
        MoveToSpot(building, spot ?? building.ForceFindInteractionSpot(), isShared: spot == null);
        RaiseUpdate();
        OnRestRequest.Raise();
        StartRestingTimer();
        if (State == CharacterState.Resting && !IsMainTutorial) GiveRestAdIfAvailable(isResumed);
    }

    public void StartRestingTimer()
    {
        TaskEndDateTime = ReadEnd();
        LimitEnd();
        if (TimeUtils.TimeHasPassed(TaskEndDateTime))
        {
            OnRestingTimerComplete();
            return;
        }
        TimersManager.SetLoopableTimer(this, Tick, UpdateRestingTimer);
        UpdateRestingTimer();
    }

    /// <summary>
    /// Updates the progress of the rest, and ends the rest when its time is over. While the player is away, the time doesn't run, so that
    /// an absence brings the same whether the game is open or closed.
    /// </summary>
    public void UpdateRestingTimer()
    {
        if (IsPlayerAway)
        {
            TaskEndDateTime = NTimeManager.CurrentTime.AddSeconds(timeLeft);
            return;
        }
        LimitEnd();
        normalizedTime = 1 - timeLeft / Math.Max(ForestCharacter.TaskTime, 0.001f);
        if (timeLeft <= 0)
        {
            TimersManager.ClearTimer(UpdateRestingTimer);
            OnRestingTimerComplete();
        }
        OnRestTimeUpdate.Raise(normalizedTime);
    }

    /// <summary>Ends the rest. The neighbour leaves some coins or a gem, see <see cref="RestThanks"/>.</summary>
    public void OnRestingTimerComplete()
    {
        if (State != CharacterState.Resting || CurrentBuildingForRequest is not { } building) return;
        HasRestAdAvailable = false;
        EnableCollider(false);
        ResetRequestsToDo();
        RestThanks.GiveReward(this); // called before the neighbour leaves, so that the reward appears at the rest station
        ExitBuilding(ExitOf(building));
    }

    public void CompleteRestingTimer()
    {
        TimersManager.ClearTimer(UpdateRestingTimer);
        OnRestingTimerComplete();
    }

    /// <summary>Ends the tiredness of a neighbour at once, without a rest.</summary>
    public void RestImmediately()
    {
        Log.Info("REST INMMEDIATELY, CURRENT STATE: " + State);
        ResetRequestsToDo();
        State = CharacterState.OnCooldown;
        RaiseUpdate();
        ReleaseBuilding();
        Begin(new RequestOnCooldown());
    }

    public void FinishRestByAd() => CompleteRestingTimer();

    public void ResetRequestsToDo() => ForestCharacter.RemainingRequestsToDo = ForestCharacter.CalculateRemainingRequestBase();

    /// <summary>Ends the work. The building becomes available again.</summary>
    public void OnClaimCoins()
    {
        if (CurrentBuildingForRequest is not { } building) return;
        Requests?.AddAvailableBuildingForRequest(building);
        ExitBuilding(ExitOf(building));
    }

    public void GiveCoinsRewards(int coins) => GiveCurrencyReward(coins, CurrencyType.Coins);

    public void GiveCurrencyReward(int amount, CurrencyType currencyType)
    {
        if (currencyType == CurrencyType.Coins) Rewards.Give(Reward.Coins(amount) with { HidesUnderWindows = true }, from: Owner);
        else if (currencyType == CurrencyType.Gems) Rewards.Give(Reward.Gems(amount) with { HidesUnderWindows = true }, from: Owner);
    }

    /// <summary>Decides whether the resting neighbour offers an ad that ends its rest at once.</summary>
    /// <param name="isResumed">Whether the rest began before the game was restarted. The previous decision is then kept.</param>
    public void GiveRestAdIfAvailable(bool isResumed = false)
    {
        var adManager = RestRequestAdManager.Instance;
        HasRestAdAvailable = (isResumed ? adManager?.IsOfferedBy(CharacterID) : adManager?.DrawFor(CharacterID)) == true;
        EnableCollider(HasRestAdAvailable);
        RaiseUpdate();
    }

    private static Vector3Int ExitOf(ActivityBuilding building) =>
        StandingPlaces.FindNear(building.BuildingObject) ?? building.GetClosestCoordForCharacter();

    private void SetEnd(float seconds)
    {
        ForestCharacter.TaskTime = seconds;
        ForestCharacter.FinishTaskDate = NumberText.Of(NTimeManager.CurrentTime.AddSeconds(seconds));
    }

    /// <summary>
    /// Updates <see cref="timeLeft"/>. If the system clock was set back, the end is corrected so that the work or rest doesn't take longer.
    /// </summary>
    private void LimitEnd()
    {
        timeLeft = (float)(TaskEndDateTime - NTimeManager.CurrentTime).TotalSeconds;
        if (timeLeft <= ForestCharacter.TaskTime + 1) return;
        SetEnd(ForestCharacter.TaskTime);
        (TaskEndDateTime, timeLeft) = (ReadEnd(), ForestCharacter.TaskTime);
    }

    private float PauseBetweenGoods() => MathF.Truncate(ForestCharacter.TaskTime / Roster.ResourcesToGiveWhileWorking);

    private void DropGoods()
    {
        if (CurrentBuildingForRequest?.BuildingData.BuildingResourceData is { } good) RaiseResourceSpawned(good,
            Owner.Transform.WorldPosition);
    }

    private void StopTimers()
    {
        TimersManager.ClearTimer(UpdateTaskTimer);
        TimersManager.ClearTimer(UpdateRestingTimer);
    }
}
