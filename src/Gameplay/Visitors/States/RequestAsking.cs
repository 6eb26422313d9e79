namespace Fernhallow;

/// <summary>It looks for work, and sets off.</summary>
public sealed class RequestAsking : SnuvelRequest
{
    private protected override void Enter()
    {
        CharacterRequest.EnableCollider(false);
        var building = CharacterRequest.CurrentBuildingForRequest ?? Buildings.GetAvailableTaskBuildingForRequest();
        if (building == null)
        {
            CharacterRequest.StartOver(); // all are taken: a little later one will be free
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
