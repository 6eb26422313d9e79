/*
 * Checks when the hooks of a component run, and in which order, while objects are added, enabled,
 * disabled, moved and destroyed. Each Probe writes its owner's name and the hook into the shared
 * list _events. A test changes the scene, advances a HeadlessGame, and compares the joined text
 * from TakeEvents. TakeEvents also empties the list, so an assertion covers only what happened
 * since the list was last emptied. Created and enabled hooks run at once for active objects,
 * whereas started, fixed, frame and late hooks wait for a step.
 */
namespace Fernhallow.Engine.Tests;

public class LifeCycleTests
{
    private readonly List<string> _events = [];

    [Fact]
    public void The_hooks_of_components_are_called_in_the_documented_order()
    {
        using var game = new HeadlessGame();
        var disabledObject = new SceneObject("b") { Components = { new Probe { Events = _events, Enabled = false } } };
        var root = new SceneObject("a") { Components = { new Probe { Events = _events } }, Children = { disabledObject } };
        // The objects exist but are not in a scene yet, so this step must not reach their
        // components.
        game.Step(0.01f);
        Assert.Equal("", TakeEvents());

        Scenes.Add(root);
        // The whole tree is created before anything is enabled. The probe of b is disabled but its
        // object is active, so it gets "created" without "enabled".
        Assert.Equal("a created, b created, a enabled", TakeEvents());

        game.Step(0.01f);
        Assert.Equal("a started, a fixed, a frame, a late", TakeEvents());

        // Switching the component on calls its hook at once. Toggling the root then reaches both
        // objects, the parent before the child, although the Active of b itself is never touched.
        disabledObject.Get<Probe>()!.Enabled = true;
        root.Active = false;
        root.Active = true;
        Assert.Equal("b enabled, a disabled, b disabled, a enabled, b enabled", TakeEvents());

        // The probe of b has been enabled three times by now but starts just once, before any
        // frame hook of this step. The fixed hook came in the second step of 0.01 and does not
        // come in this third one, so fixed steps do not follow frames one to one.
        game.Step(0.01f);
        Assert.Equal("b started, a frame, b frame, a late, b late", TakeEvents());
    }

    [Fact]
    public void An_object_that_is_added_in_OnCreated_is_created_at_once()
    {
        using var game = new HeadlessGame();
        var outer = new Probe { Events = _events };
        outer.HookCalled = hook =>
        {
            // The hook adds a child while the outer object is created but not yet enabled. The
            // child catches up completely, with "created" and "enabled", before the outer probe is
            // enabled.
            if (hook == "created") outer.Owner.Children.Add(new SceneObject("inner") { Components = { new Probe { Events = _events } } });
        };

        game.Spawn(new SceneObject("outer") { Components = { outer } });

        Assert.Equal("outer created, inner created, inner enabled, outer enabled", TakeEvents());
    }

    [Fact]
    public void A_disabled_or_inactive_component_gets_no_frames_and_starts_later()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("a") { Components = { new Probe { Events = _events } } });
        sceneObject.Active = false;
        game.Step(0.01f);
        // The object went inactive before its first step, so "started" is still owed and must come
        // after it is active again.
        Assert.Equal("a created, a enabled, a disabled", TakeEvents());

        var late = new Probe { Events = _events };
        late.HookCalled = hook =>
        {
            // The component switches itself off inside its own enabled hook. It therefore gets
            // "enabled" and "disabled" but no "started" in the step that follows.
            if (hook == "enabled") late.Enabled = false;
        };
        sceneObject.Components.Add(late);
        sceneObject.Active = true;
        game.Step(0.01f);
        // Both probes share the owner a, so their lines look alike. The new probe accounts for
        // "created", the second "enabled" and "disabled"; the rest belongs to the first one, which
        // was created earlier.
        Assert.Equal("a created, a enabled, a enabled, a disabled, a started, a fixed, a frame, a late", TakeEvents());
    }

    [Fact]
    public void A_destroyed_object_is_gone_at_once_and_gets_its_last_hooks_in_that_frame()
    {
        using var game = new HeadlessGame();
        var child = new SceneObject("child") { Components = { new Probe { Events = _events } } };
        var root = game.Spawn(new SceneObject("root") { Children = { child } });
        game.Step(0.01f);
        _events.Clear();
        child.Get<Probe>()!.HookCalled = hook =>
        {
            // HookCalled runs for every hook, including the two that the destruction causes, so
            // the code below has to be limited to the frame hook.
            if (hook != "frame") return;
            child.Destroy();
            Assert.False(child.Alive());
            Assert.Empty(root.Children);
            Assert.Null(Scenes.Find<Probe>(includeInactive: true));
            _events.Add("goes on");
        };

        game.Step(0.01f);

        // Lookups and the list of children forget the object inside the call of Destroy, but its
        // last hooks wait until the running hook has returned. There is no "child late", because
        // the object is gone by then.
        Assert.Equal("child fixed, child frame, goes on, child disabled, child destroyed", TakeEvents());
    }

    [Fact]
    public void An_object_that_was_never_active_gets_no_hooks_when_it_is_destroyed()
    {
        using var game = new HeadlessGame();
        var root = game.Spawn(new SceneObject("root")
        { Children = { new SceneObject("asleep") { Active = false, Components = { new Probe { Events = _events } } } } });
        root.Destroy();
        // Last hooks can be held back until a step, so the list would prove nothing without this
        // one.
        game.Step();
        Assert.Equal("", TakeEvents());
    }

    [Fact]
    public void A_delayed_destruction_uses_scaled_time_and_happens_even_if_its_caller_is_gone()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        var caller = game.Spawn(new SceneObject("caller") { Components = { new Probe { Events = _events } } });
        caller.Get<Probe>()!.HookCalled = hook =>
        {
            if (hook == "started") sceneObject.Destroy(after: 1);
        };
        game.Step();
        // The delay was started by a hook of this object, and it must go on without it.
        caller.Destroy();
        Time.Scale = 0.5f;
        // At half speed 1.5 seconds count as 0.75, which is less than the delay of 1. With the
        // next 0.6 it is 2.1 × 0.5 = 1.05, and the object goes.
        game.Run(1.5f);
        Assert.True(sceneObject.Alive());
        game.Run(0.6f);
        Assert.False(sceneObject.Alive());
    }

    [Fact]
    public void An_exception_in_a_hook_is_logged_and_does_not_stop_other_hooks()
    {
        using var game = new HeadlessGame();
        // The expected text has the name of the object and the full type name of the component
        // whose hook throws.
        game.Expect("root (Fernhallow.Engine.Tests.Probe)");
        game.Spawn(new SceneObject("root")
        {
            Components =
            {
                new Probe { Events = _events, HookCalled = _ => throw new InvalidOperationException("No.") },
                new Probe { Events = _events },
            },
        });
        _events.Clear();
        game.Step(0.01f);
        // Every hook appears twice: the first probe records its line before its callback throws,
        // and the second probe is still called.
        Assert.Equal("root started, root started, root frame, root frame, root late, root late", TakeEvents());
        Assert.Contains(game.Lines, l => l.Level == LogLevel.Error && l.Text.Contains("No."));
    }

    [Fact]
    public void Quitting_the_game_calls_the_hooks_for_pause_and_quit_and_destruction()
    {
        using var game = new HeadlessGame();
        game.Spawn(new SceneObject("a") { Components = { new Probe { Events = _events } } }).KeepAcrossScenes();
        game.Step(0.01f);
        _events.Clear();
        // All of these hooks run inside this call, without another step, and being kept across
        // scenes does not spare the object.
        Loop.Quit();
        Assert.Equal("a paused, a quit, a disabled, a destroyed", TakeEvents());
    }

    [Fact]
    public void The_parent_determines_the_activity_and_the_position_of_an_object()
    {
        using var game = new HeadlessGame();
        var child = new SceneObject("child") { Position = new Vector2(1, 0), Components = { new Probe { Events = _events } } };
        var parent = game.Spawn(new SceneObject("parent") { Position = new Vector2(10, 0), Children = { child } });
        // A quarter turn of the parent moves the child's offset from (1, 0) to (0, 1), so the
        // child is at (10, 0) + (0, 1) = (10, 1).
        parent.Transform.Angle = 90;
        Assert.Equal(new Vector2(10, 1), Round(child.Transform.WorldPosition));
        _events.Clear();

        // Without a parent, the child has to take over the turn and the place as its own values to
        // stay where it is.
        child.SetParent(null, keepWorld: true);
        Assert.Equal(new Vector2(10, 1), Round(child.Transform.WorldPosition));
        Assert.Equal(90, child.Transform.Angle);

        parent.Active = false;
        // The child's own Active stays true, but an inactive parent switches it off at once. The
        // move to the root and the parent's deactivation have added no events before that.
        child.SetParent(parent, keepWorld: false);
        Assert.Equal("child disabled", TakeEvents());
        Assert.True(child.Active);
        Assert.False(child.ActiveInScene);
        Assert.Null(Scenes.Find("child"));
        Assert.Same(child, Scenes.Find("child", includeInactive: true));
    }

    /// <summary>
    /// The sine and cosine of a right angle leave tiny errors in floats, which would fail an exact
    /// comparison.
    /// </summary>
    private static Vector2 Round(Vector2 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3));

    private string TakeEvents() => Probe.TakeEvents(_events);
}
