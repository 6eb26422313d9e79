namespace Fernhallow;

/// <summary>It rests. A film, if it has one to show, ends the rest at once.</summary>
public sealed class RequestResting : SnuvelRequest
{
    /// <summary>It rested already when the game ended.</summary>
    internal bool GoesOn { get; init; }

    public override void ClickCharacter()
    {
        if (!CharacterRequest.HasRestAdAvailable || Zelt.Ads == null) return;
        var name = CharacterRequest.ForestCharacter.DisplayName;
        RestAdButton.Ask(Localization.GetFormat("Rest_Title", name), Localization.GetFormat("Rest_Offer", name), Watch);
    }

    public void OnRestAdFinished(PlacementReward placement, bool completed)
    {
        // While the film ran the rest may have ended by itself.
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
        CharacterRequest.StartRestRequest(GoesOn);
    }

    /// <summary>Nobody is shown a film for a rest that ended while the question stood there.</summary>
    private void Watch()
    {
        if (CharacterRequest.request == this && CharacterRequest.HasRestAdAvailable)
            Zelt.Ads?.ShowVideoAd(OnRestAdFinished, PlacementKeys.CharacterRestAD);
    }
}
