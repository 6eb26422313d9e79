namespace Fernhallow;

/// <summary>Marks the line of the testers' menu that tells what came of the last action.</summary>
public sealed class CheatResponse : Component;
