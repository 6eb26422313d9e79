/*
 * Checks ReadyEvent, which connects one-time subscribers with a normal event. Subscribe ties an
 * action to a component and calls it on the next Raise, or immediately if the event is ready,
 * whereas handlers of Occurred run on each Raise. The tests collect the calls in a list or counter
 * and compare their order and number.
 */
namespace Fernhallow.Engine.Tests;

public class ReadyEventTests
{
    [Fact]
    public void Subscribers_of_a_ready_event_are_called_once_in_order_unless_destroyed()
    {
        using var game = new HeadlessGame();
        var calls = new List<string>();
        var (living, dying) = (new Probe(), new Probe());
        game.Spawn(new SceneObject("living") { Components = { living } });
        var dyingObject = game.Spawn(new SceneObject("dying") { Components = { dying } });
        var readyEvent = new ReadyEvent();

        readyEvent.Subscribe(living, () => calls.Add("first"));
        readyEvent.Subscribe(living, Twice);
        readyEvent.Subscribe(living, Twice);
        // This handler is added between two subscribers and must also be called between them, so
        // both kinds share one order.
        readyEvent.Occurred += () => calls.Add("each time");
        readyEvent.Subscribe(dying, () => calls.Add("dead"));
        readyEvent.Subscribe(living, () => readyEvent.Subscribe(living, () => calls.Add("from within")));
        readyEvent.Subscribe(living, () => calls.Add("last"));
        Assert.Empty(calls);

        // The object is destroyed after subscribing but before Raise, so its subscriber has to be
        // checked at the time of the call.
        dyingObject.Destroy();
        readyEvent.Raise();
        Assert.Equal(["first", "asked twice", "each time", "from within", "last"], calls);

        calls.Clear();
        readyEvent.Subscribe(living, () => calls.Add("at once"));
        // Being ready doesn't help a destroyed subscriber: this action must not run at once, nor
        // on the next Raise.
        readyEvent.Subscribe(dying, () => calls.Add("dead"));
        readyEvent.Raise();
        Assert.Equal(["at once", "each time"], calls);

        void Twice() => calls.Add("asked twice");
    }

    [Fact]
    public void A_subscriber_that_throws_does_not_stop_the_others()
    {
        using var game = new HeadlessGame();
        game.Expect("no luck");
        var (isOver, calls) = (false, 0);
        var subscriber = new Probe();
        game.Spawn(new SceneObject("a") { Components = { subscriber } });
        // The function decides whether the event is ready. Raise calls the subscribers but leaves
        // IsReady false.
        var readyEvent = new ReadyEvent(() => isOver);
        readyEvent.Subscribe(subscriber, static () => throw new InvalidOperationException("no luck"));
        readyEvent.Subscribe(subscriber, () => calls++);
        readyEvent.Raise();
        Assert.Equal((1, false), (calls, readyEvent.IsReady));
        // the log names the object of the failed subscriber
        Assert.Contains(game.Lines, static l => l.Text.StartsWith("a (", StringComparison.Ordinal));

        isOver = true;
        readyEvent.Subscribe(subscriber, () => calls++);
        // 1 call came from Raise and 1 at once from the late Subscribe; the first action isn't
        // repeated.
        Assert.Equal(2, calls);
    }
}
