/*
 * Runs the cycle of the great tree: Waiting until its timer ends, Ready for a tap, Opening while
 * the animation plays, then Waiting or Ready again by the clock. A claim counts itself, starts the
 * next countdown and notes that coins are owed, all before the animation pays them out. If the
 * game pauses, quits or drops the tree in between, the coins go straight to the purse instead.
 * Counters and flags are saved values, but the state is not: at the start it is worked out from
 * IsActive and the timer.
 */
namespace Fernhallow.Village;

/// <summary>The great tree in the middle of the village. It gives coins again and again, more with every visitor.</summary>
public sealed partial class VadoTreeBuilding : Component, ITapped
{
    public const int DEFAULT_REMAINING_RESTING_GEMS = 5;
    public const string REMAINING_RESTING_GEMS_COLLECTION_NAME = "Requests";
    public const string REMAINING_RESTING_GEMS_KEY = "RemainingRestingGems";

    private const int CoinsShown = 12;
    private const int HoursOfLongRest = 6;

    /// <summary>
    /// Static events outlive the tree, so their listeners are dropped here, or those of an earlier
    /// run would still be called.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(() => (OnVadoClaimed, OnVadoSessionReset) = (null, null));

    /// <summary>
    /// True from the claim until the coins are paid. Both ways of paying clear it first, so one
    /// claim is not paid by the animation and again by a pause.
    /// </summary>
    private bool _owesCoins;

    /// <summary>Claimed; the daily task counts it.</summary>
    public static event Action? OnVadoClaimed;

    /// <summary>Resting visitors may give gems again.</summary>
    public static event Action? OnVadoSessionReset;

    public event Action<VadoTreeBuilding>? OnVadoTreeClaimed;
    public event Action<VadoTreeBuilding>? OnVadoFinishRewardAnimation;

    /// <summary>Gems that resting visitors may still give.</summary>
    public static int RemainingRestingGems
    {
        get => SaveManager.GetPersistentVariable(REMAINING_RESTING_GEMS_COLLECTION_NAME, REMAINING_RESTING_GEMS_KEY, DEFAULT_REMAINING_RESTING_GEMS);
        set => SaveManager.SetPersistentVariable(REMAINING_RESTING_GEMS_COLLECTION_NAME, REMAINING_RESTING_GEMS_KEY, value);
    }

    public required BuildingSigns Signs { get; init; }
    public SceneObject? timerContainer { get; init; }
    public SpecialBuildingRequest? specialBuildingRequest { get; init; }
    /// <summary>
    /// Fetched from the balance at the first read and then kept, unless a value was given at
    /// creation.
    /// </summary>
    public GeneralTimers generalTimers { get => field ??= BalanceManager.Instance.GetGeneralTimers(); init; } = null!;
    public TimerBuilding? timer { get; init; }
    public Animator? myAnimator { get; init; }

    /// <summary>Where the coins start.</summary>
    public Transform? spawnPoint { get; init; }
    public string waitingAnimName { get; init; } = "Waiting";
    public string startReadyAnimName { get; init; } = "StartActivation";
    public string openingAnimName { get; init; } = "Opening";
    public AnimatorEventsWrapper? animatorEventsWrapper { get; init; }

    // The saved values, each "Collection:name".
    public string isActiveSaveKey { get; init; } = "";
    public string totalClaimedTimesSaveKey { get; init; } = "";
    public string dailyClaimedSaveKey { get; init; } = "";
    public string canMakeSessionResetSaveKey { get; init; } = "";

    public VadoTreeStates State { get; private set; }

    public bool IsActive
    {
        get => SaveManager.GetPersistentVariable(isActiveSaveKey, false);
        set => SaveManager.SetPersistentVariable(isActiveSaveKey, value);
    }

    public int TotalClaimedTimes
    {
        get => SaveManager.GetPersistentVariable(totalClaimedTimesSaveKey, 0);
        set => SaveManager.SetPersistentVariable(totalClaimedTimesSaveKey, value);
    }

    /// <summary>Claims since the tree was last left alone for long.</summary>
    public int DailyClaimed
    {
        get => SaveManager.GetPersistentVariable(dailyClaimedSaveKey, 0);
        set => SaveManager.SetPersistentVariable(dailyClaimedSaveKey, value);
    }

    public bool CanMakeSessionReset
    {
        get => SaveManager.GetPersistentVariable(canMakeSessionResetSaveKey, false);
        set => SaveManager.SetPersistentVariable(canMakeSessionResetSaveKey, value);
    }

    public void OnTapped(Pointer pointer) => OnSelected();

    public void OnSelected()
    {
        Log.Info("VadoTree.OnSelected, state: " + State);
        if (Play.Allows(Act.TapWorld)) ClaimVadoTreeReward();
    }

    /// <summary>
    /// Does not ask Play.Allows as OnSelected does, so a direct caller must decide that for itself.
    /// The claim leaves Ready at once, and a second tap during the opening does nothing.
    /// </summary>
    public void ClaimVadoTreeReward()
    {
        if (State == VadoTreeStates.Ready) ClaimVadoTree();
    }

    /// <summary>Wakes it for the first time.</summary>
    public void ActivateVadoTree()
    {
        IsActive = true;
        // Needs a timer. With no countdown running the tree is Ready immediately, so the first
        // claim has no wait before it.
        SetState(StateByTimer());
    }

    public void SetState(VadoTreeStates newState)
    {
        if (newState != State) SetVadoToState(newState);
    }

    /// <summary>
    /// Runs the effects of a state even when it is the current one. The start needs this, as sign
    /// and animation must be set once whatever State began as; later changes go through SetState,
    /// which skips repeats.
    /// </summary>
    public void SetVadoToState(VadoTreeStates newState)
    {
        State = newState;
        HandleTreeState();
    }

    /// <summary>The coins fall.</summary>
    public void OnCompleteOpeningAnimation()
    {
        _owesCoins = false;
        Rewards.Give(Reward.Coins(DrawCoins()) with { Pieces = CoinsShown }, from: (spawnPoint ?? Owner.Transform).Owner);
    }

    protected override void OnStarted()
    {
        // Comes before ResetSession, which reads the State that is set here.
        Initialize();
        FernhallowGameManager.Instance.Loaded.WhenDone(this, ResetSession);
    }

    protected override void OnDestroyed() => PayWhatIsOwed();

    protected override void OnQuit() => PayWhatIsOwed();

    protected override void OnPause(bool paused)
    {
        if (paused) PayWhatIsOwed();
    }

    private void Initialize()
    {
        if (timer == null) return;
        if (animatorEventsWrapper != null)
        {
            animatorEventsWrapper.OnClaimReward += OnCompleteOpening;
            animatorEventsWrapper.OnFinishedRewardAnimation += OnCompleteClosingAnimation;
        }
        // The waits are in minutes and the timer counts in seconds. It is a function, so the
        // length follows the counters after each claim.
        timer.WholeLength = () => LastWait * 60;
        timer.OnCompleteTimer += OnCompleteTimer;
        SetVadoToState(IsActive ? StateByTimer() : VadoTreeStates.None);
    }

    /// <summary>Minutes that the tree rests after its last claim.</summary>
    private int LastWait
    {
        // TotalClaimedTimes already includes the latest claim, hence the minus one. With three
        // tutorial waits, claims 1 to 3 take tutorial[0] to tutorial[2]. Claim 4 takes daily[0] if
        // DailyClaimed is 1, and later claims move on until the last daily wait, which then
        // repeats. The daily list needs at least one entry, as Math.Clamp throws when its upper
        // bound is below zero.
        get
        {
            var (tutorial, daily) = (generalTimers.OakTutorialTimers, generalTimers.OakDailyTimers);
            var claimed = Math.Max(TotalClaimedTimes - 1, 0);
            return claimed < tutorial.Length ? tutorial[claimed] : daily[Math.Clamp(DailyClaimed - 1, 0, daily.Length - 1)];
        }
    }

    private VadoTreeStates StateByTimer() => timer!.RemainingTime > 0 ? VadoTreeStates.Waiting : VadoTreeStates.Ready;

    private void HandleTreeState()
    {
        // Set before the switch so that it holds for each state, also for None, which has no case
        // of its own: the sign shows only while waiting.
        Signs.Show(timerContainer, State == VadoTreeStates.Waiting);
        switch (State)
        {
            case VadoTreeStates.Clean:
                myAnimator?.Play("VadoTree_Idle");
                break;
            case VadoTreeStates.Waiting:
                myAnimator?.Play(waitingAnimName);
                // Remembers across restarts that the tree has rested, which ResetSession asks for.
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
        // Counted first, because SetNextTimer and LastWait both expect the new total.
        TotalClaimedTimes++;
        SetNextTimer();
        // Noted before Opening begins, since the event of the animation pays only when something
        // is owed.
        _owesCoins = true;
        SetState(VadoTreeStates.Opening);
        OnVadoTreeClaimed.Raise(this);
        OnVadoClaimed.Raise();
        Zelt.AudioManager?.PlaySoundOneShotByName("BushB_SFX_Gameplay_One Shoot");
        specialBuildingRequest?.CompleteRequest();
        Log.Info("Send ClaimVadoCoins".SetColor("magenta"));
        SesionTracking.Send("ClaimVadoCoins", "SesionTracking not initialized", ("game_session", SesionTracking.Instance.GameSession), ("times", TotalClaimedTimes));
    }

    private void SetNextTimer()
    {
        // Daily claims count only once the tutorial waits are used up. With three of them, claim 4
        // is the first to raise DailyClaimed.
        if (TotalClaimedTimes > generalTimers.OakTutorialTimers.Length)
        {
            // Measures how long the tree stood ready, from the end of the last countdown, so it
            // must run before SetTimer replaces that date. The cast drops part hours: 5.9 hours
            // count as 5 and keep the series, 6.0 start it again at the first daily wait.
            if ((int)(NTimeManager.CurrentTime - timer!.EndTime).TotalHours >= HoursOfLongRest) DailyClaimed = 0;
            DailyClaimed++;
        }
        timer!.SetTimer(LastWait * 60, areMinutes: false);
    }

    private void OnCompleteOpening()
    {
        if (_owesCoins) OnCompleteOpeningAnimation();
    }

    private void OnCompleteClosingAnimation()
    {
        // The countdown has run since the claim, so a wait shorter than the animation leads
        // straight back to Ready.
        SetState(StateByTimer());
        OnVadoFinishRewardAnimation.Raise(this);
    }

    // The claim has started the next countdown already; a game that ends before the coins have fallen must not lose them.
    private void PayWhatIsOwed()
    {
        if (!_owesCoins) return;
        _owesCoins = false;
        CurrencyManager.Data.AddCoins(DrawCoins());
    }

    /// <summary>
    /// The amount is drawn when it is paid and not at the claim, so the visitors present at that
    /// moment count. Without a characters manager the number of visitors is taken as 0.
    /// </summary>
    private static int DrawCoins()
    {
        var (min, max) = BalanceManager.Instance.GetCharactersBalance().GetVadoCoinsByCharactersCount(CharactersManager.Instance?.CurrentCharactersNumber() ?? 0);
        return Dice.Int((int)min, (int)max + 1);
    }

    private void OnCompleteTimer(TimerBuilding finished)
    {
        // During its opening the tree looks at the clock when the animation ends.
        if (State != VadoTreeStates.Opening) SetState(IsActive ? VadoTreeStates.Ready : VadoTreeStates.None);
    }

    private void ResetSession()
    {
        // Runs once after loading. A tree still waiting changes nothing, and its flag stays for a
        // later start. Clearing the flag below stops further restarts from refilling the gems
        // until the tree has waited again.
        if (State != VadoTreeStates.Ready || !CanMakeSessionReset) return;
        RemainingRestingGems = DEFAULT_REMAINING_RESTING_GEMS;
        OnVadoSessionReset.Raise();
        CanMakeSessionReset = false;
    }
}
