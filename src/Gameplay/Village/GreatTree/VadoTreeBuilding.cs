/*
 * Runs the tree's cycle of claiming and resting. Initialize connects the timer and the animator's
 * events, then derives the state from the saved IsActive and the countdown, as the state itself
 * isn't saved. A tap in Ready leads to ClaimVadoTree, which starts the next cooldown, records the
 * coins owed and enters Opening. The animation's events then let the coins fall and return the
 * tree to Waiting or Ready. Each change of state goes through SetVadoToState, which also updates
 * the timer display and the animation.
 */
namespace Fernhallow;

/// <summary>The great tree in the middle of the village. It regularly gives coins, and more of them with every neighbour.</summary>
public sealed partial class VadoTreeBuilding : Component, ITapped
{
    /// <summary>Raised when the player has claimed the coins. The daily task counts these claims.</summary>
    public static event Action? OnVadoClaimed;

    public event Action<VadoTreeBuilding>? OnVadoTreeClaimed;
    public event Action<VadoTreeBuilding>? OnVadoFinishRewardAnimation;

    public required BuildingIcons Icons { get; init; }
    public SceneObject? timerContainer { get; init; }
    public SpecialBuildingRequest? specialBuildingRequest { get; init; }
    public GeneralTimers generalTimers { get => field ??= BalanceManager.Instance.GetGeneralTimers(); init; } = null!;
    public TimerBuilding? timer { get; init; }
    public Animator? myAnimator { get; init; }

    /// <summary>Point from which the coins fly.</summary>
    public Transform? spawnPoint { get; init; }
    public string waitingAnimName { get; init; } = "Waiting";
    public string startReadyAnimName { get; init; } = "StartActivation";
    public string openingAnimName { get; init; } = "Opening";
    public AnimatorEventsWrapper? animatorEventsWrapper { get; init; }

    public VadoTreeStates State { get; private set; }

    private SceneObject Crown => (spawnPoint ?? Owner.Transform).Owner;

    public void OnTapped(Pointer pointer) => OnSelected();

    public void OnSelected()
    {
        Log.Info("VadoTree.OnSelected, state: " + State);
        if (GameStates.Allows(PlayerAction.TapWorld)) ClaimVadoTreeReward();
    }

    /// <summary>
    /// Skips the TapWorld check of OnSelected. A claim leaves Ready at once, so a second call
    /// during the animation does nothing.
    /// </summary>
    public void ClaimVadoTreeReward()
    {
        if (State == VadoTreeStates.Ready) ClaimVadoTree();
    }

    /// <summary>Wakes the tree for the first time.</summary>
    public void ActivateVadoTree()
    {
        // Saved, so that Initialize takes the state from the countdown at later starts instead of
        // choosing None.
        IsActive = true;
        SetState(StateByTimer());
    }

    public void SetState(VadoTreeStates newState)
    {
        if (newState != State) SetVadoToState(newState);
    }

    /// <summary>
    /// Applies the effects even if the state stays the same. Initialize needs this: State begins as
    /// None, so SetState(None) would return without hiding the timer.
    /// </summary>
    public void SetVadoToState(VadoTreeStates newState)
    {
        State = newState;
        HandleTreeState();
    }

    /// <summary>Lets the coins fall.</summary>
    public void OnCompleteOpeningAnimation() => TreeCoins.Fall(Crown);

    protected override void OnStarted()
    {
        Initialize();
        // ResetSession acts only in Ready, so Initialize must have set the state before.
        FernhallowGameManager.Instance.Loaded.Subscribe(this, ResetSession);
        FernhallowGameManager.Instance.Loaded.Subscribe(this, TreeCoins.PayUnseen);
    }

    private void Initialize()
    {
        if (timer == null) return;
        if (animatorEventsWrapper != null)
        {
            animatorEventsWrapper.OnClaimReward += () => TreeCoins.FallIfOwed(Crown);
            animatorEventsWrapper.OnFinishedRewardAnimation += OnCompleteClosingAnimation;
        }
        // Passed as a function because the length changes with the saved counters after each
        // claim.
        timer.TotalSeconds = () => LastCooldownMinutes * 60;
        timer.OnCompleteTimer += OnCompleteTimer;
        SetVadoToState(IsActive ? StateByTimer() : VadoTreeStates.None);
    }

    /// <summary>Length of the cooldown after the last claim, in minutes.</summary>
    private int LastCooldownMinutes => TreeCooldown.MinutesAfter(TotalClaimedTimes, DailyClaimed, generalTimers);

    private VadoTreeStates StateByTimer() => timer!.RemainingTime > 0 ? VadoTreeStates.Waiting : VadoTreeStates.Ready;

    private void HandleTreeState()
    {
        Icons.Show(timerContainer, State == VadoTreeStates.Waiting);
        switch (State)
        {
            case VadoTreeStates.Clean:
                myAnimator?.Play("VadoTree_Idle");
                break;
            case VadoTreeStates.Waiting:
                myAnimator?.Play(waitingAnimName);
                // Resting permits one reset of the neighbours' gems, which ResetSession uses up.
                CanMakeSessionReset = true;
                break;
            case VadoTreeStates.Ready:
                myAnimator?.Play(startReadyAnimName);
                specialBuildingRequest?.StartRequest();
                break;
            case VadoTreeStates.Opening:
                myAnimator?.Play(openingAnimName);
                break;
        }
    }

    private void ClaimVadoTree()
    {
        // Must come first, as the cooldown is chosen by a count that includes this claim.
        TotalClaimedTimes++;
        SetNextTimer();
        TreeCoins.Owe();
        SetState(VadoTreeStates.Opening);
        OnVadoTreeClaimed.Raise(this);
        OnVadoClaimed.Raise();
        Zelt.AudioManager?.PlaySoundOneShotByName("BushB_SFX_Gameplay_One Shoot");
        specialBuildingRequest?.CompleteRequest();
        SesionTracking.SendAndLog("ClaimVadoCoins", "SesionTracking not initialized", "Send ClaimVadoCoins".SetColor("magenta"),
            ("game_session", SesionTracking.Instance.GameSession), ("times", TotalClaimedTimes));
    }

    private void SetNextTimer()
    {
        // EndTime still tells when the tree became ready, so it is read before SetTimer. With
        // three tutorial timers, claim 4 made seven hours after that sets DailyClaimed to 1 and
        // uses the first daily timer. A prompt claim 5 makes it 2 and uses the second.
        DailyClaimed = TreeCooldown.CountToday(TotalClaimedTimes, DailyClaimed, timer!.EndTime, generalTimers);
        timer.SetTimer(LastCooldownMinutes * 60, areMinutes: false);
    }

    private void OnCompleteClosingAnimation()
    {
        // Set before the event, so listeners already see the new state.
        SetState(StateByTimer());
        OnVadoFinishRewardAnimation.Raise(this);
    }

    private void OnCompleteTimer(TimerBuilding finished)
    {
        // The opening animation must not be interrupted. When it has ended, the state is set according to the countdown.
        if (State != VadoTreeStates.Opening) SetState(IsActive ? VadoTreeStates.Ready : VadoTreeStates.None);
    }
}
