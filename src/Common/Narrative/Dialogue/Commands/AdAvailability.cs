namespace Fernhallow;

/// <summary>Checks whether an ad can be shown, and stores the answer in a variable.</summary>
public sealed class AdAvailability : Command
{
    public enum adType
    {
        Interstitial,
        Offerwall,
        Video,
    }

    public adType AdMode { get; set; }

    /// <summary>
    /// Name of the placement, as information for readers of the file. The check ignores it, because ads are available for all placements or
    /// for none.
    /// </summary>
    public string PrePlacementName { get; set; } = "";
    public FlowchartValue<bool> Availability { get; set; } = new();

    public override string Summary => AdMode + " Availability";

    public override void OnEnter()
    {
        Availability.Set(Flowchart, AdMode switch
        {
            adType.Video => Zelt.Ads?.IsAdAvaible() ?? false,
            adType.Interstitial => Zelt.Ads?.IsInterstitialAvaible() ?? false,
            _ => false,
        });
        Continue();
    }
}
