namespace Fernhallow.Tests;

public class ManagementTests
{
    [Fact]
    public void A_manager_loads_those_it_depends_on_one_after_another()
    {
        using var game = new HeadlessGame();
        game.Expect("is missing");
        var quick = new Worker { LoadsAtOnce = true };
        var slow = new Worker();
        var last = new Worker { LoadsAtOnce = true };
        game.Spawn(new SceneObject("Workers") { Components = { quick, slow, last } });
        var gone = game.Spawn(new SceneObject("Gone") { Components = { new Worker() } });
        gone.Destroy();
        var boss = new Boss { Staff = [quick, gone.Get<Worker>()!, slow, last] };
        game.Spawn(new SceneObject("Boss") { Components = { boss } });
        var finished = 0;
        boss.OnFinishLoading += () => finished++;

        boss.Initialize();
        boss.Initialize();
        Assert.True(slow.Initialized); // the quick one cost no frame
        game.Run(12);
        Assert.False(last.Initialized);
        Assert.Single(game.Lines, l => l.Text.Contains("still waits for Workers"));

        slow.FinishedLoading = true;
        game.Step();
        Assert.True(last.Initialized && boss.FinishedLoading);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void A_manager_without_others_is_loaded_when_the_call_returns()
    {
        using var game = new HeadlessGame();
        Boss.Instance.Initialize();
        Assert.True(Boss.Instance.FinishedLoading);
    }

    [Fact]
    public void A_found_singleton_stays_with_its_scene_and_a_game_manager_survives_it()
    {
        using var game = new HeadlessGame();
        Scenes.Register("ManagementTests.Home", () => new SceneObject("Lone") { Components = { new Lone() } },
            () => new SceneObject("Boss") { Components = { new Boss() } });
        Scenes.Register("ManagementTests.Away");
        Scenes.Load("ManagementTests.Home");
        game.Step();
        var lone = Lone.Instance;
        var boss = Boss.Instance;
        Assert.Equal("Lone", lone.Owner.Name);
        Assert.Equal(typeof(Boss).FullName, boss.Owner.Name);

        Scenes.Load("ManagementTests.Away");
        game.Step();
        Assert.Same(boss, Boss.Instance);
        Assert.NotSame(lone, Lone.Instance);
        Assert.Equal("(singleton) " + typeof(Lone).FullName, Lone.Instance.Owner.Name);
    }

    [Fact]
    public void Whoever_asks_for_the_one_in_each_frame_leaves_no_garbage()
    {
        using var game = new HeadlessGame();
        Assert.True(Lone.Instance.Alive() && Boss.Instance.Alive());
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) _ = Lone.Instance.Enabled && Boss.Instance.Enabled;
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Nothing_is_made_again_while_the_game_quits_but_after_a_restart_it_is()
    {
        using var game = new HeadlessGame();
        Assert.NotNull(Lone.Instance);
        Loop.Quit();
        Assert.Null(Lone.Instance);
        Assert.Contains(game.Lines, l => l.Level == LogLevel.Warning && l.Text.Contains("already destroyed on application quit"));
        game.Restart();
        Assert.NotNull(Lone.Instance);
    }

    [Fact]
    public void A_scene_is_set_up_each_time_it_is_there()
    {
        using var game = new HeadlessGame();
        Scenes.Register("ManagementTests.Town",
            () => new SceneObject("Setup") { Components = { new TownSetup { sceneName = "ManagementTests.Town" } } });
        Scenes.Load("ManagementTests.Town");
        game.Step();
        Assert.Equal(1, TownSetup.Times);
        Scenes.LoadAdditive("ManagementTests.Town");
        game.Step();
        Assert.InRange(TownSetup.Times, 2, 3); // the second copy sets the scene up too
    }

    private sealed class Lone : Singleton<Lone>;

    private sealed class Worker : ManagerBase
    {
        public bool LoadsAtOnce { get; init; }

        public override void Initialize()
        {
            base.Initialize();
            FinishedLoading = LoadsAtOnce;
        }
    }

    private sealed class Boss : GameManagerBase<Boss>
    {
        public ManagerBase[]? Staff { get; init; }

        public override IReadOnlyList<ManagerBase>? ManagersToWait => Staff;
    }

    private sealed class TownSetup : SceneInitializer<TownSetup>
    {
        private static readonly ResetAtRestart _reset = new(() => Times = 0);

        public static int Times { get; private set; }

        public override void OnLoadedHandledScene() => Times++;
    }
}
