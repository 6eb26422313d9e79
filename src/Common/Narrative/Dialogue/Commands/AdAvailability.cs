namespace Fernhallow;

/// <summary>Asks whether a film can be shown, and writes the answer into a variable.</summary>
public sealed class AdAvailability : Command
{
    public enum adType
    {
        Interstitial,
        Offerwall,
        Video,
    }

    public adType AdMode { get; set; }

    /// <summary>For whoever reads the file: a film is there for all places, or for none.</summary>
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
