namespace Fernhallow;

/// <summary>
/// Request of a neighbour that the player has not met yet. It stands in front of its building and waits for its introduction.
/// </summary>
public sealed class RequestNone : SnuvelRequest
{
    private static readonly Vector3Int _tutorialCell = new(2, -1);

    private protected override void Enter()
    {
        var building = CharacterRequest.TakeBuilding();
        var isMainTutorial = GameStates.Is(GameState.MainTutorial);
        var cell = isMainTutorial ? _tutorialCell : building == null ? StandingPlaces.Anywhere()
            : StandingPlaces.FindNear(building.BuildingObject, isAtHome: true);
        if (cell is { } free)
        {
            CharacterRequest.StandOn(free);
            CharacterRequest.MoveCharacterToCoord(free);
            BackgroundRewardsController.MakeRoom(CharacterRequest.Owner.Transform.WorldPosition);
        }
        // a rest station is released at once, because the new neighbour will work elsewhere
        if (building is { BuildingData: not TaskBuilding }) CharacterRequest.ReleaseBuilding();
        else Buildings.RemoveAvailableBuildingForRequest(building);
        CharacterRequest.RaiseBuildingChanged();
        CharacterRequest.RaiseUpdate();
        NewCharacterIntroduction.Instance?.TriggerDialogue(CharacterRequest.CharacterID);
    }
}
