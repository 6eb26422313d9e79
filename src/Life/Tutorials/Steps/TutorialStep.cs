namespace Fernhallow;

/// <summary>A step with what all of them need: camera, HUD and village, its dialogue, and the way to the next one.</summary>
public abstract class TutorialStep : TutorialBlockBase
{
    internal const string FirstNeighbour = "character.scout";

    /// <summary>From the ground, in units of the world: there the camera looks.</summary>
    protected const float Eyes = 0.55f;

    private ZeltFlowchart? _flowchart;

    protected static CameraController Eye => CameraController.instance;
    protected static InGameUIController Hud => InGameUIController.Instance;
    protected static MainSceneController Town => MainSceneController.Instance!;
    protected static float Near => Eye.CameraSettingsSO.TargetZoomTutorial;

    /// <summary>The first neighbour, once it lives here.</summary>
    protected static CharacterRequest? Neighbour => CharactersManager.Instance?.GetCharacterRequestByID(FirstNeighbour);

    /// <summary>Nothing but this step wants attention, and the player has heard what it is about.</summary>
    protected bool IsPlayerFree => Play.IsCalmFor(this, PlayMode.Lesson) && !StoryMode.HasNews;

    protected static Vector2 PlaceOf(CharacterRequest neighbour) => neighbour.Owner.Transform.WorldPosition + new Vector2(0, Eyes);

    internal static void SendAnalytic(string eventName, string error = "SessionTracking not initialized")
    {
        if (SesionTracking.Instance.Initialized) Log.Info("Send Tutorial Analytic, ".SetColor("#5EC753") + eventName);
        SesionTracking.Send(eventName, error);
    }

    /// <summary>An object for the step, which becomes the one of that key.</summary>
    internal SceneObject For(TutorialKeys own)
    {
        key = own;
        return new SceneObject(own.ToString()) { Components = { this } };
    }

    /// <summary>Ends this step and begins another one.</summary>
    protected void GoOn(TutorialKeys next)
    {
        TutorialManager.Finish(key);
        TutorialManager.Trigger(next);
    }

    /// <summary>The step's dialogue, which has its name.</summary>
    protected ZeltFlowchart Story =>
        _flowchart = _flowchart.OrNull() ?? Resources.Load<Template>($"{FlowchartFile.Folder}/{key}")!.Instantiate().Get<ZeltFlowchart>()!;

    protected void Tell(string block = "Init") => Story.ExecuteBlock(block);

    /// <summary>The step's dialogue, as soon as nobody else speaks and nothing lies over the village.</summary>
    /// <param name="building">What it is about: the words must not lie over it.</param>
    protected void TellWhenFree(string building = "") => Run(TellLater(building));

    protected Routine After(float seconds, Action act)
    {
        return Run(Later());

        IEnumerator<Wait> Later()
        {
            yield return Wait.Seconds(seconds);
            act();
        }
    }

    private IEnumerator<Wait> TellLater(string building)
    {
        yield return Wait.Until(() => IsPlayerFree);
        if (!Block.Triggered) yield break;
        if (!Town.GetPlacedBuildingById(building, out var seen))
        {
            Tell();
            yield break;
        }
        var place = seen!.Owner.Transform.WorldPosition;
        Eye.BringOut(place, 2, halfWidth: 1.2f);
        using var view = Listen(Eye, c => c.LiftAboveWords(place), static c => c.LiftAboveWords(null), whileEnabled: true);
        Tell();
        yield return Wait.Seconds(0.5f);
        yield return Wait.Until(static () => !Play.Is(PlayMode.Story));
    }
}
