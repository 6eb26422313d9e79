/*
 * Spawns a ParticlesUIManager with one coin template and checks the number, the path and the reuse
 * of its particles, and how ParticleUISpot finds a target by id. The start and target points are
 * set on the manager's CoinsConfig before SpawnParticles is called. The particles then fly while
 * the game runs, and the callbacks report each start and each landing.
 */
namespace Fernhallow.Tests;

public sealed class RewardParticleTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly ParticlesUIManager _manager;

    public RewardParticleTests()
    {
        // The function builds a new coin whenever the manager needs one. SpawnParticles finds the
        // template by its key "CoinParticle", not by the object's name.
        var coin = new Template("Particles/Coin",
            () => new SceneObject("Coin") { Rect = RectLayout.Center(64, 64), Components = { new Image(), new ParticleUI() } });
        _manager = new ParticlesUIManager { prefabsDictionary = { ["CoinParticle"] = coin } };
        _game.Spawn(new SceneObject("particles") { Components = { new Canvas(), _manager } });
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_large_reward_shows_six_flying_particles_that_are_reused()
    {
        var config = _manager.CoinsConfig;
        var start = new Vector2(100, 100);
        config.SetSpawnPointFromCanvasPoint(start);
        config.SetTargetPointFromCanvasPoint(new Vector2(900, 700));
        var (started, landed) = (new List<SceneObject>(), new List<SceneObject>());
        // An amount of 100 is shown by six particles. The first callback runs while a coin is
        // still at the start, the second after it was deactivated at the target.
        _manager.SpawnParticles("CoinParticle", 100, config, coin =>
        {
            Assert.True(Vector2.Distance(coin.Transform.WorldPosition, start) < 1, $"A new coin starts at {coin.Transform.WorldPosition}.");
            started.Add(coin);
        }, coin =>
        {
            Assert.False(coin.Active);
            landed.Add(coin);
        });
        _game.Run(0.5f);
        Assert.Equal(6, started.Count);
        Assert.Empty(landed);
        _game.Run(1.5f);
        Assert.Equal(6, landed.Count);
        Assert.All(landed, coin => Assert.True(Vector2.Distance(coin.Transform.WorldPosition, new Vector2(900, 700)) < 1));

        var again = new List<SceneObject>();
        // An amount of 2 gives two particles and 0 gives none. Both are objects from the first
        // round. No landing callback is passed now, so landed must stay at 6: a reused coin may
        // not keep its old callback.
        _manager.SpawnParticles("CoinParticle", 2, config, again.Add);
        _manager.SpawnParticles("CoinParticle", 0, config, again.Add);
        _game.Run(2);
        Assert.Equal(2, again.Count);
        Assert.All(again, coin => Assert.Contains(coin, started));
        Assert.Equal(6, landed.Count);
    }

    [Fact]
    public void Only_the_first_of_two_coin_targets_with_the_same_id_is_used()
    {
        _game.Expect("already");
        var first = _game.Spawn(new SceneObject("first") { Components = { new ParticleUISpot { Id = "InGameCoins" } } });
        var second = _game.Spawn(new SceneObject("second") { Components = { new ParticleUISpot { Id = "InGameCoins" } } });
        // Deactivating the rejected spot must not remove the first one, which holds the id. Once
        // the first is inactive as well, the lookup throws instead of returning null.
        second.Active = false;
        Assert.Same(first.Get<ParticleUISpot>(), ParticleUISpot.GetSpotById("InGameCoins"));
        first.Active = false;
        Assert.Throws<KeyNotFoundException>(() => ParticleUISpot.GetSpotById("InGameCoins"));
    }
}
