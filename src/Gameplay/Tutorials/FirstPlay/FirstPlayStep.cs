namespace Fernhallow;

/// <summary>A step of the first play, which looks closely at the first neighbour and its meadow.</summary>
public abstract class FirstPlayStep : TutorialStep
{
    protected const string FirstArea = "Area_02";

    protected static CharacterTutorialRequest? TutorialNeighbour => Neighbour?.Owner.Get<CharacterTutorialRequest>();

    protected static GridArea Meadow => GridController.Instance.GetGridAreaById(FirstArea);

    /// <summary>Cuts to a place, unless the camera is there already.</summary>
    protected static void CheckCamera(Vector2 target, float? zoom = null)
    {
        if (CameraController.CameraZoom == (zoom ?? CloseUpZoom)
            && Vector2.DistanceSquared(CameraController.CameraPosition, target) < 1e-10f) return;
        CameraController.SetStaticPosition(target);
        CameraController.SetStaticZoom(zoom ?? CloseUpZoom);
    }

    protected static void LookAt(CharacterRequest neighbour, Action? then = null) =>
        CameraController.MoveToTarget(PositionOf(neighbour), 0.3f, 1, onFinishAction: then);

    /// <summary>It stands where everybody can see it.</summary>
    protected static void BringForward(CharacterRequest neighbour)
    {
        var place = StandingPlaces.BeforeTheTree;
        if (neighbour.State != CharacterState.DoingRequest && neighbour.Cell != place) neighbour.MoveCharacterToCoord(place);
    }

    protected void WhenNeighboursAreHere(Action action)
    {
        if (CharactersManager.Instance is { } village) village.Loaded.Subscribe(this, action);
    }
}
