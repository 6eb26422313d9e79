namespace Fernhallow;

/// <summary>
/// Base class for the steps of the main tutorial. It gives access to the first neighbour and the meadow where the tutorial takes place.
/// </summary>
public abstract class FirstPlayStep : TutorialStep
{
    protected const string FirstArea = "Area_02";

    protected static CharacterTutorialRequest? TutorialNeighbour => Neighbour?.Owner.Get<CharacterTutorialRequest>();

    protected static GridArea Meadow => GridController.Instance.GetGridAreaById(FirstArea);

    /// <summary>Moves the camera to a place at once, unless it is already there.</summary>
    protected static void CheckCamera(Vector2 target, float? zoom = null)
    {
        if (CameraController.CameraZoom == (zoom ?? CloseUpZoom)
            && Vector2.DistanceSquared(CameraController.CameraPosition, target) < 1e-10f) return;
        CameraController.SetStaticPosition(target);
        CameraController.SetStaticZoom(zoom ?? CloseUpZoom);
    }

    protected static void LookAt(CharacterRequest neighbour, Action? then = null) =>
        CameraController.MoveToTarget(PositionOf(neighbour), 0.3f, 1, onFinishAction: then);

    /// <summary>
    /// Moves the neighbour to a clearly visible place in front of the great tree. A neighbour that is working stays where it is.
    /// </summary>
    protected static void MoveToVisibleCell(CharacterRequest neighbour)
    {
        var place = StandingPlaces.BeforeTheTree;
        if (neighbour.State != CharacterState.DoingRequest && neighbour.Cell != place) neighbour.MoveCharacterToCoord(place);
    }

    protected void WhenNeighboursAreHere(Action action)
    {
        if (CharactersManager.Instance is { } village) village.Loaded.Subscribe(this, action);
    }
}
