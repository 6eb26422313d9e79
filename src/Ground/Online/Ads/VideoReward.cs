namespace Fernhallow;

/// <summary>What a service promises for a video.</summary>
public readonly record struct VideoReward(string Placement, string Name, int Amount);
