namespace Fernhallow.Engine.Tests;

public class SubscriptionTests
{
    private static event Action? Rang;

    [Fact]
    public void What_a_component_hears_ends_with_it()
    {
        using var game = new HeadlessGame();
        var (bell, ear, idle) = (new Bell(), new Listener(), new Listener { Enabled = false });
        var thing = game.Spawn(new SceneObject("a") { Components = { ear, idle } });
        ear.Listen(() => Rang += ear.OnRang, () => Rang -= ear.OnRang);
        ear.Listen(bell, b => b.Rang += ear.OnRang, b => b.Rang -= ear.OnRang);
        ear.Listen((Bell?)null, b => b.Rang += ear.OnRang, b => b.Rang -= ear.OnRang);
        idle.Listen(() => Rang += idle.OnRang, () => Rang -= idle.OnRang);

        thing.Active = false; // no reason to stop: it was not begun while enabling
        Rang.Raise();
        bell.Ring();
        Assert.Equal((2, 1), (ear.Count, idle.Count));

        thing.Destroy();
        game.Step();
        Assert.True(Rang == null && !bell.HasListeners);
        ear.Listen(() => Rang += ear.OnRang, () => Rang -= ear.OnRang);
        Assert.Null(Rang);
    }

    [Fact]
    public void What_begins_while_enabling_ends_when_disabled_and_never_doubles()
    {
        using var game = new HeadlessGame();
        var ear = new Listener();
        ear.WhenEnabled = () => ear.Listen(() => Rang += ear.OnRang, () => Rang -= ear.OnRang);
        var thing = game.Spawn(new SceneObject("a") { Components = { ear } });

        ear.Enabled = false;
        Rang.Raise();
        Assert.Equal(0, ear.Count);
        ear.Enabled = true;
        thing.Active = false;
        thing.Active = true;
        Rang.Raise();
        Assert.Equal(1, ear.Count);

        thing.Destroy();
        game.Step();
        Assert.Null(Rang);
    }

    [Fact]
    public void Listening_can_end_earlier_and_only_once()
    {
        using var game = new HeadlessGame();
        var (ear, ends) = (new Listener(), 0);
        var thing = game.Spawn(new SceneObject("a") { Components = { ear } });
        var listening = ear.Listen(static () => { }, () => ends++);
        listening.Dispose();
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

    private sealed class Listener : Component
    {
        internal int Count { get; private set; }
        internal Action? WhenEnabled { get; set; }

        internal void OnRang() => Count++;

        protected override void OnEnabled() => WhenEnabled?.Invoke();
    }
}
