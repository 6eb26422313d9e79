namespace Fernhallow.Engine.Tests;

public class LifeCycleTests
{
    private readonly List<string> _story = [];

    [Fact]
    public void Hooks_come_in_their_promised_order()
    {
        using var game = new HeadlessGame();
        var sleeper = new SceneObject("b") { Components = { new Probe { Story = _story, Enabled = false } } };
        var root = new SceneObject("a") { Components = { new Probe { Story = _story } }, Children = { sleeper } };
        game.Step(0.01f);
        Assert.Equal("", Told());

        Scenes.Add(root);
        Assert.Equal("a created, b created, a enabled", Told());

        game.Step(0.01f);
        Assert.Equal("a started, a fixed, a frame, a late", Told());

        sleeper.Get<Probe>()!.Enabled = true;
        root.Active = false;
        root.Active = true;
        Assert.Equal("b enabled, a disabled, b disabled, a enabled, b enabled", Told());

        game.Step(0.01f);
        Assert.Equal("b started, a frame, b frame, a late, b late", Told());
    }

    [Fact]
    public void What_a_created_hook_makes_wakes_inside_the_call()
    {
        using var game = new HeadlessGame();
        var outer = new Probe { Story = _story };
        outer.Also = what =>
        {
            if (what == "created") outer.Owner.Children.Add(new SceneObject("inner") { Components = { new Probe { Story = _story } } });
        };

        game.Spawn(new SceneObject("outer") { Components = { outer } });

        Assert.Equal("outer created, inner created, inner enabled, outer enabled", Told());
    }

    [Fact]
    public void A_disabled_or_inactive_component_starts_later_and_gets_no_frame_before()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("a") { Components = { new Probe { Story = _story } } });
        thing.Active = false;
        game.Step(0.01f);
        Assert.Equal("a created, a enabled, a disabled", Told());

        var late = new Probe { Story = _story };
        late.Also = what =>
        {
            if (what == "enabled") late.Enabled = false;
        };
        thing.Components.Add(late);
        thing.Active = true;
        game.Step(0.01f);
        Assert.Equal("a created, a enabled, a enabled, a disabled, a started, a fixed, a frame, a late", Told());
    }

    [Fact]
    public void A_destroyed_object_is_absent_at_once_and_ends_before_the_frame_is_drawn()
    {
        using var game = new HeadlessGame();
        var child = new SceneObject("child") { Components = { new Probe { Story = _story } } };
        var root = game.Spawn(new SceneObject("root") { Children = { child } });
        game.Step(0.01f);
        _story.Clear();
        child.Get<Probe>()!.Also = what =>
        {
            if (what != "frame") return;
            child.Destroy();
            Assert.False(child.Alive());
            Assert.Empty(root.Children);
            Assert.Null(Scenes.Find<Probe>(inactive: true));
            _story.Add("goes on");
        };

        game.Step(0.01f);

        Assert.Equal("child fixed, child frame, goes on, child disabled, child destroyed", Told());
    }

    [Fact]
    public void What_never_woke_gets_no_last_hooks()
    {
        using var game = new HeadlessGame();
        var root = game.Spawn(new SceneObject("root")
        { Children = { new SceneObject("asleep") { Active = false, Components = { new Probe { Story = _story } } } } });
        root.Destroy();
        game.Step();
        Assert.Equal("", Told());
    }

    [Fact]
    public void A_late_destruction_counts_scaled_time_and_outlives_its_caller()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        var caller = game.Spawn(new SceneObject("caller") { Components = { new Probe { Story = _story } } });
        caller.Get<Probe>()!.Also = what =>
        {
            if (what == "started") thing.Destroy(after: 1);
        };
        game.Step();
        caller.Destroy();
        Time.Scale = 0.5f;
        game.Run(1.5f);
        Assert.True(thing.Alive());
        game.Run(0.6f);
        Assert.False(thing.Alive());
    }

    [Fact]
    public void A_hook_that_throws_ends_alone_and_is_logged_with_its_object()
    {
        using var game = new HeadlessGame();
        game.Expect("root (Fernhallow.Engine.Tests.Probe)");
        game.Spawn(new SceneObject("root")
        {
            Components =
            {
                new Probe { Story = _story, Also = _ => throw new InvalidOperationException("No.") },
                new Probe { Story = _story },
            },
        });
        _story.Clear();
        game.Step(0.01f);
        Assert.Equal("root started, root started, root frame, root frame, root late, root late", Told());
        Assert.Contains(game.Lines, l => l.Level == LogLevel.Error && l.Text.Contains("No."));
    }

    [Fact]
    public void The_way_out_is_pause_quit_and_the_last_hooks()
    {
        using var game = new HeadlessGame();
        game.Spawn(new SceneObject("a") { Components = { new Probe { Story = _story } } }).KeepAcrossScenes();
        game.Step(0.01f);
        _story.Clear();
        Loop.Quit();
        Assert.Equal("a paused, a quit, a disabled, a destroyed", Told());
    }

    [Fact]
    public void Parents_decide_activity_and_placement()
    {
        using var game = new HeadlessGame();
        var child = new SceneObject("child") { Position = new Vector2(1, 0), Components = { new Probe { Story = _story } } };
        var parent = game.Spawn(new SceneObject("parent") { Position = new Vector2(10, 0), Children = { child } });
        parent.Transform.Angle = 90;
        Assert.Equal(new Vector2(10, 1), Round(child.Transform.WorldPosition));
        _story.Clear();

        child.SetParent(null, keepWorld: true);
        Assert.Equal(new Vector2(10, 1), Round(child.Transform.WorldPosition));
        Assert.Equal(90, child.Transform.Angle);

        parent.Active = false;
        child.SetParent(parent, keepWorld: false);
        Assert.Equal("child disabled", Told());
        Assert.True(child.Active);
        Assert.False(child.ActiveInScene);
        Assert.Null(Scenes.Find("child"));
        Assert.Same(child, Scenes.Find("child", inactive: true));
    }

    private static Vector2 Round(Vector2 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3));

    private string Told() => Probe.Read(_story);
}
