/*
 * Checks when the pair of actions given to Listen begins and ends for a component. Ear counts what
 * it hears, from the static event Rang or from a Bell, and the tests look at the count and at
 * whether the event still has handlers. Rang is shared by the tests, so each of them must leave it
 * null.
 */
namespace Fernhallow.Engine.Tests;

public class ListenTests
{
    private static event Action? Rang;

    [Fact]
    public void What_a_component_hears_ends_with_it()
    {
        using var game = new HeadlessGame();
        var (bell, ear, idle) = (new Bell(), new Ear(), new Ear { Enabled = false });
        var thing = game.Spawn(new SceneObject("a") { Components = { ear, idle } });
        ear.Listen(() => Rang += ear.Hear, () => Rang -= ear.Hear);
        ear.Listen(bell, b => b.Rang += ear.Hear, b => b.Rang -= ear.Hear);
        // A source that is null must be skipped without a call of the actions, since both would
        // dereference it.
        ear.Listen((Bell?)null, b => b.Rang += ear.Hear, b => b.Rang -= ear.Hear);
        idle.Listen(() => Rang += idle.Hear, () => Rang -= idle.Hear);

        thing.Active = false; // no reason to stop: it was not begun while enabling
        Rang.Raise();
        bell.Ring();
        // The ear hears Rang and the bell once each, which makes 2. The other ear hears Rang
        // although it was disabled from the start.
        Assert.Equal((2, 1), (ear.Heard, idle.Heard));

        thing.Destroy();
        game.Step();
        Assert.True(Rang == null && !bell.HasListeners);
        // Listening after the destruction must leave no handler behind, because nothing would end
        // it any more.
        ear.Listen(() => Rang += ear.Hear, () => Rang -= ear.Hear);
        Assert.Null(Rang);
    }

    [Fact]
    public void What_begins_while_enabling_ends_when_disabled_and_never_doubles()
    {
        using var game = new HeadlessGame();
        var ear = new Ear();
        ear.WhenEnabled = () => ear.Listen(() => Rang += ear.Hear, () => Rang -= ear.Hear);
        var thing = game.Spawn(new SceneObject("a") { Components = { ear } });

        ear.Enabled = false;
        // The handler is gone and Rang is null here, so Raise has to accept an event without
        // handlers.
        Rang.Raise();
        Assert.Equal(0, ear.Heard);
        ear.Enabled = true;
        thing.Active = false;
        thing.Active = true;
        Rang.Raise();
        // The ear was enabled three times: by the spawn, by Enabled and by Active. If disabling
        // did not end the listening, the count would be 3.
        Assert.Equal(1, ear.Heard);

        thing.Destroy();
        game.Step();
        Assert.Null(Rang);
    }

    [Fact]
    public void Listening_can_end_earlier_and_only_once()
    {
        using var game = new HeadlessGame();
        var (ear, ends) = (new Ear(), 0);
        var thing = game.Spawn(new SceneObject("a") { Components = { ear } });
        var listening = ear.Listen(static () => { }, () => ends++);
        listening.Dispose();
        // The end action must not run again here, nor when the component is destroyed below.
        listening.Dispose();
        thing.Destroy();
        game.Step();
        Assert.Equal(1, ends);
    }

    private sealed class Bell
    {
        internal event Action? Rang;

        internal bool HasListeners => Rang != null;

        internal void Ring() => Rang.Raise();
    }

    private sealed class Ear : Component
    {
        internal int Heard { get; private set; }
        internal Action? WhenEnabled { get; set; }

        internal void Hear() => Heard++;

        protected override void OnEnabled() => WhenEnabled?.Invoke();
    }
}
