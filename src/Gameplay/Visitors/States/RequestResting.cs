namespace Fernhallow;

/// <summary>Request in which a neighbour rests. Some neighbours offer an ad that ends the rest at once.</summary>
public sealed class RequestResting : SnuvelRequest
{
    /// <summary>Whether the rest began before the game was restarted.</summary>
    internal bool IsResumed { get; init; }

    public override void ClickCharacter()
    {
        if (!CharacterRequest.HasRestAdAvailable || Zelt.Ads == null) return;
        var name = CharacterRequest.ForestCharacter.DisplayName;
        RestAdButton.Ask(Localization.GetFormat("Rest_Title", name), Localization.GetFormat("Rest_Offer", name), Watch);
    }

    public void OnRestAdFinished(PlacementReward placement, bool completed)
    {
        // The rest may have ended by itself during the ad.
        if (completed && CharacterRequest.request == this) CharacterRequest.FinishRestByAd();
    }

    private protected override void Enter()
    {
        if (CharacterRequest.TakeBuilding() == null)
        {
            CharacterRequest.StartOver();
            return;
        }
        CharacterRequest.RaiseBuildingChanged();
        CharacterRequest.SetRestEndDate();
        CharacterRequest.StartRestRequest(IsResumed);
    }

    /// <summary>Shows the ad, unless the rest has ended while the question was open.</summary>
    private void Watch()
    {
        if (CharacterRequest.request == this && CharacterRequest.HasRestAdAvailable)
            Zelt.Ads?.ShowVideoAd(OnRestAdFinished, PlacementKeys.CharacterRestAD);
    }
}
