namespace Fernhallow;

/// <summary>Request in which a neighbour walks to its building.</summary>
public sealed class RequestGoingTo : SnuvelRequest
{
    private const float ArrivalDistance = 0.01f;

    /// <summary>Offset from the middle of the last cell to the doorstep.</summary>
    private static readonly Vector2 _toDoor = new(0, 0.24f);

    /// <summary>
    /// Greatest distance from the middle of the street. Each neighbour keeps a random distance, so that two neighbours on the same path
    /// rarely overlap.
    /// </summary>
    private static readonly Vector2 _halfStreet = new(0.18f, 0.1f);

    /// <summary>
    /// Distance at which neighbours pass behind a figure that stands in the street. They never pass in front, where they would cover its
    /// wish.
    /// </summary>
    private const float PassingDistance = 0.18f;

    /// <summary>Distance to the left or right of the standing figure, at which a neighbour returns to its path.</summary>
    private const float SideDistance = 0.12f;

    /// <summary>Speed in world units per second, for a neighbour with the usual <see cref="CharactersData.Pace"/>.</summary>
    public float _MoveSpeed { get; init; } = 0.45f;

    private CharacterAnimatorController? CharacterAnimator => CharacterRequest.AnimatorController;

    private protected override void Enter()
    {
        if (CharacterRequest.TakeBuilding() is not { } building)
        {
            CharacterRequest.StartOver();
            return;
        }
        StartGoingToRequest(building);
    }

    private void StartGoingToRequest(ActivityBuilding building)
    {
        CharacterRequest.RaiseBuildingChanged();
        CharacterRequest.State = CharacterState.GoingToRequest;
        var path = FindPath(CharacterRequest.Cell, building.BuildingObject.CurrentCoord + new Vector3Int(-1, -1));
        var route = Obstacle.Avoid(CharacterRequest.Owner.Transform.WorldPosition, path);
        CharacterRequest.LeaveCell();
        if (building.BuildingData.BuildingType == BuildingType.TaskBuilding) Buildings.RemoveAvailableBuildingForRequest(building);
        CharacterRequest.RunSteps(WalkAlong(route, building));
    }

    /// <summary>Returns a path along the streets. If there is none, the path leads straight to the building.</summary>
    private static List<Vector2> FindPath(Vector3Int from, Vector3Int to)
    {
        var route = new List<Vector2>();
        var side = Dice.InCircle() * _halfStreet;
        foreach (var cell in SnuvelPathfinding.Instance?.FindCoordsPath(from, to) ?? [])
        {
            if (cell != from) route.Add(IsoGrid.Center(cell.x, cell.y) + side);
        }
        if (route.Count == 0) route.Add(IsoGrid.Center(to.x, to.y));
        route.Add(route[^1] + _toDoor);
        return route;
    }

    /// <summary>
    /// Returns the points through which a neighbour walks at a corner of its path. If a figure stands there, these are two points behind
    /// the figure, one on each side. Otherwise it is the corner itself.
    /// </summary>
    private static IEnumerable<Vector2> PassBehind(Vector2 from, Vector2 corner, Vector2 next)
    {
        var cell = GridController.GetWorldPositionToCoord(corner);
        if (!GridController.Instance.MyTilemap.TryGetValue(cell, out var tile) || (tile.Content & PlaceableContents.Visitor) == 0)
            return [corner];
        var middle = tile.CenterWorldPosition;
        return [Beside(from), Beside(next)];

        Vector2 Beside(Vector2 other) =>
            new(middle.X + (other.X < middle.X ? -SideDistance : SideDistance), MathF.Max(corner.Y, middle.Y + PassingDistance));
    }

    private IEnumerator<Wait> WalkAlong(List<Vector2> path, ActivityBuilding building)
    {
        CharacterRequest.WaitFor(building);
        CharacterAnimator?.PlayWalkingAnimation(false);
        var (place, figure) = (CharacterRequest.Owner.Transform, CharacterAnimator?.Figure);
        var steps = figure?.Owner.Get<Footsteps>();
        foreach (var (i, corner) in path.Index())
        {
            steps?.OnBoards = i == path.Count - 1;
            foreach (var point in PassBehind(place.WorldPosition, corner, path[Math.Min(i + 1, path.Count - 1)]))
            {
                while (Vector2.Distance(place.WorldPosition, point) > ArrivalDistance)
                {
                    var remaining = point - place.WorldPosition;
                    if (MathF.Abs(remaining.X) > ArrivalDistance) figure?.LooksLeft = remaining.X < 0;
                    var step = _MoveSpeed * (figure?.Pace ?? 1) * Time.Delta;
                    place.WorldPosition = remaining.Length() <= step ? point : place.WorldPosition + Vector2.Normalize(remaining) * step;
                    yield return Wait.Frame;
                }
            }
        }
        figure?.LooksLeft = false;
        CharacterRequest.StopWaitingFor();
        CharacterRequest.StartRequest();
    }
}
