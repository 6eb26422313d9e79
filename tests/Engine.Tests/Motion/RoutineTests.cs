namespace Fernhallow.Engine.Tests;

public class RoutineTests
{
    private readonly List<string> _events = [];

    private static Probe Runner(HeadlessGame game) => game.Spawn(new SceneObject("runner") { Components = { new Probe() } }).Get<Probe>()!;

    [Fact]
    public void The_first_segment_and_nested_steps_without_a_wait_cost_no_frame()
    {
        using var game = new HeadlessGame();
        var routine = Runner(game).Run(Outer());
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
    public void Real_seconds_pass_in_a_frame_that_counts_as_a_short_one()
    {
        using var game = new HeadlessGame();
        var runner = Runner(game);
        runner.Run(After(Wait.Seconds(1), "scaled"));
        runner.Run(After(Wait.RealSeconds(1), "real"));
        Loop.Frame(Time.MaxDelta, realSeconds: 1.5f);
        Loop.Frame(0.1f, realSeconds: 0.1f);
        Assert.Equal("real", Probe.TakeEvents(_events));
    }

    [Fact]
    public void Waits_follow_their_clock()
    {
        using var game = new HeadlessGame();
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
        Assert.Equal("fixed, condition", Probe.TakeEvents(_events));
        game.Run(0.06f);
        Assert.Equal("scaled", Probe.TakeEvents(_events));
    }

    [Fact]
    public void A_routine_ends_with_its_objects_activity_but_not_with_its_component()
    {
        using var game = new HeadlessGame();
        game.Expect("can't start");
        var runner = Runner(game);
        var routine = runner.Run(After(Wait.Seconds(1), "done"));
        runner.Enabled = false;
        game.Run(0.5f);
        Assert.True(routine.Running);
        runner.Owner.Active = false;
        runner.Owner.Active = true;
        game.Run(1);
        Assert.False(routine.Running);
        Assert.Equal("", Probe.TakeEvents(_events));

        runner.Owner.Active = false;
        Assert.False(runner.Run(After(Wait.Frame, "never")).Running);
    }

    [Fact]
    public void A_step_that_throws_ends_all_that_wait_for_it()
    {
        using var game = new HeadlessGame();
        game.Expect("runner (Fernhallow.Engine.Tests.Probe)");
        var routine = Runner(game).Run(Outer());
        game.Run(0.1f);
        Assert.False(routine.Running);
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
    public void Work_from_other_threads_runs_in_the_next_frame_and_one_fault_stops_no_other()
    {
        using var game = new HeadlessGame();
        game.Expect("No.");
        MainThread.Post(() => throw new InvalidOperationException("No."));
        MainThread.Post(() =>
        {
            _events.Add("first");
            MainThread.Post(() => _events.Add("second"));
        });
        game.Step();
        Assert.Equal("first", Probe.TakeEvents(_events));
        game.Step();
        Assert.Equal("second", Probe.TakeEvents(_events));
    }

    private IEnumerator<Wait> After(Wait wait, string what)
    {
        yield return wait;
        _events.Add(what);
    }
}
