namespace Fernhallow.Engine;

/// <summary>Problem that prevents the game from starting, and that the player may be able to solve. Only its message is shown.</summary>
public sealed class StartupException(string message) : Exception(message);
