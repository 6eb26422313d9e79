/*
 * Checks how managers load one after another and how singletons live across scenes, restarts and
 * quitting. Each test starts its own HeadlessGame, adds objects by spawning them or loading
 * registered scenes, and then advances time with Step or Run before it asserts. The small nested
 * types expose what the tests must control: TestManager decides when it counts as loaded,
 * TestGameManager supplies the list to wait for, and TownSetup counts its calls in a static
 * property.
 */
namespace Fernhallow.Tests;

public class ManagementTests
{
    [Fact]
    public void A_manager_loads_its_dependencies_one_after_another()
    {
        using var game = new HeadlessGame();
        // Announces a log line that the destroyed manager in the list below will cause.
        game.Expect("is missing");
        var quick = new TestManager { LoadsAtOnce = true };
        var slow = new TestManager();
        var last = new TestManager { LoadsAtOnce = true };
        game.Spawn(new SceneObject("Workers") { Components = { quick, slow, last } });
        // Keeps a reference to a manager whose object is destroyed before loading begins, so the
        // list holds a dead entry between two live ones. Loading has to pass over it and still
        // reach slow.
        var gone = game.Spawn(new SceneObject("Gone") { Components = { new TestManager() } });
        gone.Destroy();
        var gameManager = new TestGameManager { Dependencies = [quick, gone.Get<TestManager>()!, slow, last] };
        game.Spawn(new SceneObject("Boss") { Components = { gameManager } });
        var finished = 0;
        gameManager.OnFinishLoading += () => finished++;

        gameManager.Initialize();
        // The second call must not start a second round of loading: the count of finished events
        // is still 1 at the end.
        gameManager.Initialize();
        Assert.True(slow.Initialized); // the first manager finished at once, so the second one started in the same frame
        // Time passes while slow keeps FinishedLoading false. The wait is reported in a single log
        // line, which names the owner of slow, and last isn't started.
        game.Run(12);
        Assert.False(last.Initialized);
        Assert.Single(game.Lines, l => l.Text.Contains("still waits for Workers"));

        // One step after slow reports that it is done, last is initialised. Because last loads at
        // once, the game manager finishes in that same step.
        slow.FinishedLoading = true;
        game.Step();
        Assert.True(last.Initialized && gameManager.FinishedLoading);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void A_manager_without_dependencies_is_loaded_when_Initialize_returns()
    {
        using var game = new HeadlessGame();
        TestGameManager.Instance.Initialize();
        Assert.True(TestGameManager.Instance.FinishedLoading);
    }

    [Fact]
    public void A_singleton_ends_with_its_scene_but_a_game_manager_survives()
    {
        using var game = new HeadlessGame();
        // The scene is registered with two factories, one for each object that it contains.
        Scenes.Register("ManagementTests.Home", () => new SceneObject("Lone") { Components = { new TestSingleton() } },
            () => new SceneObject("Boss") { Components = { new TestGameManager() } });
        Scenes.Register("ManagementTests.Away");
        Scenes.Load("ManagementTests.Home");
        game.Step();
        var singleton = TestSingleton.Instance;
        var gameManager = TestGameManager.Instance;
        Assert.Equal("Lone", singleton.Owner.Name);
        // The object was spawned as "Boss", so this name shows that the game manager now belongs
        // to an object named after its type.
        Assert.Equal(typeof(TestGameManager).FullName, gameManager.Owner.Name);

        Scenes.Load("ManagementTests.Away");
        game.Step();
        Assert.Same(gameManager, TestGameManager.Instance);
        // The old singleton went with its scene. Reading Instance again makes a new one on an
        // object of its own, whose name has the prefix checked below.
        Assert.NotSame(singleton, TestSingleton.Instance);
        Assert.Equal("(singleton) " + typeof(TestSingleton).FullName, TestSingleton.Instance.Owner.Name);
    }

    [Fact]
    public void Reading_a_singleton_allocates_no_memory()
    {
        using var game = new HeadlessGame();
        // These first reads create both instances. They must come before the measurement, or the
        // cost of creating them would be counted as well.
        Assert.True(TestSingleton.Instance.Alive() && TestGameManager.Instance.Alive());
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) _ = TestSingleton.Instance.Enabled && TestGameManager.Instance.Enabled;
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_singleton_can_be_created_after_a_restart_but_not_while_the_game_quits()
    {
        using var game = new HeadlessGame();
        Assert.NotNull(TestSingleton.Instance);
        Loop.Quit();
        // While the game quits, Instance returns null and logs a warning instead of creating an
        // object. After Restart it creates one again.
        Assert.Null(TestSingleton.Instance);
        Assert.Contains(game.Lines, l => l.Level == LogLevel.Warning && l.Text.Contains("already destroyed on application quit"));
        game.Restart();
        Assert.NotNull(TestSingleton.Instance);
    }

    [Fact]
    public void A_scene_initialiser_runs_whenever_its_scene_is_loaded()
    {
        using var game = new HeadlessGame();
        // The sceneName of the initialiser has to match the name under which the scene is
        // registered.
        Scenes.Register("ManagementTests.Town",
            () => new SceneObject("Setup") { Components = { new TownSetup { sceneName = "ManagementTests.Town" } } });
        Scenes.Load("ManagementTests.Town");
        game.Step();
        Assert.Equal(1, TownSetup.Times);
        Scenes.LoadAdditive("ManagementTests.Town");
        game.Step();
        // loading the scene a second time runs the initialiser of the new copy, and may run the old one again
        Assert.InRange(TownSetup.Times, 2, 3);
    }

    private sealed class TestSingleton : Singleton<TestSingleton>;

    private sealed class TestManager : ManagerBase
    {
        public bool LoadsAtOnce { get; init; }

        public override void Initialize()
        {
            base.Initialize();
            // Comes after the base call, so that the value of LoadsAtOnce stands whatever the base
            // method does with the flag. When it is false, a test has to set FinishedLoading
            // itself.
            FinishedLoading = LoadsAtOnce;
        }
    }

    private sealed class TestGameManager : GameManagerBase<TestGameManager>
    {
        public ManagerBase[]? Dependencies { get; init; }

        public override IReadOnlyList<ManagerBase>? ManagersToWait => Dependencies;
    }

    private sealed class TownSetup : SceneInitializer<TownSetup>
    {
        /// <summary>
        /// Times is static and belongs to no single game, so a callback is handed over here that
        /// sets it back to zero.
        /// </summary>
        private static readonly ResetAtRestart _reset = new(() => Times = 0);

        public static int Times { get; private set; }

        public override void OnLoadedHandledScene() => Times++;
    }
}
