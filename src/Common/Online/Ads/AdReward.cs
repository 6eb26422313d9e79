namespace Fernhallow;

/// <summary>What a service promises for a video.</summary>
public readonly record struct AdReward(string Placement, string Name, int Amount);
