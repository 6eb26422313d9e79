namespace Fernhallow;

/// <summary>
/// Lets a new neighbour move in, from the invitation to its first work:
/// <list type="number">
/// <item><see cref="MustWaitForOther"/>: the last neighbour of the story waits until all others have moved in.</item>
/// <item><see cref="CharactersManager.UnlockNewCharacter"/> invites the neighbour that belongs to a house.</item>
/// <item><see cref="Arrive"/> shows its arrival and places it in front of its house.</item>
/// <item><see cref="TriggerDialogue"/> is called by its first request, <see cref="RequestNone"/>, and queues the introduction. If the
/// game was closed before the introduction, it continues here after the restart.</item>
/// <item><see cref="Meet"/> starts the dialogue when the player can be interrupted.</item>
/// <item><see cref="OnContinueCharacterIntroduction"/> is called by the last command of the dialogue. The neighbour begins to work.</item>
/// </list>
/// </summary>
public sealed class NewCharacterIntroduction : Component
{
    /// <summary>Id of the last neighbour of the story. Its introduction ends the story.</summary>
    private const string LastOfAll = "character.quill";

    private const float Height = 0.55f;

    private readonly List<string> _waiting = [];
    private Routine? _arrival;
    private CharacterRequest? _CharacterRequest;
    private SceneObject? _FlowchartObject;
    private string _CharacterID = "";
    private bool _isDue;
    private (Vector2 Position, float Zoom)? _view;

    /// <summary>Raised with the neighbour's id when its introduction begins.</summary>
    public event Action<string>? OnDialogue;

    public static NewCharacterIntroduction? Instance => Scenes.The<NewCharacterIntroduction>();

    /// <summary>
    /// Whether the arrival of a neighbour is running. There is only one arrival window, so a second neighbour has to wait.
    /// </summary>
    public bool IsSomebodyComing => _arrival is { Running: true };

    /// <summary>
    /// Seconds between the appearance of a neighbour and its introduction. The animation of the falling star takes this time.
    /// </summary>
    public float _ShowDialogueDelay { get; init; } = 1.6f;

    /// <summary>
    /// Whether the last neighbour of the story has to wait because another one has not moved in yet. If so, the camera shows the house of
    /// that other neighbour.
    /// </summary>
    internal static bool MustWaitForOther(BuildingObject house)
    {
        if (house.BuildingData?.CharacterToGive?.ID != LastOfAll) return false;
        var other = MainSceneController.Instance?.PlacedBuildings
            .FirstOrDefault(b => b != house && b.BuildingUIController is { _CharacterToGiveIcon.Active: true });
        if (other == null) return false;
        // draws attention to the icon of the neighbour who has to move in first
        other.BuildingUIController!.ActivateCharacterIcon(true, PlacingType.None);
        CameraController.instance.OrNull()?.BringIntoView(other.Owner.Transform.WorldPosition, 2.4f);
        if (!PassingHint.IsSpeaking) PassingHint.Mention("KnowsOrder", "Hint_OthersFirst", "Hint_OthersFirst", static () => { });
        return true;
    }

    /// <summary>Queues the introduction of a neighbour. A second call for the same neighbour does nothing.</summary>
    public void TriggerDialogue(string characterID)
    {
        // If the id belongs to a newer version of the game, the database returns another neighbour, whose dialogue must not start.
        if (CharactersManager.Instance?.GetCharacterDataByID(characterID).ID != characterID) return;
        if (_CharacterID == characterID || _waiting.Contains(characterID)) return;
        _waiting.Add(characterID);
        if (_CharacterID.Length == 0) StartNext();
    }

    /// <summary>
    /// Ends the introduction; called by <see cref="ContinueIntroductionCommand"/>. The neighbour begins to work, and the next introduction
    /// can start.
    /// </summary>
    public void OnContinueCharacterIntroduction()
    {
        if (_FlowchartObject.Alive()) _FlowchartObject.Destroy();
        _FlowchartObject = null;
        if (_CharacterID.Length == 0) return;
        var met = _CharacterRequest;
        (_CharacterID, _CharacterRequest) = ("", null);
        RestoreView();
        if (met.Alive()) met.StartRequestAfterIntroduction();
        StartNext();
    }

    /// <summary>Continues the main tutorial with the neighbour's first task.</summary>
    public void MakeTutorialRequest() => TutorialManager.Trigger(TutorialKeys.NewCharacterRequest);

    /// <summary>Keeps other dialogues and tutorials from starting while an introduction is due.</summary>
    protected override void OnCreated() => GameStates.EnterWhile(GameState.Modal, this, () => _isDue);

    protected override void OnStarted() =>
        Listen(CharactersManager.Instance, c => c.OnCharacterUnlocked += OnInvited, c => c.OnCharacterUnlocked -= OnInvited);

    private void OnInvited(ForestCharacter guest) => _arrival = Run(Arrive(guest));

    /// <summary>
    /// Shows the new neighbour in the arrival window. Then the neighbour appears in front of its house and waits for its introduction.
    /// </summary>
    private static IEnumerator<Wait> Arrive(ForestCharacter guest)
    {
        if (MenuController.Instance.GetWindowByID(WindowIDs.CHARACTER_BFD_WINDOW_ID) is CharacterBFD_UI arrivalWindow)
        {
            arrivalWindow.Present(guest);
            yield return Wait.Until(() => !arrivalWindow.IsShown);
        }
        foreach (var house in MainSceneController.Instance?.PlacedBuildings ?? [])
        {
            if (house.BuildingData?.CharacterToGive?.ID == guest.ID)
                house.BuildingUIController?.ActivateCharacterIcon(false, PlacingType.None);
        }
        var village = CharactersManager.Instance!;
        village.MakeNewCharacterAppear(village.GetCharacterDataByID(guest.ID));
    }

    private void StartNext()
    {
        if (_waiting.Count == 0) return;
        _CharacterID = _waiting[0];
        _waiting.RemoveAt(0);
        _isDue = true;
        Run(Meet());
    }

    /// <summary>Waits until the player can be interrupted, moves the camera to the neighbour and starts the dialogue.</summary>
    private IEnumerator<Wait> Meet()
    {
        yield return Wait.Seconds(0.3f);
        _CharacterRequest = CharactersManager.Instance?.GetCharacterRequestByID(_CharacterID);
        yield return Wait.EndOfFrame;
        if (_CharacterRequest.Alive()) _CharacterRequest.EnableRequestIcon(false);
        yield return Wait.Seconds(_ShowDialogueDelay);
        yield return Wait.Until(() => GameStates.CanInterruptFor(this, GameState.AnyTutorial));
        _isDue = false;
        if (!_CharacterRequest.Alive())
        {
            OnContinueCharacterIntroduction();
            yield break;
        }
        var point = _CharacterRequest.Owner.Transform.WorldPosition + new Vector2(0, Height);
        if (CameraController.instance.OrNull() is { } camera) _view = (camera.CameraPosition, camera.CameraZoom);
        CheckCamera(point);
        Run(ShowAboveAnswers(_CharacterRequest, MoveCameraToCharacter(point)));
        ExecuteFlowchart();
    }

    /// <summary>Keeps the neighbour visible above the answers of the dialogue.</summary>
    /// <param name="seconds">Seconds until the camera has reached the neighbour.</param>
    private IEnumerator<Wait> ShowAboveAnswers(CharacterRequest speaker, float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (_CharacterRequest == speaker) CameraController.instance.OrNull()?.LiftAboveWords(speaker.Owner.Transform.WorldPosition);
    }

    /// <summary>Returns the camera to the view from before the dialogue.</summary>
    private void RestoreView()
    {
        if (_view is not { } view || CameraController.instance.OrNull() is not { } camera) return;
        _view = null;
        camera.LiftAboveWords(null);
        camera.MoveToTarget(view.Position, 0.3f, 0.7f);
        if (camera.VirtualCamera.OrthographicSize != view.Zoom) camera.ZoomCamera(view.Zoom, 0.7f);
    }

    /// <summary>Zooms out at once if the camera is nearer than a dialogue allows.</summary>
    private static void CheckCamera(Vector2 point)
    {
        if (CameraController.instance.OrNull() is not { } camera) return;
        var nearest = camera.CameraSettingsSO.TargetZoomTutorial;
        if (camera.CameraZoom >= nearest) return;
        camera.SetStaticZoom(nearest);
        camera.SetStaticPosition(point);
    }

    private static float MoveCameraToCharacter(Vector2 point) =>
        CameraController.instance.OrNull()?.MoveToTarget(point, 0.3f, 0.7f) ?? 0;

    private void ExecuteFlowchart()
    {
        if (CharactersManager.Instance!.GetCharacterDataByID(_CharacterID).IntroductionFlowchart is not { } dialogue)
        {
            Log.Info(("No introduction flowchart for character with ID: " + _CharacterID).SetColor("red"));
            OnContinueCharacterIntroduction();
            return;
        }
        OnDialogue.Raise(_CharacterID);
        _FlowchartObject = dialogue.Instantiate();
        _FlowchartObject.Get<Flowchart>()!.ExecuteBlock("Init");
    }
}
