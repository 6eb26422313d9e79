namespace Fernhallow;

/// <summary>Marks the form from which a recorded macro is sent.</summary>
public sealed class ReplayFileControllerView : Component;
