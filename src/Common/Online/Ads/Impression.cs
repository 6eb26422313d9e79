namespace Fernhallow;

/// <summary>A video that was begun, and what was paid for it.</summary>
/// <param name="Network">Who has sent it.</param>
/// <param name="AdUnit">What kind it is.</param>
/// <param name="Instance">Its own name.</param>
/// <param name="InstanceId">The number under which its network knows it.</param>
/// <param name="AuctionId">Of the choice that brought it here: no other video has it.</param>
public sealed record Impression(string Network, string Placement, string AdUnit, string Instance, string InstanceId, string AuctionId,
    double? Revenue, double LifetimeRevenue);
