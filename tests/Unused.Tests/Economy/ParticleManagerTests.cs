/*
 * Checks two ways to fly particles over a canvas: ParticleManager, which takes them from a pool by
 * their key, and ParticleController, which makes them from a template and uses them again. The
 * tests share a canvas whose first child is the counter, so the particles are found from child
 * index 1 on. They let simulated time pass, and compare callbacks, positions and states with the
 * values expected at that moment.
 */
namespace Fernhallow.Tests;

public sealed class ParticleManagerTests : IDisposable
{
    private static readonly Vector2 _start = new(200, 200);
    private static readonly Vector2 _counter = new(1500, 900);

    private readonly HeadlessGame _game = new();
    private readonly SceneObject _canvas = new("ParticleCanvas") { Components = { new Canvas() } };

    public ParticleManagerTests()
    {
        _game.Spawn(_canvas);
        var counter = new SceneObject("Counter") { Rect = RectLayout.Center(10, 10) };
        _canvas.Children.Add(counter);
        counter.Transform.WorldPosition = _counter;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_group_of_pooled_particles_flies_to_its_target()
    {
        // The key "leaf" has to be the same in the particle, the pool and the spawn call, and
        // targetName has to match the name of the counter object.
        var leaf = new Template("Leaf", () => new SceneObject("Leaf")
        {
            Rect = RectLayout.Center(64, 64), Components =
                { new ParticleUILegacy { poolKeyName = "leaf", targetName = "Counter" } }
        });
        var pools = new PoolManager { m_PoolsPrefabs = [new PoolObject("leaf", leaf)] };
        _game.Spawn(new SceneObject("pools") { Components = { pools } });
        var manager = _game.Spawn(new SceneObject("particles") { Components = { new ParticleManager() } }).Get<ParticleManager>()!;
        var (started, landed) = (0, 0);
        manager.SpawnBunchOfUIParticles(10, "leaf", _start, () => started++, () => landed++);
        // Ten particles are requested, but the callbacks count six: three starts within the first
        // 0.25 seconds, and six starts and six landings in the end.
        _game.Run(0.25f);
        Assert.Equal((3, 0), (started, landed));
        var first = _canvas.Children[1];
        Assert.InRange(Vector2.Distance(first.Transform.WorldPosition, _start), 20, 400);
        // The particle shrinks on its way. The reference to it is kept, because its scale has to
        // be back at one in the pool, ready for the next use.
        _game.RunUntil(() => first.Transform.Scale.X < 0.55f);
        _game.Run(4);
        Assert.Equal((6, 6), (started, landed));
        Assert.Single(_canvas.Children); // only the counter is left, as all particles are back in their pool
        Assert.Equal(Vector2.One, first.Transform.Scale);

        _canvas.Child("Counter")!.Destroy();
        // Without its target the particle can't fly, but the landing is still reported, and at
        // once: 6 + 1 = 7 before another frame runs.
        _game.Expect("\"Counter\" to fly to");
        manager.SpawnBunchOfUIParticles(1, "leaf", _start, null, () => landed++);
        Assert.Equal(7, landed);
    }

    [Fact]
    public void A_particle_can_fly_straight_to_a_relative_position()
    {
        // Without a delay and with a fixed time of 1 second, the position can be calculated for
        // each moment. The point half way is at x = 150 and, with a variation of 0.2, is moved 0.2
        // × 300 = 60 to the side. This gives the slope 60 / 150 = 0.4 that is checked below.
        var spark = new ParticleUILegacy
        {
            poolKeyName = "spark", useRelativePosition = true, TargetPosition = new Vector2(300, 0), movePathType = PathType.Linear,
            movePathSpeedBase = false, movePathAnimTime = 1, movePathDelayRange = default, movePathPosVariation = new Vector2(0.2f),
            pointsConfig = [new(0.5f, 1)], scaleSpeedBased = true, scaleAnimTime = 2, endScale = Vector2.Zero,
        };
        var made = new Template("Spark", () => new SceneObject("Spark") { Rect = RectLayout.Center(8, 8), Components = { spark } });
        var pools = new PoolManager { m_PoolsPrefabs = [new PoolObject("spark", made)] };
        _game.Spawn(new SceneObject("pools") { Components = { pools } });
        var manager = _game.Spawn(new SceneObject("particles") { Components = { new ParticleManager() } }).Get<ParticleManager>()!;
        var transform = manager.GenerateUIParticle("spark", _start).Transform;
        var from = transform.WorldPosition;
        var isBack = false;
        // This is only true if the object is already inactive when the event is raised, so it
        // checks the order of the two as well.
        spark.OnFinish += (particle, then) => isBack = particle == spark && !spark.Owner.ActiveInScene;
        // InitParticle replaces the relative target with a world position, which is why
        // TargetPosition is compared with the start plus 300.
        spark.InitParticle();
        Assert.Equal(from + new Vector2(300, 0), spark.TargetPosition);
        _game.Run(0.25f);
        var movement = transform.WorldPosition - from;
        Assert.Equal(0.4f, movement.Y / movement.X, 0.01f); // the path to the point in the middle is straight
        _game.Run(0.5f);
        // The scale has shrunk from (1, 1) to 0. This change has a length of 1.4, and takes 0.7 seconds at a speed of 2 per second.
        Assert.Equal((0f, false), (transform.Scale.X, isBack));
        // Now 0.25 + 0.5 + 0.4 = 1.15 seconds have passed, which is more than the flight of 1
        // second.
        _game.Run(0.4f);
        Assert.True(isBack);
    }

    [Fact]
    public void A_group_of_curved_particles_reports_each_start_and_landing()
    {
        var coin = new Template("Coin", () => new SceneObject("Coin")
        { Rect = RectLayout.Center(64, 64), Components = { new Image(), new CurvedAnimation() } });
        var controller = new ParticleController
        { prefab = coin, CanvasRect = _canvas, ParticleTargets = [_canvas.Child("Counter")!.Transform] };
        _game.Spawn(new SceneObject("controller") { Components = { controller } });
        var log = "";
        for (var round = 0; round < 2; round++)
        {
            controller.SpawnBunch(
                3, _start, null, eParticleTarget.coins, 0.05f, () => log += "end ", () => log += "one ", () => log += "go ");
            _game.Run(0.45f);
            Assert.Equal("go go go ", log);
            _game.Run(0.5f);
            // Three coins land, but the last landing is reported as "end" in place of "one".
            Assert.Equal("go go go one one end ", log);
            log = "";
        }
        // Two rounds of three coins leave only three objects beside the counter, as the second
        // round uses the inactive coins of the first.
        Assert.Equal(4, _canvas.Children.Count);
        Assert.All(_canvas.Children.Skip(1), used => Assert.False(used.Active));
        _canvas.Active = false;
        controller.SpawnParticle(_start, null, eParticleTarget.coins, () => log += "hidden");
        _game.Run(1);
        Assert.Equal("", log);
    }

    [Fact]
    public void A_curved_particle_flies_on_the_requested_sorting_layer()
    {
        SceneryLayers.Define();
        var coin = new Template("Coin", () => new SceneObject("Coin")
        { Rect = RectLayout.Center(64, 64), Components = { new Canvas(), new Image(), new CurvedAnimation() } });
        var controller = new ParticleController
        { prefab = coin, CanvasRect = _canvas, ParticleTargets = [_canvas.Child("Counter")!.Transform] };
        _game.Spawn(new SceneObject("controller") { Components = { controller } });
        controller.TrySpawnBunchOnLayer(1, _start, null, eParticleTarget.coins, customLayer: true, SceneryLayers.UI);
        var canvas = _canvas.Children[1].Get<Canvas>()!;
        Assert.Equal(SceneryLayers.UI, canvas.SortingLayer);
        _game.Run(2);
        // The coin has landed and is used again. The layer of its last flight must not stay on it.
        controller.SpawnParticleOnLayer(_start, null, eParticleTarget.coins);
        Assert.Equal("Default", canvas.SortingLayer);
    }
}
