namespace Fernhallow.Visitors;

/// <summary>A visitor at work.</summary>
[Seam("walking, working, resting and asking")]
public sealed class CharacterRequest : Component
{
    private static readonly ResetAtRestart _reset = new(() => OnResourceSpawned = null);

    /// <summary>A visitor has made something; with the place where it lies.</summary>
    public static event Action<BuildingResourceData, Vector2>? OnResourceSpawned;

    /// <summary>When its work ends.</summary>
    public string FinishTaskDate { get; set; } = "";

    public static void SpawnResource(BuildingResourceData resource, Vector2 at) => OnResourceSpawned.Raise(resource, at);

    public void OnClaimCoins() { }
}
