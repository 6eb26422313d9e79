/*
 * Checks Moment, which calls waiting actions when it comes. WhenDone registers an action for a
 * component and runs it one time, at once if the moment is already done, while handlers of Came
 * run at each Come. Probes on spawned objects serve as the components that wait.
 */
namespace Fernhallow.Engine.Tests;

public class MomentTests
{
    [Fact]
    public void Whoever_waits_is_called_once_in_order_now_or_later_and_never_when_dead()
    {
        using var game = new HeadlessGame();
        var told = new List<string>();
        var (living, dying) = (new Probe(), new Probe());
        game.Spawn(new SceneObject("living") { Components = { living } });
        var doomed = game.Spawn(new SceneObject("dying") { Components = { dying } });
        var moment = new Moment();

        moment.WhenDone(living, () => told.Add("first"));
        moment.WhenDone(living, Twice);
        // The same action for the same component is kept only once, so "asked twice" is told a
        // single time.
        moment.WhenDone(living, Twice);
        moment.Came += () => told.Add("each time");
        moment.WhenDone(dying, () => told.Add("dead"));
        moment.WhenDone(living, () => moment.WhenDone(living, () => told.Add("from within")));
        moment.WhenDone(living, () => told.Add("last"));
        Assert.Empty(told);

        doomed.Destroy();
        moment.Come();
        // "from within" comes before "last": the moment already counts as done while it calls, so
        // the nested request is answered on the spot.
        Assert.Equal(["first", "asked twice", "each time", "from within", "last"], told);

        told.Clear();
        moment.WhenDone(living, () => told.Add("at once"));
        moment.WhenDone(dying, () => told.Add("dead"));
        // The actions of WhenDone were used up the first time; only the handler of Came is called
        // again.
        moment.Come();
        Assert.Equal(["at once", "each time"], told);

        void Twice() => told.Add("asked twice");
    }

    [Fact]
    public void One_that_fails_stops_nobody_and_a_saved_value_can_answer()
    {
        using var game = new HeadlessGame();
        game.Expect("no luck");
        var (isOver, told) = (false, 0);
        var listener = new Probe();
        game.Spawn(new SceneObject("a") { Components = { listener } });
        var moment = new Moment(() => isOver);
        moment.WhenDone(listener, static () => throw new InvalidOperationException("no luck"));
        moment.WhenDone(listener, () => told++);
        moment.Come();
        // A moment with a condition takes its answer from there, so IsDone stays false even after
        // Come.
        Assert.Equal((1, false), (told, moment.IsDone));
        Assert.Contains(game.Lines, static l => l.Text.StartsWith("a (", StringComparison.Ordinal)); // the log names who failed

        isOver = true;
        moment.WhenDone(listener, () => told++);
        Assert.Equal(2, told);
    }
}
