namespace Fernhallow;

/// <summary>Marks a place of a scene at which a background activity can appear.</summary>
public sealed class NBackgroundSpawnPoint : Component;
