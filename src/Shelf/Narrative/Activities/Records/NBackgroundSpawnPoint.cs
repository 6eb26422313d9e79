namespace Fernhallow.Narrative;

/// <summary>Marks such a place in a scene.</summary>
public sealed class NBackgroundSpawnPoint : Component;
