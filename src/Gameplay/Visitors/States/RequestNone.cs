namespace Fernhallow;

/// <summary>Nobody has met it yet: it stands before its building and waits to be introduced.</summary>
public sealed class RequestNone : SnuvelRequest
{
    private static readonly Vector3Int _firstOfAll = new(2, -1);

    private protected override void Enter()
    {
        var building = CharacterRequest.TakeBuilding();
        var isTaught = GameStates.Is(GameState.MainTutorial);
        var cell = isTaught ? _firstOfAll : building == null ? StandingPlaces.Anywhere()
            : StandingPlaces.Near(building.BuildingObject, isAtHome: true);
        if (cell is { } free)
        {
            CharacterRequest.StandOn(free);
            CharacterRequest.MoveCharacterToCoord(free);
            BackgroundRewardsController.MakeRoom(CharacterRequest.Owner.Transform.WorldPosition);
        }
        if (building is { BuildingData: not TaskBuilding }) CharacterRequest.ReleaseBuilding(); // it works elsewhere, and others rest here
        else Buildings.RemoveAvailableBuildingForRequest(building);
        CharacterRequest.RaiseBuildingChanged();
        CharacterRequest.RaiseUpdate();
        NewCharacterIntroduction.Instance?.TriggerDialogue(CharacterRequest.CharacterID);
    }
}
