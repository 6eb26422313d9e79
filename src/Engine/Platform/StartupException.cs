namespace Fernhallow.Engine;

/// <summary>The game can't begin, for a reason that whoever started it can mend. Its message is all that is shown.</summary>
public sealed class StartupException(string message) : Exception(message);
