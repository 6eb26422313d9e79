namespace Fernhallow;

/// <summary>Marks the line of the testers' menu that shows the result of the last action.</summary>
public sealed class CheatResponse : Component;
