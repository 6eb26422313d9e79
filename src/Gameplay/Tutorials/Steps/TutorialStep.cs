namespace Fernhallow;

/// <summary>A step with what all of them need: camera, HUD and village, its dialogue, and the way to the next one.</summary>
public abstract class TutorialStep : TutorialBlockBase
{
    internal const string FirstNeighbour = "character.scout";

    /// <summary>From the ground, in units of the world: there the camera looks.</summary>
    protected const float EyeHeight = 0.55f;

    private ZeltFlowchart? _flowchart;

    protected static CameraController CameraController => CameraController.instance;
    protected static InGameUIController Hud => InGameUIController.Instance;
    protected static MainSceneController MainScene => MainSceneController.Instance!;
    protected static float CloseUpZoom => CameraController.CameraSettingsSO.TargetZoomTutorial;

    /// <summary>The first neighbour, once it lives here.</summary>
    protected static CharacterRequest? Neighbour => CharactersManager.Instance?.GetCharacterRequestByID(FirstNeighbour);

    /// <summary>Nothing but this step wants attention, and the player has heard what it is about.</summary>
    protected bool IsPlayerFree => GameStates.CanInterruptFor(this, GameState.AnyTutorial) && !StoryMode.HasQueuedDialogue;

    protected static Vector2 PositionOf(CharacterRequest neighbour) => neighbour.Owner.Transform.WorldPosition + new Vector2(0, EyeHeight);

    internal static void SendAnalytic(string eventName, string error = "SessionTracking not initialized")
    {
        if (SesionTracking.Instance.Initialized) Log.Info("Send Tutorial Analytic, ".SetColor("#5EC753") + eventName);
        SesionTracking.Send(eventName, error);
    }

    /// <summary>An object for the step, which becomes the one of that key.</summary>
    internal SceneObject CreateObject(TutorialKeys own)
    {
        key = own;
        return new SceneObject(own.ToString()) { Components = { this } };
    }

    /// <summary>Ends this step and begins another one.</summary>
    protected void ContinueWith(TutorialKeys next)
    {
        TutorialManager.Finish(key);
        TutorialManager.Trigger(next);
    }

    /// <summary>The step's dialogue, which has its name.</summary>
    protected ZeltFlowchart Dialogue =>
        _flowchart = _flowchart.OrNull() ?? Resources.Load<Template>($"{FlowchartFile.Folder}/{key}")!.Instantiate().Get<ZeltFlowchart>()!;

    protected void StartDialogue(string block = "Init") => Dialogue.ExecuteBlock(block);

    /// <summary>The step's dialogue, as soon as nobody else speaks and nothing lies over the village.</summary>
    /// <param name="building">What it is about: the words must not lie over it.</param>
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
        if (!MainScene.GetPlacedBuildingById(building, out var seen))
        {
            StartDialogue();
            yield break;
        }
        var place = seen!.Owner.Transform.WorldPosition;
        CameraController.BringIntoView(place, 2, halfWidth: 1.2f);
        using var view = Listen(CameraController, c => c.LiftAboveWords(place), static c => c.LiftAboveWords(null), whileEnabled: true);
        StartDialogue();
        yield return Wait.Seconds(0.5f);
        yield return Wait.Until(static () => !GameStates.Is(GameState.Story));
    }
}
