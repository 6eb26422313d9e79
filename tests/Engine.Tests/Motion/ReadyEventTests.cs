namespace Fernhallow.Engine.Tests;

public class ReadyEventTests
{
    [Fact]
    public void Whoever_waits_is_called_once_in_order_now_or_later_and_never_when_dead()
    {
        using var game = new HeadlessGame();
        var told = new List<string>();
        var (living, dying) = (new Probe(), new Probe());
        game.Spawn(new SceneObject("living") { Components = { living } });
        var doomed = game.Spawn(new SceneObject("dying") { Components = { dying } });
        var moment = new ReadyEvent();

        moment.Subscribe(living, () => told.Add("first"));
        moment.Subscribe(living, Twice);
        moment.Subscribe(living, Twice);
        moment.Occurred += () => told.Add("each time");
        moment.Subscribe(dying, () => told.Add("dead"));
        moment.Subscribe(living, () => moment.Subscribe(living, () => told.Add("from within")));
        moment.Subscribe(living, () => told.Add("last"));
        Assert.Empty(told);

        doomed.Destroy();
        moment.Raise();
        Assert.Equal(["first", "asked twice", "each time", "from within", "last"], told);

        told.Clear();
        moment.Subscribe(living, () => told.Add("at once"));
        moment.Subscribe(dying, () => told.Add("dead"));
        moment.Raise();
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
        var moment = new ReadyEvent(() => isOver);
        moment.Subscribe(listener, static () => throw new InvalidOperationException("no luck"));
        moment.Subscribe(listener, () => told++);
        moment.Raise();
        Assert.Equal((1, false), (told, moment.IsReady));
        Assert.Contains(game.Lines, static l => l.Text.StartsWith("a (", StringComparison.Ordinal)); // the log names who failed

        isOver = true;
        moment.Subscribe(listener, () => told++);
        Assert.Equal(2, told);
    }
}
