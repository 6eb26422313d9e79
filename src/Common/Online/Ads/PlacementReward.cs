namespace Fernhallow;

/// <summary>What a watched video gives.</summary>
public sealed class PlacementReward(string placementName, string type, int amount)
{
    public string PlacementName { get; } = placementName;
    public string Type { get; } = type;
    public double Amount { get; } = amount;
}
