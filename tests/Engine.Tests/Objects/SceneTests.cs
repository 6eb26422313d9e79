/*
 * Checks loading, merging, changing and restarting scenes, and spawning objects from templates.
 * Scenes are registered as functions that create objects, and a load takes effect when the
 * HeadlessGame takes a step. Probes record the hooks in _events, which shows what a load or a
 * merge does to the objects. Registered names outlive a single test, so the restart test asks for
 * the name of the first scene.
 */
namespace Fernhallow.Engine.Tests;

public class SceneTests
{
    private readonly List<string> _events = [];

    /// <summary>
    /// Returns a function and not an object, so that each load of the scene creates an object of
    /// its own.
    /// </summary>
    private Func<SceneObject> CreateObject(string name) => () => new SceneObject(name) { Components = { new Probe { Events = _events } } };

    [Fact]
    public void A_scene_loads_up_to_90_percent_until_its_activation_is_allowed()
    {
        Scenes.Register("First", CreateObject("first"));
        Scenes.Register("Second", CreateObject("x"), CreateObject("y"));
        using var game = new HeadlessGame();
        Scenes.Load("First");
        game.Step(0.01f);
        var first = Scenes.Active!;
        _events.Clear();

        var load = Scenes.LoadAdditive("Second", holdActivation: true);
        // The load has plenty of frames to finish, but it must stop at 0.9 and create no objects
        // while it is held.
        game.Run(0.5f);
        Assert.Equal(0.9f, load.Progress);
        Assert.False(load.IsDone);
        Assert.Null(Scenes.Find("x"));
        _events.Clear();

        var log = "";
        // The handler takes the events in the middle of the step. This shows that SceneLoaded
        // comes after all created and enabled hooks, but before the first started hook and before
        // IsDone is true.
        Scenes.SceneLoaded += scene => log = $"{scene.Name} after {Probe.TakeEvents(_events)}, done {load.IsDone}";
        load.AllowActivation = true;
        game.Step(0.01f);
        Assert.Equal("Second after x created, y created, x enabled, y enabled, done False", log);
        Assert.True(load.IsDone);
        // Only the start is compared, because the frame hooks of all three objects follow in the
        // same step.
        Assert.StartsWith("x started, y started", Probe.TakeEvents(_events));

        var probe = Scenes.Find("x")!.Get<Probe>()!;
        var steps = 0;
        probe.Run(Count());
        Scenes.Active = load.Scene;
        // The merged scene was the active one, so the target has to take over that role. The
        // objects move without any hooks.
        Scenes.Merge(load.Scene, first);
        Assert.Equal("", Probe.TakeEvents(_events));
        Assert.Same(first, Scenes.Active);
        Assert.Single(Scenes.Loaded);
        game.Step();
        // Reaching 2 needs the routine to pass its first yield, so it goes on after its object has
        // moved to another scene.
        Assert.Equal(2, steps);

        IEnumerator<Wait> Count()
        {
            while (true)
            {
                steps++;
                yield return Wait.Frame;
            }
        }
    }

    [Fact]
    public void Only_objects_that_are_kept_across_scenes_survive_a_change_of_the_scene()
    {
        Scenes.Register("First", CreateObject("first"));
        Scenes.Register("Second", CreateObject("second"));
        using var game = new HeadlessGame();
        Scenes.Load("First");
        game.Step();
        game.Spawn(new SceneObject("kept")).KeepAcrossScenes();
        Scenes.Load("Second");
        game.Step();
        Assert.Null(Scenes.Find("first"));
        Assert.NotNull(Scenes.Find("kept"));
        Assert.NotNull(Scenes.Find("second"));
        Assert.Equal("Second", Scenes.Active!.Name);
    }

    [Fact]
    public void A_template_is_loaded_once_and_its_reference_spawns_an_object_one_frame_later()
    {
        Resources.Register(new Template("Things/Pot", () => new SceneObject("Pot") { Components = { new Probe { Events = _events } } }));
        using var game = new HeadlessGame();
        var template = Resources.Load<Template>("Things/Pot")!;
        Assert.Same(template, Resources.Load<Template>("Things/Pot"));
        // A name that belongs to a resource of another type gives null and not an exception.
        Assert.Null(Resources.Load<DataAsset>("Things/Pot"));
        Assert.NotNull(template.Get<Probe>());
        // The components of a template can be read, but no hook runs for it, not even "created".
        Assert.Equal("", Probe.TakeEvents(_events));

        SceneObject? spawned = null;
        new TemplateReference("Things/Pot").Instantiate(null, pot => spawned = pot);
        // The callback never runs inside Instantiate, so callers cannot rely on the object until
        // the next step.
        Assert.Null(spawned);
        game.Step();
        Assert.Equal("Pot(Clone)", spawned!.Name);
        TemplateReference.Release(spawned);
        Assert.False(spawned.Alive());
    }

    [Fact]
    public void A_restart_destroys_all_objects_and_loads_the_first_scene()
    {
        using var game = new HeadlessGame();
        Scenes.Register("Zero", CreateObject("zero"));
        Assert.True(Scenes.IsKnown("Zero"));
        // Other tests in this process may have registered scenes earlier, so the first scene need
        // not be "Zero".
        var zero = Scenes.NameOf(0);
        game.Spawn(new SceneObject("kept") { Components = { new Probe { Events = _events } } }).KeepAcrossScenes();
        game.Step(0.01f);
        var ticks = 0;
        Scenes.Find("kept")!.Get<Probe>()!.Run(Tick());
        // The routine and the tween raise the same counter, so one comparison shows that the
        // restart stops both.
        Tweens.To(null, () => 0f, _ => ticks++, 1, 10);
        Time.Scale = 3;
        _events.Clear();
        Preferences.Set("restart", "before");
        Loop.Restart();
        // This value is set between the request and the restart itself, and must be dropped.
        // Values set before the request or after the restart are kept.
        Preferences.Set("restart", "after");
        var before = ticks;

        game.Step(0.01f);

        Assert.Equal("before", Preferences.GetText("restart"));
        // The first scene may bring probes of its own, whose events would follow these two.
        Assert.Equal("kept disabled, kept destroyed", string.Join(", ", _events.Take(2)));
        Assert.Equal(before, ticks);
        Assert.Equal(1, Time.Scale);
        Assert.True(Loop.IsRestart);
        Assert.Null(Scenes.Find("kept"));
        Assert.Equal(zero, Scenes.Active!.Name);
        Preferences.Set("restart", "now");
        Assert.Equal("now", Preferences.GetText("restart"));

        IEnumerator<Wait> Tick()
        {
            while (true)
            {
                ticks++;
                yield return Wait.Frame;
            }
        }
    }
}
