/*
 * Checks that Component.Listen ties a subscription to the life of its component. Listener counts
 * the events it gets from the static event Rang or from a Bell object. A subscription made in
 * OnEnabled ends when the component is disabled, one made elsewhere lasts until the destruction,
 * and Dispose ends either of them earlier. The tests share Rang, so a handler left behind would
 * disturb the next one.
 */
namespace Fernhallow.Engine.Tests;

public class SubscriptionTests
{
    private static event Action? Rang;

    [Fact]
    public void The_subscriptions_of_a_component_end_with_the_component()
    {
        using var game = new HeadlessGame();
        var (bell, listener, idle) = (new Bell(), new Listener(), new Listener { Enabled = false });
        var sceneObject = game.Spawn(new SceneObject("a") { Components = { listener, idle } });
        listener.Listen(() => Rang += listener.OnRang, () => Rang -= listener.OnRang);
        listener.Listen(bell, b => b.Rang += listener.OnRang, b => b.Rang -= listener.OnRang);
        // Both lambdas would fail on a null source, so Listen must not call them.
        listener.Listen((Bell?)null, b => b.Rang += listener.OnRang, b => b.Rang -= listener.OnRang);
        idle.Listen(() => Rang += idle.OnRang, () => Rang -= idle.OnRang);

        sceneObject.Active = false; // these subscriptions stay, because they were not made in OnEnabled
        Rang.Raise();
        bell.Ring();
        // Inactive listeners still count: one from Rang and one from the bell make 2, and the
        // listener that was never enabled gets the 1 from Rang.
        Assert.Equal((2, 1), (listener.Count, idle.Count));

        sceneObject.Destroy();
        // The assertions on the handlers come after a step, which gives the destruction time to
        // finish.
        game.Step();
        Assert.True(Rang == null && !bell.HasListeners);
        // A destroyed component can no longer end a subscription, so a late call must not leave
        // one.
        listener.Listen(() => Rang += listener.OnRang, () => Rang -= listener.OnRang);
        Assert.Null(Rang);
    }

    [Fact]
    public void A_subscription_made_in_OnEnabled_ends_when_the_component_is_disabled()
    {
        using var game = new HeadlessGame();
        var listener = new Listener();
        // The callback is set before the spawn, because the spawn already calls OnEnabled.
        listener.WhenEnabled = () => listener.Listen(() => Rang += listener.OnRang, () => Rang -= listener.OnRang);
        var sceneObject = game.Spawn(new SceneObject("a") { Components = { listener } });

        listener.Enabled = false;
        Rang.Raise();
        Assert.Equal(0, listener.Count);
        listener.Enabled = true;
        sceneObject.Active = false;
        sceneObject.Active = true;
        Rang.Raise();
        // OnEnabled has subscribed three times by now. The count is 1 only because each disabling
        // removed the previous handler.
        Assert.Equal(1, listener.Count);

        sceneObject.Destroy();
        game.Step();
        Assert.Null(Rang);
    }

    [Fact]
    public void A_subscription_can_be_disposed_earlier_and_ends_only_once()
    {
        using var game = new HeadlessGame();
        var (listener, ends) = (new Listener(), 0);
        var sceneObject = game.Spawn(new SceneObject("a") { Components = { listener } });
        var subscription = listener.Listen(static () => { }, () => ends++);
        subscription.Dispose();
        // Disposing twice is allowed. Neither this call nor the destruction may run the end action
        // again, so the counter stays at 1.
        subscription.Dispose();
        sceneObject.Destroy();
        game.Step();
        Assert.Equal(1, ends);
    }

    private sealed class Bell
    {
        internal event Action? Rang;

        internal bool HasListeners => Rang != null;

        internal void Ring() => Rang.Raise();
    }

    private sealed class Listener : Component
    {
        internal int Count { get; private set; }
        internal Action? WhenEnabled { get; set; }

        internal void OnRang() => Count++;

        protected override void OnEnabled() => WhenEnabled?.Invoke();
    }
}
