/*
 * Checks that a pool hands out returned objects in the order of their return, skips destroyed ones
 * and makes a new one when none is left.
 */
using Fernhallow.Core;

namespace Fernhallow.Game.Tests;

public class PoolTests
{
    [Fact]
    public void What_waited_longest_comes_back_first_and_the_dead_never()
    {
        using var game = new HeadlessGame();
        PoolManager.Instance.CreatePrefabPool(new Template("Pot", () => new SceneObject("Pot")), 1, "Pots");
        PoolManager.Instance.CreatePrefabPool(new Template("Other", () => new SceneObject("Other")), 1, "Pots");
        var pool = PoolManager.Instance.GetPrefabPool("Pots");
        var (a, b, c) = (pool.Spawn(), pool.Spawn(new Vector2(3, 4)), pool.Spawn());
        // The second template under the same key has not replaced the first.
        Assert.Equal("Pot(Clone)_1", b.Name);
        Assert.Equal(new Vector2(3, 4), b.Transform.WorldPosition);
        pool.Despawn(c);
        pool.Despawn(a);
        // Returning an object twice must not queue it twice, or the last Spawn would give it out
        // again.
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
