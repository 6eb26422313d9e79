namespace Fernhallow;

/// <summary>
/// Base class for tutorial steps. It gives access to the camera, the HUD and the village, and controls the step's dialogue.
/// </summary>
public abstract class TutorialStep : TutorialBlockBase
{
    internal const string FirstNeighbour = "character.scout";

    /// <summary>Height above the ground at which the camera looks at a neighbour, in world units.</summary>
    protected const float EyeHeight = 0.55f;

    private ZeltFlowchart? _flowchart;

    protected static CameraController CameraController => CameraController.instance;
    protected static InGameUIController Hud => InGameUIController.Instance;
    protected static MainSceneController MainScene => MainSceneController.Instance!;
    protected static float CloseUpZoom => CameraController.CameraSettingsSO.TargetZoomTutorial;

    /// <summary>First neighbour of the village, or null before its arrival.</summary>
    protected static CharacterRequest? Neighbour => CharactersManager.Instance?.GetCharacterRequestByID(FirstNeighbour);

    /// <summary>Whether the step can continue: no window, dialogue or other message needs the player's attention.</summary>
    protected bool IsPlayerFree => GameStates.CanInterruptFor(this, GameState.AnyTutorial) && !StoryMode.HasQueuedDialogue;

    protected static Vector2 PositionOf(CharacterRequest neighbour) => neighbour.Owner.Transform.WorldPosition + new Vector2(0, EyeHeight);

    internal static void SendAnalytic(string eventName, string error = "SessionTracking not initialized")
    {
        if (SesionTracking.Instance.Initialized) Log.Info("Send Tutorial Analytic, ".SetColor("#5EC753") + eventName);
        SesionTracking.Send(eventName, error);
    }

    /// <summary>Assigns the key to this step and creates an object for it.</summary>
    internal SceneObject CreateObject(TutorialKeys own)
    {
        key = own;
        return new SceneObject(own.ToString()) { Components = { this } };
    }

    /// <summary>Finishes this step and starts another one.</summary>
    protected void ContinueWith(TutorialKeys next)
    {
        TutorialManager.Finish(key);
        TutorialManager.Trigger(next);
    }

    /// <summary>Dialogue of this step. It is loaded by the name of the step's key.</summary>
    protected ZeltFlowchart Dialogue =>
        _flowchart = _flowchart.OrNull() ?? Resources.Load<Template>($"{FlowchartFile.Folder}/{key}")!.Instantiate().Get<ZeltFlowchart>()!;

    protected void StartDialogue(string block = "Init") => Dialogue.ExecuteBlock(block);

    /// <summary>Starts the dialogue of this step as soon as no window or other dialogue is open.</summary>
    /// <param name="building">Id of the building that the dialogue is about. The camera keeps it visible above the text.</param>
    protected void StartDialogueWhenFree(string building = "") => Run(StartDialogueLater(building));

    protected Routine RunAfter(float seconds, Action action)
    {
        return Run(Later());

        IEnumerator<Wait> Later()
        {
            yield return Wait.Seconds(seconds);
            action();
        }
    }

    private IEnumerator<Wait> StartDialogueLater(string building)
    {
        yield return Wait.Until(() => IsPlayerFree);
        if (!Block.Triggered) yield break;
        StoryMode.IgnoreStrayTaps();
        if (!MainScene.GetPlacedBuildingById(building, out var buildingObject))
        {
            StartDialogue();
            yield break;
        }
        var place = buildingObject!.Owner.Transform.WorldPosition;
        CameraController.BringIntoView(place, 2, halfWidth: 1.2f);
        using var view = Listen(CameraController, c => c.LiftAboveWords(place), static c => c.LiftAboveWords(null), whileEnabled: true);
        StartDialogue();
        yield return Wait.Seconds(0.5f);
        yield return Wait.Until(static () => !GameStates.Is(GameState.Story));
    }
}
