namespace Fernhallow;

/// <summary>
/// How somebody moves in, from the invitation to the first day of work:
/// <list type="number">
/// <item><see cref="LetsOthersGoFirst"/>: whoever ends the tale waits in its house for everybody else.</item>
/// <item><see cref="CharactersManager.UnlockNewCharacter"/> invites the neighbour that a house brings.</item>
/// <item><see cref="Arrive"/>: it comes down from the sky and stands before its house.</item>
/// <item><see cref="TriggerDialogue"/>: there its first state, <see cref="RequestNone"/>, asks for the introduction. After a restart
/// this is where the way goes on for whoever was invited and not yet met.</item>
/// <item><see cref="Meet"/>: when the player is free, they talk.</item>
/// <item><see cref="OnContinueCharacterIntroduction"/>: the last command of that dialogue lets the neighbour begin to work.</item>
/// </list>
/// </summary>
public sealed class NewCharacterIntroduction : Component
{
    /// <summary>With its first meeting the tale ends.</summary>
    private const string LastOfAll = "character.quill";

    private const float Height = 0.55f;

    private readonly List<string> _waiting = [];
    private Routine? _arrival;
    private CharacterRequest? _CharacterRequest;
    private SceneObject? _FlowchartObject;
    private string _CharacterID = "";
    private bool _isDue;
    private (Vector2 Position, float Zoom)? _view;

    /// <summary>A neighbour says its first word.</summary>
    public event Action<string>? OnDialogue;

    public static NewCharacterIntroduction? Instance => Scenes.The<NewCharacterIntroduction>();

    /// <summary>There is one sky: two at a time would lose one of them.</summary>
    public bool IsSomebodyComing => _arrival is { Running: true };

    /// <summary>From the moment it has appeared: a star has to fall first.</summary>
    public float _ShowDialogueDelay { get; init; } = 1.6f;

    /// <summary>Whoever ends the tale sends the player to another house from which somebody still looks out.</summary>
    internal static bool LetsOthersGoFirst(BuildingObject house)
    {
        if (house.BuildingData?.CharacterToGive?.ID != LastOfAll) return false;
        var other = MainSceneController.Instance?.PlacedBuildings
            .FirstOrDefault(b => b != house && b.BuildingUIController is { _CharacterToGiveIcon.Active: true });
        if (other == null) return false;
        other.BuildingUIController!.ActivateCharacterIcon(true, PlacingType.None); // it looks out anew
        CameraController.instance.OrNull()?.BringIntoView(other.Owner.Transform.WorldPosition, 2.4f);
        if (!PassingHint.IsSpeaking) PassingHint.Mention("KnowsOrder", "Hint_OthersFirst", "Hint_OthersFirst", static () => { });
        return true;
    }

    /// <summary>A neighbour waits to be introduced. Asking twice changes nothing.</summary>
    public void TriggerDialogue(string characterID)
    {
        // Somebody from a newer version of the game waits for that one: the words of another neighbour would be wrong.
        if (CharactersManager.Instance?.GetCharacterDataByID(characterID).ID != characterID) return;
        if (_CharacterID == characterID || _waiting.Contains(characterID)) return;
        _waiting.Add(characterID);
        if (_CharacterID.Length == 0) StartNext();
    }

    /// <summary>The first meeting is over: <see cref="ContinueIntroductionCommand"/> says so. Life in the village begins, and the
    /// next one can be introduced.</summary>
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

    /// <summary>The first tutorial goes on with the neighbour's work.</summary>
    public void MakeTutorialRequest() => TutorialManager.Trigger(TutorialKeys.NewCharacterRequest);

    /// <summary>Whoever has just come down from the sky is heard before anything else begins.</summary>
    protected override void OnCreated() => GameStates.EnterWhile(GameState.Modal, this, () => _isDue);

    protected override void OnStarted() =>
        Listen(CharactersManager.Instance, c => c.OnCharacterUnlocked += OnInvited, c => c.OnCharacterUnlocked -= OnInvited);

    private void OnInvited(ForestCharacter guest) => _arrival = Run(Arrive(guest));

    /// <summary>The player sees who it is, and then it is there. Before its house it asks to be introduced.</summary>
    private static IEnumerator<Wait> Arrive(ForestCharacter guest)
    {
        if (MenuController.Instance.GetWindowByID(WindowIDs.CHARACTER_BFD_WINDOW_ID) is CharacterBFD_UI sky)
        {
            sky.Present(guest);
            yield return Wait.Until(() => !sky.IsShown);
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

    /// <summary>As soon as the player is free the camera goes there, and they talk.</summary>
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

    /// <param name="seconds">Until the camera has come to rest.</param>
    private IEnumerator<Wait> ShowAboveAnswers(CharacterRequest speaker, float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (_CharacterRequest == speaker) CameraController.instance.OrNull()?.LiftAboveWords(speaker.Owner.Transform.WorldPosition);
    }

    /// <summary>After the talk the player sees the village as before it.</summary>
    private void RestoreView()
    {
        if (_view is not { } view || CameraController.instance.OrNull() is not { } camera) return;
        _view = null;
        camera.LiftAboveWords(null);
        camera.MoveToTarget(view.Position, 0.3f, 0.7f);
        if (camera.VirtualCamera.OrthographicSize != view.Zoom) camera.ZoomCamera(view.Zoom, 0.7f);
    }

    /// <summary>Whoever looks from nearer than a talk wants it is taken back at once.</summary>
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
