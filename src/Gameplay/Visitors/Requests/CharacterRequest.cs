using System.Globalization;

namespace Fernhallow;

/// <summary>
/// A neighbour in the village. It does one thing at a time, see <see cref="RunSteps"/>, and holds one building at most; what it is about to
/// do stands in its saved record and in <see cref="request"/>.
/// </summary>
public sealed partial class CharacterRequest : Component, ITapped
{
    private Routine? _steps;
    private int _turn;
    private bool _wantsTaps;
    private Subscription? _hearsTree;

    /// <summary>Somebody has arrived and begins to work or to rest.</summary>
    public static event Action? OnRequestStart;

    /// <summary>Somebody begins to rest.</summary>
    public static event Action? OnRestRequest;

    public static event Action? OnExitBuilding;

    /// <summary>Somebody has made something; with the place where it lies.</summary>
    public static event Action<BuildingResourceData, Vector2>? OnResourceSpawned;

    public static event Action<ForestCharacter>? OnCharacterClicked;

    /// <summary>It has left a building and is about to reappear.</summary>
    public event Action? OnRequestEnd;
    public event Action<bool>? OnTutorialStep;

    /// <summary>What it does has changed; the roster saves it.</summary>
    public event Action<ForestCharacter>? OnCharacterUpdate;
    public event Action<BuildingData>? OnBuildingChange;

    /// <summary>How far a rest is, from 0 to 1.</summary>
    public event Action<float>? OnRestTimeUpdate;
    public event Action<ForestCharacter>? OnCharacterInit;

    /// <summary>It was stroked: how often, and how often it wants to be.</summary>
    public event Action<float, float>? OnCharacterPet;

    /// <summary>Shortest and longest time between two things to do.</summary>
    public (float Least, float Most) _CooldownRate { get; init; } = (3, 5);
    public float _FirstTimeAppearDelay { get; init; } = 0.3f;
    public TapArea? _CharacterCollider { get; init; }
    public CharacterAnimatorController? AnimatorController { get; init; }

    /// <summary>What it is busy with.</summary>
    public ISnuvelRequest? request { get; private set; }

    /// <summary>The saved record itself: the roster holds the same.</summary>
    public ForestCharacter ForestCharacter { get; private set; } = new();

    public string CharacterID => ForestCharacter.ID;

    /// <summary>When its work or rest ends.</summary>
    public string FinishTaskDate => ForestCharacter.FinishTaskDate;

    public DateTime TaskEndDateTime { get; private set; } = VedadoTime.Now;

    /// <summary>It rests, and would show a film.</summary>
    public bool HasRestAdAvailable { get; set; }

    /// <summary>It has never been seen in the village before.</summary>
    public bool IsAppearingFirstTime { get; set; }

    public CharacterState State
    {
        get => (CharacterState)ForestCharacter.CurrentCharacterState;
        internal set => ForestCharacter.CurrentCharacterState = (int)value;
    }

    private static RequestsManager? Requests => RequestsManager.Instance;

    /// <summary>Takes up what the neighbour was doing when the game ended.</summary>
    public void InitCharacter(ForestCharacter forestCharacter)
    {
        _hearsTree?.Dispose();
        _hearsTree = Listen(() => VadoTreeBuilding.OnVadoSessionReset += OnVadoSessionReset,
            () => VadoTreeBuilding.OnVadoSessionReset -= OnVadoSessionReset, whileEnabled: true);
        ForestCharacter = forestCharacter;
        AnimatorController?.SetFadeColor(0);
        if (NextRequest.Restore(this) is not { } restored) return;
        Begin(restored);
        if (AnimatorController is { IsAppearing: false } looks) looks.HandleCharacterAnimation(this);
        OnCharacterInit.Raise(ForestCharacter);
    }

    /// <summary>Looks for something new to do: a wish, if one is due, or work.</summary>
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

    /// <summary>Gives up its wish and works. A small one comes again after its pause, to whoever is free then.</summary>
    public void ResetExtraRequest()
    {
        if (request is RequestPet) ExtraTasksController.Instance?.StartExtraTask(ExtraTaskType.Pet);
        if (request is RequestPhoto) ExtraTasksController.Instance?.StartExtraTask(ExtraTaskType.Photo);
        GetTaskRequest();
    }

    /// <summary>The first meeting is over.</summary>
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

    /// <summary>It has arrived.</summary>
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

    /// <summary>Asks for a feature building.</summary>
    public void SetEssentialTaskRequest(EssentialTaskData task) => request = NextRequest.Essential(this, task) ?? request;

    /// <summary>Asks for a picture or a stroke.</summary>
    public void SetExtraTaskRequest() => request = NextRequest.SmallWish(this);

    public void OnTapped(Pointer pointer) => OnRequestClick();

    /// <summary>It is tired, and somebody sits on every seat.</summary>
    internal bool LacksSeat => State == CharacterState.NeedsRest && RequestsManager.Instance is { IsEverySeatTaken: true };

    /// <summary>The first tutorial asks for taps itself; those of single features want none.</summary>
    internal static bool IsBlockedByTutorial => GameStates.Is(GameState.FeatureTutorial) && !GameStates.Is(GameState.MainTutorial);

    /// <summary>A tap on the neighbour, or on the bubble over it.</summary>
    public void OnRequestClick()
    {
        if (IsBlockedByTutorial || !GameStates.Allows(PlayerAction.TapWorld)) return;
        if (Owner.Get<CharacterHeartIcon>()?.TakesStroke() == true) return; // the next wish has come up under the finger
        request?.ClickCharacter();
        OnCharacterClicked.Raise(ForestCharacter);
    }

    /// <summary>For whoever taps it, though it has no wish.</summary>
    internal void ExplainCrying()
    {
        if (LacksSeat) RequestNeedRest.ShowHintAgain(ForestCharacter.DisplayName);
    }

    /// <summary>Whether it wants to be tapped. While the village poses for a picture nobody is.</summary>
    public void EnableCollider(bool enable)
    {
        _wantsTaps = enable;
        _CharacterCollider?.Enabled = enable && !GameStates.Is(GameState.Photo);
    }

    public void EnableRequestIcon(bool enabled) => OnTutorialStep.Raise(enabled);

    /// <summary>Comes into the village for the first time.</summary>
    public void MakeNewCharacterAppear(Action? onComplete)
    {
        IsAppearingFirstTime = true;
        AnimatorController?.ActivateAppearParticle(_FirstTimeAppearDelay, onComplete);
    }

    public void TriggerPetEvent(float current, float maximum) => OnCharacterPet.Raise(current, maximum);

    /// <summary>Some kind of place to rest is not in the village yet.</summary>
    public bool CanBuyRestStation() =>
        AssetReferencesData.Instance!.GetAssetReferencesByCategory(BuildingCategoriesKeys.RestingStationKey)
            .Any(static kind => MainSceneController.Instance?.GetPlacedBuildingsCountById(kind.ID) is null or 0);

    public bool CheckRequestTimeFinished() => TimeUtils.TimeHasPassed(TaskEndDateTime = ReadEnd());

    /// <summary>
    /// The great tree has slept: everybody is rested with it. That is told as soon as the village has loaded, when nobody can be on the
    /// way yet.
    /// </summary>
    public void OnVadoSessionReset()
    {
        if (State == CharacterState.NeedsRest) RestImmediately();
        else if (State == CharacterState.Resting) CompleteRestingTimer();
        else if (State == CharacterState.GoingToRequest) LogUnhandled();
        else ResetRequestsToDo();
    }

    /// <summary>Enters what the neighbour does next, and ends whatever it did.</summary>
    internal void Begin(ISnuvelRequest next)
    {
        StopSteps();
        request?.FinishRequest();
        request = next;
        next.InitRequest(this, MainSceneController.Instance);
    }

    /// <summary>
    /// The one thing that it does over time. Beginning another ends this one, so that nobody walks two ways at once or works twice.
    /// </summary>
    internal void RunSteps(IEnumerator<Wait> steps)
    {
        StopSteps();
        var turn = ++_turn;
        var routine = Run(steps);
        // Its first steps run at once, and may have begun something else already.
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
