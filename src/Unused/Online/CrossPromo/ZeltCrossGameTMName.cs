namespace Fernhallow;

/// <summary>Marks a game's name whose text is set elsewhere; <see cref="ZeltCrossGameName"/> sets its own.</summary>
public sealed class ZeltCrossGameTMName : Component;
