namespace Fernhallow;

/// <summary>An ad that has appeared on the screen, and its revenue.</summary>
/// <param name="Network">The ad network that delivered the ad.</param>
/// <param name="AdUnit">Type of the ad, such as "INTERSTITIAL".</param>
/// <param name="Instance">Name of the ad at its network.</param>
/// <param name="InstanceId">Number of the ad at its network.</param>
/// <param name="AuctionId">Unique ID of the auction in which this ad was chosen.</param>
public sealed record Impression(string Network, string Placement, string AdUnit, string Instance, string InstanceId, string AuctionId,
    double? Revenue, double LifetimeRevenue);
