namespace Fernhallow;

/// <summary>A step of the first play, which looks closely at the first neighbour and its meadow.</summary>
public abstract class FirstPlayStep : TutorialStep
{
    protected const string FirstArea = "Area_02";

    protected static CharacterTutorialRequest? Taught => Neighbour?.Owner.Get<CharacterTutorialRequest>();

    protected static GridArea Meadow => GridController.Instance.GetGridAreaById(FirstArea);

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
        var place = StandingPlaces.BeforeTheTree;
        if (neighbour.State != CharacterState.DoingRequest && neighbour.Cell != place) neighbour.MoveCharacterToCoord(place);
    }

    protected void WhenNeighboursAreHere(Action act)
    {
        if (CharactersManager.Instance is { } village) village.Loaded.WhenDone(this, act);
    }
}
