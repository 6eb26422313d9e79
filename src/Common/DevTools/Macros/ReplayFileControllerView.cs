namespace Fernhallow;

/// <summary>Marks the form with which a recorded macro is uploaded.</summary>
public sealed class ReplayFileControllerView : Component;
