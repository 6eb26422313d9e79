namespace Fernhallow;

/// <summary>An empty host on which static code starts its routines.</summary>
public sealed class CoroutineComponent : Component;
