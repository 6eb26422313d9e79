namespace Fernhallow.Engine.Tests;

public class LifeCycleTests
{
    private static readonly List<string> _story = [];

    private sealed class Teller : Component
    {
        public Action<string>? Also { get; set; }

        protected override void OnCreated() => Tell("created");
        protected override void OnEnabled() => Tell("enabled");
        protected override void OnStarted() => Tell("started");
        protected override void OnFrame() => Tell("frame");
        protected override void OnLateFrame() => Tell("late");
        protected override void OnDisabled() => Tell("disabled");
        protected override void OnDestroyed() => Tell("destroyed");

        private void Tell(string what)
        {
            _story.Add($"{Owner.Name} {what}");
            Also?.Invoke(what);
        }
    }

    private static string Story()
    {
        var told = string.Join(", ", _story);
        _story.Clear();
        return told;
    }

    [Fact]
    public void Hooks_come_in_their_promised_order()
    {
        using var game = new HeadlessGame();
        _story.Clear();
        var sleeper = new SceneObject("b") { Components = { new Teller { Enabled = false } } };
        var root = new SceneObject("a") { Components = { new Teller() }, Children = { sleeper } };
        game.Step();
        Assert.Equal("", Story());

        Scenes.Add(root);
        Assert.Equal("a created, b created, a enabled", Story());

        game.Step();
        Assert.Equal("a started, a frame, a late", Story());

        sleeper.Get<Teller>()!.Enabled = true;
        root.Active = false;
        root.Active = true;
        Assert.Equal("b enabled, a disabled, b disabled, a enabled, b enabled", Story());

        game.Step();
        Assert.Equal("b started, a frame, b frame, a late, b late", Story());
    }

    [Fact]
    public void A_destroyed_object_is_absent_at_once_and_ends_before_the_frame_is_drawn()
    {
        using var game = new HeadlessGame();
        var child = new SceneObject("child") { Components = { new Teller() } };
        var root = game.Spawn(new SceneObject("root") { Children = { child } });
        game.Step();
        _story.Clear();
        child.Get<Teller>()!.Also = what =>
        {
            if (what == "frame") child.Destroy();
        };

        game.Step();

        Assert.Equal("child frame, child disabled, child destroyed", Story());
        Assert.False(child.Alive());
        Assert.Empty(root.Children);
        Assert.Null(Scenes.Find<Teller>(inactive: true));
    }

    [Fact]
    public void A_hook_that_throws_ends_alone()
    {
        using var game = new HeadlessGame();
        game.Expect("root (Fernhallow.Engine.Tests.LifeCycleTests+Teller)");
        game.Spawn(new SceneObject("root") { Components = { new Teller { Also = _ => throw new InvalidOperationException("No.") }, new Teller() } });
        _story.Clear();
        game.Step();
        Assert.Equal("root started, root started, root frame, root frame, root late, root late", Story());
    }
}
