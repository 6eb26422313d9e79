namespace Fernhallow;

/// <summary>Request after finished work: the neighbour leaves its building. Its goods were already produced during the work.</summary>
public sealed class RequestClaimCoins : SnuvelRequest
{
    private protected override void Enter()
    {
        CharacterRequest.State = CharacterState.ClaimCoin;
        CharacterRequest.EnableCollider(false);
        if (CharacterRequest.TakeBuilding() == null)
        {
            CharacterRequest.StartOver();
            return;
        }
        CharacterRequest.RaiseBuildingChanged();
        CharacterRequest.OnClaimCoins();
    }
}
