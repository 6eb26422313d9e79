using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Neighbour in the village. It does one thing at a time (see <see cref="RunSteps"/>) and uses at most one building. Its current task is
/// stored in its saved record and in <see cref="request"/>.
/// </summary>
public sealed partial class CharacterRequest : Component, ITapped
{
    private Routine? _steps;
    private int _turn;
    private bool _wantsTaps;
    private Subscription? _treeSubscription;

    /// <summary>Raised when a neighbour has reached a building and begins to work or rest.</summary>
    public static event Action? OnRequestStart;

    /// <summary>Raised when a neighbour begins to rest.</summary>
    public static event Action? OnRestRequest;

    public static event Action? OnExitBuilding;

    /// <summary>Raised when a neighbour has produced goods, with their position in the village.</summary>
    public static event Action<BuildingResourceData, Vector2>? OnResourceSpawned;

    public static event Action<ForestCharacter>? OnCharacterClicked;

    /// <summary>Raised when the neighbour has left a building, shortly before it appears outside.</summary>
    public event Action? OnRequestEnd;
    public event Action<bool>? OnTutorialStep;

    /// <summary>Raised when the saved record of the neighbour has changed. <see cref="CharactersManager"/> then saves it.</summary>
    public event Action<ForestCharacter>? OnCharacterUpdate;
    public event Action<BuildingData>? OnBuildingChange;

    /// <summary>Raised during a rest with its progress, from 0 to 1.</summary>
    public event Action<float>? OnRestTimeUpdate;
    public event Action<ForestCharacter>? OnCharacterInit;

    /// <summary>Raised when the player pets the neighbour, with the number of taps so far and the number that is needed.</summary>
    public event Action<float, float>? OnCharacterPet;

    /// <summary>Shortest and longest pause between two tasks, in seconds.</summary>
    public (float Least, float Most) _CooldownRate { get; init; } = (3, 5);
    public float _FirstTimeAppearDelay { get; init; } = 0.3f;
    public TapArea? _CharacterCollider { get; init; }
    public CharacterAnimatorController? AnimatorController { get; init; }

    /// <summary>What the neighbour is doing now: work, a rest, a wish or a pause.</summary>
    public ISnuvelRequest? request { get; private set; }

    /// <summary>Saved record of the neighbour. <see cref="CharactersManager"/> holds the same object.</summary>
    public ForestCharacter ForestCharacter { get; private set; } = new();

    public string CharacterID => ForestCharacter.ID;

    /// <summary>Date at which the current work or rest ends, as text.</summary>
    public string FinishTaskDate => ForestCharacter.FinishTaskDate;

    public DateTime TaskEndDateTime { get; private set; } = VedadoTime.Now;

    /// <summary>Whether the neighbour is resting and offers an ad.</summary>
    public bool HasRestAdAvailable { get; set; }

    /// <summary>Whether the neighbour's next animation is its first appearance in the village.</summary>
    public bool IsAppearingFirstTime { get; set; }

    public CharacterState State
    {
        get => (CharacterState)ForestCharacter.CurrentCharacterState;
        internal set => ForestCharacter.CurrentCharacterState = (int)value;
    }

    private static RequestsManager? Requests => RequestsManager.Instance;

    /// <summary>Assigns the saved record and continues what the neighbour was doing when the game ended.</summary>
    public void InitCharacter(ForestCharacter forestCharacter)
    {
        _treeSubscription?.Dispose();
        _treeSubscription = Listen(() => VadoTreeBuilding.OnVadoSessionReset += OnVadoSessionReset,
            () => VadoTreeBuilding.OnVadoSessionReset -= OnVadoSessionReset, whileEnabled: true);
        ForestCharacter = forestCharacter;
        AnimatorController?.SetFadeColor(0);
        if (NextRequest.Restore(this) is not { } restored) return;
        Begin(restored);
        if (AnimatorController is { IsAppearing: false } looks) looks.HandleCharacterAnimation(this);
        OnCharacterInit.Raise(ForestCharacter);
    }

    /// <summary>Starts what the neighbour does next: a wish if one is due, or else work after a pause.</summary>
    public void GetNewRequest()
    {
        Begin(NextRequest.Choose(this));
        RaiseUpdate();
    }

    public void GetTaskRequest()
    {
        EnableCollider(false);
        State = CharacterState.AskingRequest;
        Begin(new RequestAsking());
    }

    /// <summary>
    /// Gives up the current wish and looks for work. The cooldown of the wish starts, after which any neighbour can have the same wish.
    /// </summary>
    public void ResetExtraRequest()
    {
        if (request is RequestPet) ExtraTasksController.Instance?.StartExtraTask(ExtraTaskType.Pet);
        if (request is RequestPhoto) ExtraTasksController.Instance?.StartExtraTask(ExtraTaskType.Photo);
        GetTaskRequest();
    }

    public void StartRequestAfterIntroduction() => GetTaskRequest();

    public void StartRequestInTutorial(BuildingData? building)
    {
        Log.Info("START REQUEST IN TUTORIAL");
        Begin(new RequestAsking());
    }

    public void GoToRequest()
    {
        EnableCollider(false);
        Begin(new RequestGoingTo());
    }

    /// <summary>Begins the work or rest at the building that the neighbour has reached.</summary>
    public void StartRequest()
    {
        EnableCollider(false);
        var type = CurrentBuildingForRequest?.BuildingData.BuildingType ?? BuildingType.None;
        if (type == BuildingType.RestStation) Begin(new RequestResting());
        else if (type == BuildingType.TaskBuilding) Begin(new RequestDoing());
        RaiseUpdate();
        OnRequestStart.Raise();
        SendAnalytics("StartRequest", "request_type", type.ToString());
    }

    /// <summary>Lets the neighbour ask for a building that unlocks a feature, such as the clothes store.</summary>
    public void SetEssentialTaskRequest(EssentialTaskData task) => request = NextRequest.Essential(this, task) ?? request;

    /// <summary>Gives the neighbour a small wish: a photo, or to be petted.</summary>
    public void SetExtraTaskRequest() => request = NextRequest.SmallWish(this);

    public void OnTapped(Pointer pointer) => OnRequestClick();

    /// <summary>Whether the neighbour is tired and all spots of the rest stations are taken.</summary>
    internal bool LacksSeat => State == CharacterState.NeedsRest && RequestsManager.Instance is { IsEverySeatTaken: true };

    /// <summary>
    /// Whether a tutorial ignores taps on neighbours. Only the main tutorial needs such taps; tutorials of single features don't.
    /// </summary>
    internal static bool IsBlockedByTutorial => GameStates.Is(GameState.FeatureTutorial) && !GameStates.Is(GameState.MainTutorial);

    /// <summary>Handles a tap on the neighbour or on the bubble over its head.</summary>
    public void OnRequestClick()
    {
        if (IsBlockedByTutorial || !GameStates.Allows(PlayerAction.TapWorld)) return;
        // The player is still petting the neighbour, so the tap isn't meant for the next wish.
        if (Owner.Get<CharacterHeartIcon>()?.TryStroke() == true) return;
        request?.ClickCharacter();
        OnCharacterClicked.Raise(ForestCharacter);
    }

    /// <summary>Tells the player that all seats are taken, if this neighbour is tired and waits for one.</summary>
    internal void ExplainCrying()
    {
        if (LacksSeat) RequestNeedRest.ShowHintAgain(ForestCharacter.DisplayName);
    }

    /// <summary>Sets whether the neighbour waits for a tap. While the player takes a photo, no neighbour reacts to taps.</summary>
    public void EnableCollider(bool enable)
    {
        _wantsTaps = enable;
        _CharacterCollider?.Enabled = enable && !GameStates.Is(GameState.Photo);
    }

    public void EnableRequestIcon(bool enabled) => OnTutorialStep.Raise(enabled);

    /// <summary>Plays the first appearance of the neighbour in the village.</summary>
    public void MakeNewCharacterAppear(Action? onComplete)
    {
        IsAppearingFirstTime = true;
        AnimatorController?.ActivateAppearParticle(_FirstTimeAppearDelay, onComplete);
    }

    public void TriggerPetEvent(float current, float maximum) => OnCharacterPet.Raise(current, maximum);

    /// <summary>Whether at least one kind of rest station has not been built yet.</summary>
    public bool CanBuyRestStation() =>
        AssetReferencesData.Instance!.GetAssetReferencesByCategory(BuildingCategoriesKeys.RestingStationKey)
            .Any(static kind => MainSceneController.Instance?.GetPlacedBuildingsCountById(kind.ID) is null or 0);

    public bool CheckRequestTimeFinished() => TimeUtils.TimeHasPassed(TaskEndDateTime = ReadEnd());

    /// <summary>
    /// Called by <see cref="VadoTreeBuilding.OnVadoSessionReset"/> after the great tree has slept. The neighbour is then rested. The
    /// village has just been loaded, so no neighbour is walking yet.
    /// </summary>
    public void OnVadoSessionReset()
    {
        if (State == CharacterState.NeedsRest) RestImmediately();
        else if (State == CharacterState.Resting) CompleteRestingTimer();
        else if (State == CharacterState.GoingToRequest) LogUnhandled();
        else ResetRequestsToDo();
    }

    /// <summary>Ends the current request and starts the next one.</summary>
    internal void Begin(ISnuvelRequest next)
    {
        StopSteps();
        request?.FinishRequest();
        request = next;
        next.InitRequest(this, MainSceneController.Instance);
    }

    /// <summary>
    /// Runs the neighbour's activity over several frames. The previous activity is stopped, so that the neighbour never walks to two places
    /// or works twice at the same time.
    /// </summary>
    internal void RunSteps(IEnumerator<Wait> steps)
    {
        StopSteps();
        var turn = ++_turn;
        var routine = Run(steps);
        // The first steps run immediately and may already have started another activity.
        if (turn == _turn) _steps = routine;
        else routine.Stop();
    }

    internal void RaiseUpdate() => OnCharacterUpdate.Raise(ForestCharacter);

    internal void RaiseBuildingChanged()
    {
        if (CurrentBuildingForRequest is { } building) OnBuildingChange.Raise(building.BuildingData);
    }

    internal static void RaiseResourceSpawned(BuildingResourceData resource, Vector2 at) => OnResourceSpawned.Raise(resource, at);

    internal static void SendAnalytics(string eventName, string key, string value) =>
        SesionTracking.Send(eventName, "SessionTracking not initialized",
            (key, value), ("game_session", SesionTracking.Instance.GameSession));

    internal void LogUnhandled() => Log.Error("Character state not handled: " + NumberText.Of(ForestCharacter.CurrentCharacterState));

    internal DateTime ReadEnd() =>
        DateTime.TryParse(ForestCharacter.FinishTaskDate, CultureInfo.InvariantCulture, out var end) ? end : DateTime.MinValue;

    protected override void OnEnabled() =>
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnCamera, () => ScreenshotUI.OnScreenshotEvent -= OnCamera);

    protected override void OnDisabled()
    {
        StopSteps();
        ReleaseBuilding();
        LeaveCell();
        request?.FinishRequest();
        request = null;
    }

    private void OnCamera(bool isActive) => EnableCollider(_wantsTaps);

    private void StopSteps()
    {
        _turn++;
        _steps?.Stop();
        _steps = null;
        AnimatorController?.CancelAppearing();
        StopTimers();
        StopWaitingFor();
    }
}
