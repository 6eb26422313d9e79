namespace Fernhallow;

/// <summary>An empty component on which static code can run routines.</summary>
public sealed class CoroutineComponent : Component;
