namespace Fernhallow;

/// <summary>Request in which a neighbour looks for a free workshop and starts walking there.</summary>
public sealed class RequestAsking : SnuvelRequest
{
    private protected override void Enter()
    {
        CharacterRequest.EnableCollider(false);
        var building = CharacterRequest.CurrentBuildingForRequest ?? Buildings.GetAvailableTaskBuildingForRequest();
        if (building == null)
        {
            CharacterRequest.StartOver(); // all workshops are taken; the neighbour tries again after a pause
            return;
        }
        CharacterRequest.HoldBuilding(building);
        Buildings.RemoveAvailableBuildingForRequest(building);
        CharacterRequest.RaiseBuildingChanged();
        CharacterRequest.RaiseUpdate();
        CharacterRequest.SetTaskEndDate();
        CharacterRequest.GoToRequest();
    }
}
