namespace Fernhallow;

/// <summary>Its work is done, and it leaves. What it has made lies on the bar already.</summary>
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
