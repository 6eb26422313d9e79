namespace Fernhallow;

/// <summary>A video that was begun, and what was paid for it.</summary>
/// <param name="Network">Who has sent it.</param>
/// <param name="AdUnit">What kind it is.</param>
/// <param name="Instance">Its own name.</param>
public sealed record Impression(string Network, string Placement, string AdUnit, string Instance, double? Revenue, double LifetimeRevenue);
