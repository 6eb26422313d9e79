using Fernhallow.Narrative;
using Fernhallow.Visitors;

namespace Fernhallow.Tutorials;

/// <summary>A step of the first play, with what all of them need: the camera, the first neighbour, dialogues and the next step.</summary>
public abstract class FirstPlayStep : TutorialBlockBase
{
    protected const string FirstNeighbour = "character.scout";
    protected const string FirstArea = "Area_02";

    private const float Eyes = 0.55f;

    private ZeltFlowchart? _flowchart;

    protected static CameraController Eye => CameraController.instance;
    protected static InGameUIController Hud => InGameUIController.Instance;
    protected static MainSceneController Town => MainSceneController.Instance!;
    protected static float Near => Eye.CameraSettingsSO.TargetZoomTutorial;

    /// <summary>The first neighbour, once it lives here.</summary>
    protected static CharacterRequest? Neighbour => CharactersManager.Instance?.GetCharacterRequestByID(FirstNeighbour);

    protected static CharacterTutorialRequest? Taught => Neighbour?.Owner.Get<CharacterTutorialRequest>();

    protected static GridArea Meadow => GridController.Instance.GetGridAreaById(FirstArea);

    protected static Vector2 PlaceOf(CharacterRequest neighbour) => neighbour.Owner.Transform.WorldPosition + new Vector2(0, Eyes);

    protected static void SendAnalytic(string eventName) => SesionTracking.Send(eventName, "SessionTracking not initialized");

    /// <summary>Cuts to a place, unless the camera is there already.</summary>
    protected static void CheckCamera(Vector2 target, float? zoom = null)
    {
        if (Eye.CameraZoom == (zoom ?? Near) && Vector2.DistanceSquared(Eye.CameraPosition, target) < 1e-10f) return;
        Eye.SetStaticPosition(target);
        Eye.SetStaticZoom(zoom ?? Near);
    }

    protected static void LookAt(CharacterRequest neighbour, Action? then = null) =>
        Eye.MoveToTarget(PlaceOf(neighbour), 0.3f, 1, onFinishAction: then);

    /// <summary>It stands where everybody can see it.</summary>
    protected static void BringForward(CharacterRequest neighbour)
    {
        var place = new Vector3Int(2, 2);
        if (neighbour.State != CharacterState.DoingRequest && neighbour.Cell != place) neighbour.MoveCharacterToCoord(place);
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

    protected void WhenNeighboursAreHere(Action act)
    {
        if (CharactersManager.Instance is { } village) village.Loaded.WhenDone(this, act);
    }

    protected Routine After(float seconds, Action act)
    {
        return Run(Later());

        IEnumerator<Wait> Later()
        {
            yield return Wait.Seconds(seconds);
            act();
        }
    }
}
