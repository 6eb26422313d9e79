namespace Fernhallow;

/// <summary>Where the neighbour stands, and the building that it holds.</summary>
public sealed partial class CharacterRequest
{
    /// <summary>The bit with which somebody who stands marks a cell.</summary>
    public const int CHARACTER_CONTENT = PlaceableContents.Visitor;

    private Vector3Int? _cell;
    private ActivityBuilding? _awaitedBuilding;
    private bool _tookSpot;

    /// <summary>The building to which it walks, or where it works or rests.</summary>
    public ActivityBuilding? CurrentBuildingForRequest
    {
        get => field.OrNull();
        set
        {
            if (field == value) return;
            GiveSpotBack();
            field = value;
        }
    }

    /// <summary>Where it stands at its building.</summary>
    public InteractionSpot? InteractionSpot { get; set => (field, _tookSpot) = (value, value != null); }

    public Vector3Int CurrentCharacterCoords { get; private set; }

    /// <summary>The cell that it has marked; null while it walks, works or rests.</summary>
    internal Vector3Int? MarkedCell => _cell;

    /// <summary>The cell under its feet, or the one that it has marked.</summary>
    internal Vector3Int Cell => _cell ?? GridController.GetWorldPositionToCoord(Owner.Transform.WorldPosition);

    /// <summary>Moves it to a cell; the map is not told.</summary>
    public void MoveCharacterToCoord(Vector3Int coord)
    {
        CurrentCharacterCoords = coord;
        if (GridController.Instance.MyTilemap.TryGetValue(coord, out var tile)) Owner.Transform.WorldPosition = tile.CenterWorldPosition;
    }

    /// <summary>Some free cell where it can be seen. Without one it stays where it is.</summary>
    public void MoveCharacterToRandomCoord()
    {
        if (StandingPlaces.Anywhere() is not { } cell) return;
        StandOn(cell);
        Owner.Transform.WorldPosition = GridController.Instance.GetCoordToCenterWorldPosition(cell);
    }

    public void MoveToBuildingPosition(Vector2 position)
    {
        LeaveCell();
        Owner.Transform.WorldPosition = position;
    }

    /// <summary>Leaves its building, is gone for a moment and stands before it.</summary>
    public void ExitBuilding(Vector3Int exitCoord)
    {
        ReleaseBuilding();
        RunSteps(Exit(exitCoord));
        OnExitBuilding.Raise();
    }

    /// <summary>Marks the cell on which it stands, so that nobody else comes to stand there.</summary>
    internal void StandOn(Vector3Int cell)
    {
        LeaveCell();
        // Where there is no free cell two may share one, but only the first has marked it.
        if (!GridController.Instance.MyTilemap.TryGetValue(cell, out var tile) || (tile.Content & CHARACTER_CONTENT) != 0) return;
        GridController.Instance.PlaceContent(cell, CHARACTER_CONTENT);
        _cell = cell;
    }

    internal void LeaveCell()
    {
        if (_cell is { } cell) Scenes.The<GridController>()?.RemoveContent(cell, CHARACTER_CONTENT);
        _cell = null;
    }

    /// <summary>The building that the saved record names: the one it holds, or after a start one that nobody else has.</summary>
    internal ActivityBuilding? TakeBuilding()
    {
        var id = ForestCharacter.CurrentBuildingID;
        if (CurrentBuildingForRequest is { } held && held.BuildingData.ID == id) return held;
        return CurrentBuildingForRequest = id.Length > 0 ? Requests?.FindFor(this, id) : null;
    }

    internal void HoldBuilding(ActivityBuilding building)
    {
        CurrentBuildingForRequest = building;
        ForestCharacter.CurrentBuildingID = building.BuildingData.ID;
    }

    internal void ReleaseBuilding() => CurrentBuildingForRequest = null;

    /// <summary>Its building is not there: it looks for something else.</summary>
    internal void StartOver()
    {
        ReleaseBuilding();
        ForestCharacter.CurrentBuildingID = "";
        State = CharacterState.OnCooldown;
        if (_cell == null) MoveCharacterToRandomCoord();
        Begin(new RequestOnCooldown());
        RaiseUpdate();
    }

    /// <summary>Whoever is on its way to a building stands where it can be seen, and sets off anew a little later.</summary>
    internal void StopInSight()
    {
        if (State != CharacterState.GoingToRequest) return;
        // Places to rest stay on their list.
        if (CurrentBuildingForRequest is { BuildingData.BuildingType: BuildingType.TaskBuilding } goal)
            Requests?.AddAvailableBuildingForRequest(goal);
        StartOver();
        AnimatorController?.HandleCharacterAnimation(this);
    }

    /// <summary>Counts as one who is on the way to its building.</summary>
    internal void WaitFor(ActivityBuilding building)
    {
        StopWaitingFor();
        building.WaitingInteractions++;
        _awaitedBuilding = building;
    }

    internal void StopWaitingFor()
    {
        if (_awaitedBuilding != null) _awaitedBuilding.WaitingInteractions--;
        _awaitedBuilding = null;
    }

    /// <summary>Takes its place at the building and begins to play what is done there.</summary>
    internal void TakePlace(ActivityBuilding building, InteractionSpot? spot, bool isShared = false)
    {
        InteractionSpot = spot;
        _tookSpot = spot != null && !isShared;
        spot?.ComeIntoSight();
        AnimatorController?.Figure.LooksLeft = spot is { IsLeft: true };
        MoveToBuildingPosition(spot?.SpotPosition ?? building.Owner.Transform.WorldPosition);
        AnimatorController?.StartRequestAnimation(building.BuildingData.BuildingAnimationKeys + (spot?.AnimationIndex ?? "1"));
    }

    /// <summary>Something was built where it stands or before it, or the building to which it walks has moved.</summary>
    internal void OnPlaced(BuildingObject building)
    {
        if (_awaitedBuilding != null && _awaitedBuilding == building.ActivityBuilding) GoToRequest();
        else if (_cell is { } cell && (building.CurrentCoords.Contains(cell)
            || !StandingPlaces.CanBeSeen(GridController.Instance.GetCoordToCenterWorldPosition(cell)))) StepAside(building);
    }

    /// <summary>The building has gone for good.</summary>
    internal void OnRemoved(BuildingObject building)
    {
        if (CurrentBuildingForRequest == null || CurrentBuildingForRequest != building.ActivityBuilding) return;
        StopSteps();
        StartOver();
    }

    protected override void OnLateFrame()
    {
        var (place, spot) = (Owner.Transform, InteractionSpot);
        if (!spot.Alive())
        {
            place.WorldDepth = place.WorldPosition.Y;
            return;
        }
        // A building that is moved takes along who sits in it; and whoever sits on its roof is still before it.
        place.WorldPosition = spot.SpotPosition;
        place.WorldDepth = MathF.Min(place.WorldPosition.Y, CurrentBuildingForRequest!.Owner.Transform.WorldDepth - 0.01f);
    }

    private void StepAside(BuildingObject building)
    {
        if (StandingPlaces.Near(building) is not { } free) return;
        StandOn(free);
        MoveCharacterToCoord(free);
    }

    private void GiveSpotBack()
    {
        CurrentBuildingForRequest?.StopGeneratingCoins();
        // One that was shared still belongs to somebody else.
        if (InteractionSpot != null) CurrentBuildingForRequest?.ReturnInteractionSpot(_tookSpot ? InteractionSpot : null);
        InteractionSpot = null;
    }

    private IEnumerator<Wait> Exit(Vector3Int exitCoord)
    {
        if (!TutorialManager.Finished(TutorialKeys.ForestDialog)) exitCoord = StandingPlaces.BeforeTheTree;
        AnimatorController?.Hide();
        AnimatorController?.Figure.LooksLeft = false;
        StandOn(exitCoord);
        MoveCharacterToCoord(exitCoord);
        State = CharacterState.OnCooldown; // a save of this moment must not look like that of a stranger
        yield return Wait.Seconds(0.1f);
        OnRequestEnd.Raise();
        if (AnimatorController != null) AnimatorController.ActivateAppearParticle(0, GoOn);
        else GoOn();
    }

    private void GoOn()
    {
        GetNewRequest();
        if (!TutorialManager.Finished(TutorialKeys.ClaimResourceCoins)) TutorialManager.Trigger(TutorialKeys.ClaimResourceCoins);
    }
}
