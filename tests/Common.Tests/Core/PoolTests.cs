/*
 * Checks how PoolManager sets up pools and how a pool hands its objects out again. One test spawns
 * the same two components in both orders, the other takes a single pool through spawning,
 * returning and destroying.
 */
namespace Fernhallow.Tests;

public class PoolTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_pool_is_created_only_once_in_any_order_of_initialisation(bool windowsFirst)
    {
        using var game = new HeadlessGame();
        var pools = new PoolManager { m_PoolsPrefabs = [new PoolObject("Pots", new Template("Pot", static () => new SceneObject("Pot")))] };
        Component[] parts = windowsFirst ? [new MenuSystemController(), pools] : [pools, new MenuSystemController()];
        game.Spawn(new SceneObject("All") { Components = { parts[0], parts[1] } });
        Assert.True(pools.initialized);
        Assert.Equal("Pots", Assert.Single(pools.Pools).Key);
        Assert.DoesNotContain(game.Lines, static l => l.Text.Contains("already exist"));
    }

    [Fact]
    public void A_pool_reuses_the_oldest_returned_object_and_skips_destroyed_ones()
    {
        using var game = new HeadlessGame();
        PoolManager.Instance.CreatePrefabPool(new Template("Pot", () => new SceneObject("Pot")), 1, "Pots");
        // The name is already taken, so this call must leave the first pool in place: the clones
        // below are named after Pot, not Other.
        PoolManager.Instance.CreatePrefabPool(new Template("Other", () => new SceneObject("Other")), 1, "Pots");
        var pool = PoolManager.Instance.GetPrefabPool("Pots");
        var (a, b, c) = (pool.Spawn(), pool.Spawn(new Vector2(3, 4)), pool.Spawn());
        Assert.Equal("Pot(Clone)_1", b.Name);
        Assert.Equal(new Vector2(3, 4), b.Transform.WorldPosition);
        // The objects wait as c, a, b. The second return of a must not queue it twice, and the
        // destroyed c is skipped, so the next spawns give a, then b, then another object.
        pool.Despawn(c);
        pool.Despawn(a);
        pool.Despawn(a);
        pool.Despawn(b);
        c.Destroy();
        Assert.False(a.Active);
        Assert.Same(a, pool.Spawn());
        Assert.True(a.Active);
        Assert.Same(b, pool.Spawn());
        Assert.NotSame(a, pool.Spawn());
    }
}
