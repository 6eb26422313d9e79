namespace Fernhallow;

/// <summary>Links an object to the pool from which it comes.</summary>
public sealed class PoolMember : Component
{
    internal SimplePool.Pool? myPool { get; init; }
}
