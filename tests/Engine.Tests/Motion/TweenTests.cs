namespace Fernhallow.Engine.Tests;

public class TweenTests
{
    [Fact]
    public void The_start_value_is_read_when_the_delay_has_passed()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        var begun = false;
        thing.Transform.MoveXTo(10, 1, delay: 1).With(Ease.Linear).OnStart(() => begun = true);
        game.Run(0.9f);
        Assert.False(begun);
        thing.Position = new Vector2(4, 0);
        game.Run(0.6f);
        Assert.InRange(thing.Position.X, 6.9f, 7.1f);
        game.Run(0.5f);
        Assert.Equal(10, thing.Position.X);
    }

    [Fact]
    public void No_duration_sets_the_end_at_once_but_completes_in_the_next_step()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        var done = false;
        thing.Transform.ScaleTo(3, 0).OnComplete(() => done = true);
        Assert.Equal(3, thing.Transform.Scale.X);
        Assert.False(done);
        game.Step();
        Assert.True(done);
    }

    [Fact]
    public void An_inactive_target_goes_on_and_a_destroyed_one_ends_in_silence()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        var done = false;
        var tween = thing.Transform.MoveXTo(1, 1).OnComplete(() => done = true);
        thing.Active = false;
        game.Run(0.5f);
        Assert.True(thing.Position.X > 0);
        thing.Destroy();
        game.Run(1);
        Assert.False(done);
        Assert.False(tween.Running);
    }

    [Fact]
    public void Kill_stops_by_target_or_tag_and_completes_on_request()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        var done = 0;
        thing.Transform.MoveXTo(1, 1).OnComplete(() => done++);
        thing.Transform.ScaleTo(5, 1).Tag(thing).OnComplete(() => done++);
        Tweens.Kill(thing);
        game.Run(0.5f);
        Assert.Equal(1, thing.Transform.Scale.X);
        Assert.True(thing.Position.X is > 0 and < 1);
        Tweens.Kill(thing.Transform, complete: true);
        Assert.Equal(1, thing.Position.X);
        Assert.Equal(1, done);
    }

    [Theory]
    [InlineData(350, 10, 0.5f, 360)]
    [InlineData(10, 350, 0.5f, 0)]
    [InlineData(0, 90, 1, 90)]
    public void A_turn_takes_the_shorter_way(float from, float to, float seconds, float expected)
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        thing.Transform.Angle = from;
        thing.Transform.TurnTo(to, 1).With(Ease.Linear);
        game.Run(seconds);
        Assert.Equal(expected, thing.Transform.Angle, 0.5f);
    }

    [Fact]
    public void Loops_go_back_and_forth_and_speed_replaces_duration()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        thing.Transform.MoveXTo(1, 1).With(Ease.Linear).Loop(backAndForth: true, times: 2);
        game.Run(1.5f);
        Assert.Equal(0.5f, thing.Position.X, 0.02f);
        game.Run(0.6f);
        Assert.Equal(0, thing.Position.X);
        thing.Transform.MoveXTo(10, 5).With(Ease.Linear).BySpeed();
        game.Run(1);
        Assert.Equal(5, thing.Position.X, 0.1f);
    }

    [Fact]
    public void A_sequence_reads_each_start_in_turn_and_keeps_its_total_time()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("thing"));
        var story = new List<string>();
        Tweens.Sequence()
            .Append(() => thing.Transform.MoveXTo(1, 0.5f))
            .Join(() => thing.Transform.MoveYTo(1, 0.25f))
            .Interval(0.5f)
            .Call(() => story.Add($"at {thing.Position}"))
            .Append(() => thing.Transform.MoveXTo(0, 0.5f))
            .OnComplete(() => story.Add("end"));
        game.Run(0.98f);
        Assert.Empty(story);
        game.Run(0.04f);
        Assert.Equal("at <1, 1>", Assert.Single(story));
        game.Run(0.5f);
        Assert.Equal(2, story.Count);
    }

    [Fact]
    public void Listeners_are_called_in_order_past_faults_and_the_dead()
    {
        using var game = new HeadlessGame();
        game.Expect("No.");
        var story = new List<string>();
        var probe = game.Spawn(new SceneObject("probe") { Active = false, Components = { new Listener(story) } }).Get<Listener>()!;
        Action<int>? happened = null;
        happened += n => story.Add($"a{n}");
        happened += _ => throw new InvalidOperationException("No.");
        happened += probe.OnEvent;
        happened.Raise(1);
        probe.Owner.Destroy();
        happened.Raise(2);
        Assert.Equal("a1, heard 1, a2", string.Join(", ", story));
    }

    private sealed class Listener(List<string> story) : Component
    {
        internal void OnEvent(int n) => story.Add($"heard {n}");
    }
}
