namespace Fernhallow;

/// <summary>Marks such a place in a scene.</summary>
public sealed class NBackgroundSpawnPoint : Component;
