namespace Fernhallow;

/// <summary>Tells a pooled object where it belongs.</summary>
public sealed class PoolMember : Component
{
    internal SimplePool.Pool? myPool { get; init; }
}
