/*
 * Checks when coroutines continue, when they end, and when actions posted to the main thread run.
 * Runner supplies a component that can run coroutines, and the coroutines write names into _events
 * as they pass certain points. Probe.TakeEvents returns these names joined and empties the list,
 * so each check sees only what happened since the one before.
 */
namespace Fernhallow.Engine.Tests;

public class RoutineTests
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so the list starts empty.
    /// </summary>
    private readonly List<string> _events = [];

    private static Probe Runner(HeadlessGame game) => game.Spawn(new SceneObject("runner") { Components = { new Probe() } }).Get<Probe>()!;

    [Fact]
    public void A_coroutine_runs_to_its_first_wait_at_once()
    {
        using var game = new HeadlessGame();
        var routine = Runner(game).Run(Outer());
        // No frame has run yet. Waiting for Inner costs none, because Inner ends without a wait of
        // its own; only Wait.Frame holds Outer back.
        Assert.Equal("outer, inner, after", Probe.TakeEvents(_events));
        game.Step();
        Assert.Equal("end", Probe.TakeEvents(_events));
        Assert.False(routine.Running);

        IEnumerator<Wait> Outer()
        {
            _events.Add("outer");
            yield return Wait.For(Inner());
            _events.Add("after");
            yield return Wait.Frame;
            _events.Add("end");
        }

        IEnumerator<Wait> Inner()
        {
            _events.Add("inner");
            yield break;
        }
    }

    [Fact]
    public void A_wait_in_real_seconds_counts_the_full_length_of_a_slow_frame()
    {
        using var game = new HeadlessGame();
        var runner = Runner(game);
        runner.Run(After(Wait.Seconds(1), "scaled"));
        runner.Run(After(Wait.RealSeconds(1), "real"));
        // The game clock moves by no more than MaxDelta here, but the real clock by the full 1.5
        // s. Only the real wait of 1 s can be over after the two frames.
        Loop.Frame(Time.MaxDelta, realSeconds: 1.5f);
        Loop.Frame(0.1f, realSeconds: 0.1f);
        Assert.Equal("real", Probe.TakeEvents(_events));
    }

    [Fact]
    public void Each_kind_of_wait_follows_its_own_clock()
    {
        using var game = new HeadlessGame();
        // With a scale of 0 game time stands still. Real time and the end of a frame go on, but
        // there are no fixed steps.
        Time.Scale = 0;
        var ready = false;
        var runner = Runner(game);
        runner.Run(After(Wait.Seconds(0.5f), "scaled"));
        runner.Run(After(Wait.RealSeconds(0.5f), "real"));
        runner.Run(After(Wait.Until(() => ready), "condition"));
        runner.Run(After(Wait.FixedStep, "fixed"));
        runner.Run(After(Wait.EndOfFrame, "end of frame"));
        game.Run(0.49f);
        Assert.Equal("end of frame", Probe.TakeEvents(_events));
        game.Run(0.1f);
        Assert.Equal("real", Probe.TakeEvents(_events));
        ready = true;
        Time.Scale = 2;
        game.Run(0.2f);
        // At double speed 0.2 s are 0.4 s of game time, too little for the scaled wait of 0.5 s.
        // The further 0.06 s bring it to 0.52 s. Within a frame, fixed steps come before
        // conditions.
        Assert.Equal("fixed, condition", Probe.TakeEvents(_events));
        game.Run(0.06f);
        Assert.Equal("scaled", Probe.TakeEvents(_events));
    }

    [Fact]
    public void Deactivating_an_object_ends_its_coroutines_but_disabling_a_component_does_not()
    {
        using var game = new HeadlessGame();
        game.Expect("can't start");
        var runner = Runner(game);
        var routine = runner.Run(After(Wait.Seconds(1), "done"));
        runner.Enabled = false;
        game.Run(0.5f);
        Assert.True(routine.Running);
        runner.Owner.Active = false;
        // Activating the object again doesn't bring its coroutine back. The run of 1 s would
        // otherwise take it past its end, 1.5 s in total.
        runner.Owner.Active = true;
        game.Run(1);
        Assert.False(routine.Running);
        Assert.Equal("", Probe.TakeEvents(_events));

        runner.Owner.Active = false;
        // Starting on an inactive object doesn't throw. It returns a routine that isn't running
        // and logs the line expected above.
        Assert.False(runner.Run(After(Wait.Frame, "never")).Running);
    }

    [Fact]
    public void An_exception_in_a_nested_coroutine_also_ends_the_outer_one()
    {
        using var game = new HeadlessGame();
        game.Expect("runner (Fernhallow.Engine.Tests.Probe)");
        var routine = Runner(game).Run(Outer());
        game.Run(0.1f);
        Assert.False(routine.Running);
        // Outer must not continue after its wait as if Inner had ended normally, so "after" is
        // missing.
        Assert.Equal("", Probe.TakeEvents(_events));

        IEnumerator<Wait> Outer()
        {
            yield return Wait.For(Inner());
            _events.Add("after");
        }

        IEnumerator<Wait> Inner()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("No.");
        }
    }

    [Fact]
    public void Actions_posted_to_the_main_thread_run_in_the_next_frame_despite_exceptions()
    {
        using var game = new HeadlessGame();
        game.Expect("No.");
        MainThread.Post(() => throw new InvalidOperationException("No."));
        MainThread.Post(() =>
        {
            _events.Add("first");
            // An action posted while the posted ones run has to wait for the next frame, so
            // actions that post themselves again can't hold up a frame forever.
            MainThread.Post(() => _events.Add("second"));
        });
        game.Step();
        Assert.Equal("first", Probe.TakeEvents(_events));
        game.Step();
        Assert.Equal("second", Probe.TakeEvents(_events));
    }

    private IEnumerator<Wait> After(Wait wait, string name)
    {
        yield return wait;
        _events.Add(name);
    }
}
