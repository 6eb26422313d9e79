namespace Fernhallow;

/// <summary>
/// Marks a label with the name of a game, if other code sets the text. <see cref="ZeltCrossGameName"/> sets the text itself.
/// </summary>
public sealed class ZeltCrossGameTMName : Component;
