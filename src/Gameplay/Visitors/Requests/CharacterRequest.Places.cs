namespace Fernhallow;

/// <summary>Position of the neighbour, and the building that it uses.</summary>
public sealed partial class CharacterRequest
{
    /// <summary>Flag of a map cell on which a figure stands.</summary>
    public const int CHARACTER_CONTENT = PlaceableContents.Visitor;

    private Vector3Int? _cell;
    private ActivityBuilding? _awaitedBuilding;
    private bool _tookSpot;

    /// <summary>Building to which the neighbour walks, or where it works or rests. Null if there is none.</summary>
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

    /// <summary>Spot at the building where the neighbour works or rests, or null.</summary>
    public InteractionSpot? InteractionSpot { get; set => (field, _tookSpot) = (value, value != null); }

    public Vector3Int CurrentCharacterCoords { get; private set; }

    /// <summary>Cell that this neighbour has marked as occupied. Null while it walks, works or rests.</summary>
    internal Vector3Int? MarkedCell => _cell;

    /// <summary>Cell that the neighbour has marked as occupied, or else the cell below its feet.</summary>
    internal Vector3Int Cell => _cell ?? GridController.GetWorldPositionToCoord(Owner.Transform.WorldPosition);

    /// <summary>Moves the neighbour to a cell without marking the cell as occupied.</summary>
    public void MoveCharacterToCoord(Vector3Int coord)
    {
        CurrentCharacterCoords = coord;
        if (GridController.Instance.MyTilemap.TryGetValue(coord, out var tile)) Owner.Transform.WorldPosition = tile.CenterWorldPosition;
    }

    /// <summary>
    /// Moves the neighbour to a random free cell, preferably one where it is visible. Without a free cell the neighbour stays where it is.
    /// </summary>
    /// <param name="hasWish">Whether the neighbour has a wish. Then a cell in the current view is preferred.</param>
    public void MoveCharacterToRandomCoord(bool hasWish = false)
    {
        if (StandingPlaces.Anywhere(hasWish: hasWish) is not { } cell) return;
        StandOn(cell);
        Owner.Transform.WorldPosition = GridController.Instance.GetCoordToCenterWorldPosition(cell);
    }

    public void MoveToBuildingPosition(Vector2 position)
    {
        LeaveCell();
        Owner.Transform.WorldPosition = position;
    }

    /// <summary>Leaves the building. The neighbour disappears briefly, and then appears on the given cell.</summary>
    public void ExitBuilding(Vector3Int exitCoord)
    {
        ReleaseBuilding();
        RunSteps(Exit(exitCoord));
        OnExitBuilding.Raise();
    }

    /// <summary>Marks a cell as occupied by this neighbour, so that no other figure is placed there.</summary>
    internal void StandOn(Vector3Int cell)
    {
        LeaveCell();
        // If there is no free cell, two neighbours may stand on the same one. Only the first of them marks the cell.
        if (!GridController.Instance.MyTilemap.TryGetValue(cell, out var tile) || (tile.Content & CHARACTER_CONTENT) != 0) return;
        GridController.Instance.PlaceContent(cell, CHARACTER_CONTENT);
        _cell = cell;
    }

    internal void LeaveCell()
    {
        if (_cell is { } cell) Scenes.The<GridController>()?.RemoveContent(cell, CHARACTER_CONTENT);
        _cell = null;
    }

    /// <summary>
    /// Returns the building where the neighbour works or rests, or null. The save contains only the kind of the building. So after a
    /// restart, this method looks for any building of that kind that no other neighbour uses.
    /// </summary>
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

    /// <summary>Releases the building and looks for something else to do. Used when the building is missing or taken.</summary>
    internal void StartOver()
    {
        ReleaseBuilding();
        ForestCharacter.CurrentBuildingID = "";
        State = CharacterState.OnCooldown;
        if (_cell == null) MoveCharacterToRandomCoord();
        Begin(new RequestOnCooldown());
        RaiseUpdate();
    }

    /// <summary>
    /// Stops a neighbour on its way to a building and places it where it is visible. A little later it looks for a building again.
    /// </summary>
    internal void StopInSight()
    {
        if (State != CharacterState.GoingToRequest) return;
        // A workshop returns to the list of free workshops. Rest stations never leave their list.
        if (CurrentBuildingForRequest is { BuildingData.BuildingType: BuildingType.TaskBuilding } goal)
            Requests?.AddAvailableBuildingForRequest(goal);
        StartOver();
        AnimatorController?.HandleCharacterAnimation(this);
    }

    /// <summary>Adds this neighbour to the number of neighbours on their way to the building.</summary>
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

    /// <summary>Moves the neighbour to its spot at the building and starts the clip of its work or rest.</summary>
    internal void MoveToSpot(ActivityBuilding building, InteractionSpot? spot, bool isShared = false)
    {
        InteractionSpot = spot;
        _tookSpot = spot != null && !isShared;
        spot?.ComeIntoSight();
        TurnToWork();
        MoveToBuildingPosition(spot?.SpotPosition ?? building.Owner.Transform.WorldPosition);
        AnimatorController?.StartRequestAnimation(building.BuildingData.BuildingAnimationKeys + (spot?.AnimationIndex ?? "1"));
    }

    /// <summary>
    /// Called when a building was placed or moved. The neighbour steps aside if the building would cover it, and finds a new path if the
    /// building is its goal.
    /// </summary>
    internal void OnPlaced(BuildingObject building)
    {
        if (InteractionSpot is { } spot && spot.ComeIntoSight())
        {
            TurnToWork();
            AnimatorController?.ShowCloud();
        }
        else if (_awaitedBuilding != null && _awaitedBuilding == building.ActivityBuilding) GoToRequest();
        else if (_cell is { } cell && (building.CurrentCoords.Contains(cell)
            || !StandingPlaces.CanBeSeen(GridController.Instance.GetCoordToCenterWorldPosition(cell)))) StepAside(building);
    }

    /// <summary>Called when a building was removed. A neighbour that used the building looks for something else to do.</summary>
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
        // The neighbour moves together with its building. If it is on the roof, it must still be drawn in front of the building.
        place.WorldPosition = spot.SpotPosition;
        place.WorldDepth = MathF.Min(place.WorldPosition.Y, CurrentBuildingForRequest!.Owner.Transform.WorldDepth - 0.01f);
    }

    /// <summary>Turns the neighbour to the left at the left side of a house, and to the right elsewhere.</summary>
    private void TurnToWork() => AnimatorController?.Figure.LooksLeft = InteractionSpot is { IsLeft: true };

    private void StepAside(BuildingObject building)
    {
        if (StandingPlaces.FindNear(building) is not { } free) return;
        StandOn(free);
        MoveCharacterToCoord(free);
    }

    private void GiveSpotBack()
    {
        CurrentBuildingForRequest?.StopGeneratingCoins();
        // If the neighbour has shared a spot, the spot still belongs to another neighbour and isn't returned.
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
        State = CharacterState.OnCooldown; // if the game ends now, the finished work or rest must not begin again after the restart
        yield return Wait.Seconds(0.1f);
        OnRequestEnd.Raise();
        if (AnimatorController != null) AnimatorController.ActivateAppearParticle(0, Continue);
        else Continue();
    }

    private void Continue()
    {
        GetNewRequest();
        if (!TutorialManager.Finished(TutorialKeys.ClaimResourceCoins)) TutorialManager.Trigger(TutorialKeys.ClaimResourceCoins);
    }
}
