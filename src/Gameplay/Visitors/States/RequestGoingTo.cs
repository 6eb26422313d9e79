namespace Fernhallow;

/// <summary>It walks to its building.</summary>
public sealed class RequestGoingTo : SnuvelRequest
{
    private const float ArrivalDistance = 0.01f;

    /// <summary>From the middle of the last cell to the doorstep.</summary>
    private static readonly Vector2 _toDoor = new(0, 0.24f);

    /// <summary>How far from the middle of the street somebody walks at most: two on one way don't walk inside each other.</summary>
    private static readonly Vector2 _halfStreet = new(0.18f, 0.1f);

    /// <summary>So far behind somebody who stands in the street others pass: before a wish nobody walks.</summary>
    private const float PassingDistance = 0.18f;

    /// <summary>And comes down again only so far beside it.</summary>
    private const float SideDistance = 0.12f;

    /// <summary>Units of the world a second, for somebody of usual pace.</summary>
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
        var way = FindPath(CharacterRequest.Cell, building.BuildingObject.CurrentCoord + new Vector3Int(-1, -1));
        CharacterRequest.LeaveCell();
        if (building.BuildingData.BuildingType == BuildingType.TaskBuilding) Buildings.RemoveAvailableBuildingForRequest(building);
        CharacterRequest.RunSteps(WalkAlong(way, building));
    }

    /// <summary>Along the cells of the streets. Where no path leads it goes straight ahead.</summary>
    private static List<Vector2> FindPath(Vector3Int from, Vector3Int to)
    {
        var way = new List<Vector2>();
        var side = Dice.InCircle() * _halfStreet;
        foreach (var cell in SnuvelPathfinding.Instance?.FindCoordsPath(from, to) ?? [])
        {
            if (cell != from) way.Add(IsoGrid.Center(cell.x, cell.y) + side);
        }
        if (way.Count == 0) way.Add(IsoGrid.Center(to.x, to.y));
        way.Add(way[^1] + _toDoor);
        return way;
    }

    /// <summary>Comes behind whoever stands at a corner on one side, and leaves on that to which the way goes on.</summary>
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
                    var rest = point - place.WorldPosition;
                    if (MathF.Abs(rest.X) > ArrivalDistance) figure?.LooksLeft = rest.X < 0;
                    var step = _MoveSpeed * (figure?.Pace ?? 1) * Time.Delta;
                    place.WorldPosition = rest.Length() <= step ? point : place.WorldPosition + Vector2.Normalize(rest) * step;
                    yield return Wait.Frame;
                }
            }
        }
        figure?.LooksLeft = false;
        CharacterRequest.StopWaitingFor();
        CharacterRequest.StartRequest();
    }
}
