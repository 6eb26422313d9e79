namespace Fernhallow;

/// <summary>The reward that an ad service promises for watching an ad.</summary>
public readonly record struct AdReward(string Placement, string Name, int Amount);
