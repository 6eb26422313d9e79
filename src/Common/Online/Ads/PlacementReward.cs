namespace Fernhallow;

/// <summary>The reward for an ad that was watched.</summary>
public sealed class PlacementReward(string placementName, string type, int amount)
{
    public string PlacementName { get; } = placementName;
    public string Type { get; } = type;
    public double Amount { get; } = amount;
}
