/*
 * Clears the four result variables, then requests the kind of ad that AdMode selects. The callback
 * of a video or interstitial stores its result before it calls the continuation, so the commands
 * that follow can read it. An offerwall gets the bare continuation and leaves the variables
 * cleared. Without an ad service or an available ad, the dialogue continues at once with the
 * cleared values.
 */
namespace Fernhallow;

/// <summary>Shows an ad and stores its result in variables. If no ad is available, the dialogue continues at once.</summary>
public sealed class PlayAdCommand : Command
{
    public AdAvailability.adType AdMode { get; set; }

    /// <summary>
    /// Whether the ad is counted under the <see cref="IActivityOwner.PlacementName"/> of the component that started the dialogue.
    /// <see cref="InPlacementName"/> is ignored then.
    /// </summary>
    public bool PlacementNameAuto { get; set; }
    public FlowchartValue<string> InPlacementName { get; set; } = new();
    public FlowchartValue<bool> Completed { get; set; } = new();
    public FlowchartValue<string> PlacementNameReturn { get; set; } = new();
    public FlowchartValue<string> RewardNameReturn { get; set; } = new();
    public FlowchartValue<int> RewardReturn { get; set; } = new();

    public override bool Waits => true;

    public override string Summary => AdMode == AdAvailability.adType.Video ? $"Video \"{PlacementName}\"" : AdMode.ToString();

    private string PlacementName => !PlacementNameAuto ? InPlacementName.Get(Flowchart) ?? ""
        : (Owning as IActivityOwner)?.PlacementName ?? "";

    /// <summary>
    /// The owner of the parent flowchart comes first, then the owner of this one. If neither has an
    /// owner, or the owner is no IActivityOwner, the automatic placement name is empty.
    /// </summary>
    private Component? Owning => Flowchart.parentFlowchart?.OwnerController ?? (Flowchart as ZeltFlowchart)?.OwnerController;

    public override void OnEnter()
    {
        // Later commands would otherwise read the result of an earlier ad if this one isn't shown
        // or reports only part of the values.
        PlacementNameReturn.Set(Flowchart, "");
        RewardNameReturn.Set(Flowchart, "");
        RewardReturn.Set(Flowchart, 0);
        Completed.Set(Flowchart, false);
        var onward = Continuation();
        var ads = Zelt.Ads;
        if (AdMode == AdAvailability.adType.Video && ads?.IsAdAvaible() == true)
            ads.ShowVideoAd((reward, isCompleted) => StoreResult(reward, isCompleted, onward), PlacementName);
        else if (AdMode == AdAvailability.adType.Interstitial && ads?.IsInterstitialAvaible() == true)
            ads.LoadInterstitial(null, null, isCompleted => Close(isCompleted, onward));
        else if (AdMode == AdAvailability.adType.Offerwall && ads?.OfferwallManager != null) ads.ShowOfferwall(onward);
        else Continue();
    }

    private void StoreResult(PlacementReward reward, bool isCompleted, Action continueStory)
    {
        Completed.Set(Flowchart, isCompleted);
        if (reward.PlacementName.Length > 0) PlacementNameReturn.Set(Flowchart, reward.PlacementName);
        RewardNameReturn.Set(Flowchart, reward.Type);
        RewardReturn.Set(Flowchart, (int)reward.Amount);
        Log.Info($"Video Reward Placement: {reward.PlacementName} Reward: {reward.Type} Amount: {reward.Amount}");
        continueStory();
    }

    /// <summary>
    /// An interstitial reports only whether it was completed, so the placement and reward variables
    /// keep their cleared values.
    /// </summary>
    private void Close(bool isCompleted, Action continueStory)
    {
        Completed.Set(Flowchart, isCompleted);
        Log.Info("Interstitial completed: " + isCompleted);
        continueStory();
    }
}
