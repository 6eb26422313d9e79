/*
 * Checks tweens of position, scale and angle, sequences of them, and the Raise extension for
 * events. The tests start a tween on a spawned object, let game time pass with Run and compare the
 * value with the one expected at that time. Linear easing is set where a value in the middle is
 * compared closely, because only then is half the time also half the way.
 */
namespace Fernhallow.Engine.Tests;

public class TweenTests
{
    [Fact]
    public void A_tween_reads_its_start_value_after_its_delay()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        var begun = false;
        sceneObject.Transform.MoveXTo(10, 1, delay: 1).With(Ease.Linear).OnStart(() => begun = true);
        game.Run(0.9f);
        Assert.False(begun);
        // The object moves during the delay. At 1.5 s the tween is halfway from 4 to 10, which is
        // 7; with the start value read at creation it would be 5.
        sceneObject.Position = new Vector2(4, 0);
        game.Run(0.6f);
        Assert.InRange(sceneObject.Position.X, 6.9f, 7.1f);
        game.Run(0.5f);
        Assert.Equal(10, sceneObject.Position.X);
    }

    [Fact]
    public void A_tween_without_a_duration_sets_its_end_value_at_once_and_completes_a_frame_later()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        var done = false;
        sceneObject.Transform.ScaleTo(3, 0).OnComplete(() => done = true);
        Assert.Equal(3, sceneObject.Transform.Scale.X);
        // The callback waits for a frame, so code can still attach it after the value has been
        // set.
        Assert.False(done);
        game.Step();
        Assert.True(done);
    }

    [Fact]
    public void A_tween_continues_if_its_target_is_inactive_and_ends_if_its_target_is_destroyed()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        var done = false;
        var tween = sceneObject.Transform.MoveXTo(1, 1).OnComplete(() => done = true);
        sceneObject.Active = false;
        game.Run(0.5f);
        Assert.True(sceneObject.Position.X > 0);
        sceneObject.Destroy();
        game.Run(1);
        Assert.False(done);
        Assert.False(tween.Running);
    }

    [Fact]
    public void Kill_stops_the_tweens_of_a_target_or_tag_and_can_complete_them()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        var done = 0;
        sceneObject.Transform.MoveXTo(1, 1).OnComplete(() => done++);
        sceneObject.Transform.ScaleTo(5, 1).Tag(sceneObject).OnComplete(() => done++);
        // This matches the tag and not the target, since the tweens belong to the Transform. Only
        // the scale tween ends, before its first frame and without its callback.
        Tweens.Kill(sceneObject);
        game.Run(0.5f);
        Assert.Equal(1, sceneObject.Transform.Scale.X);
        Assert.True(sceneObject.Position.X is > 0 and < 1);
        // With complete the move jumps to its end value and its callback runs, which is the single
        // call counted below.
        Tweens.Kill(sceneObject.Transform, complete: true);
        Assert.Equal(1, sceneObject.Position.X);
        Assert.Equal(1, done);
    }

    /// <summary>
    /// From 350 to 10 the short way is +20, so halfway is 360 and not 0: the angle isn't wrapped.
    /// From 10 to 350 it is -20, so halfway is 0.
    /// </summary>
    [Theory]
    [InlineData(350, 10, 0.5f, 360)]
    [InlineData(10, 350, 0.5f, 0)]
    [InlineData(0, 90, 1, 90)]
    public void A_rotation_takes_the_shorter_direction(float from, float to, float seconds, float expected)
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        sceneObject.Transform.Angle = from;
        sceneObject.Transform.TurnTo(to, 1).With(Ease.Linear);
        game.Run(seconds);
        Assert.Equal(expected, sceneObject.Transform.Angle, 0.5f);
    }

    [Fact]
    public void A_tween_can_loop_back_and_forth_and_can_have_a_speed_instead_of_a_duration()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        // Two passes of 1 s each, there and back. At 1.5 s the object is halfway back, and after 2
        // s it rests at its start.
        sceneObject.Transform.MoveXTo(1, 1).With(Ease.Linear).Loop(backAndForth: true, times: 2);
        game.Run(1.5f);
        Assert.Equal(0.5f, sceneObject.Position.X, 0.02f);
        game.Run(0.6f);
        Assert.Equal(0, sceneObject.Position.X);
        // With BySpeed the 5 means units per second, so 10 units take 2 s and 1 s brings it to 5.
        sceneObject.Transform.MoveXTo(10, 5).With(Ease.Linear).BySpeed();
        game.Run(1);
        Assert.Equal(5, sceneObject.Position.X, 0.1f);
    }

    [Fact]
    public void A_sequence_runs_its_tweens_one_after_another_in_the_expected_time()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("thing"));
        var log = new List<string>();
        Tweens.Sequence()
            .Append(() => sceneObject.Transform.MoveXTo(1, 0.5f))
            .Join(() => sceneObject.Transform.MoveYTo(1, 0.25f))
            .Interval(0.5f)
            .Call(() => log.Add($"at {sceneObject.Position}"))
            .Append(() => sceneObject.Transform.MoveXTo(0, 0.5f))
            .OnComplete(() => log.Add("end"));
        // Join runs beside the tween before it and adds no time, so the call is due at 0.5 + 0.5 =
        // 1 s. The checks at 0.98 s and 1.02 s enclose it, and the last move ends at 1.5 s.
        game.Run(0.98f);
        Assert.Empty(log);
        game.Run(0.04f);
        Assert.Equal("at <1, 1>", Assert.Single(log));
        game.Run(0.5f);
        Assert.Equal(2, log.Count);
    }

    [Fact]
    public void Raise_calls_the_remaining_handlers_after_an_exception_but_no_handler_of_a_destroyed_object()
    {
        using var game = new HeadlessGame();
        game.Expect("No.");
        var log = new List<string>();
        var probe = game.Spawn(new SceneObject("probe") { Active = false, Components = { new Listener(log) } }).Get<Listener>()!;
        Action<int>? happened = null;
        happened += n => log.Add($"a{n}");
        happened += _ => throw new InvalidOperationException("No.");
        // A method group has the component itself as the Target of the delegate, which a lambda
        // would hide behind a closure. The object is inactive but still hears the event; only
        // destroying it ends that.
        happened += probe.OnEvent;
        happened.Raise(1);
        probe.Owner.Destroy();
        happened.Raise(2);
        Assert.Equal("a1, heard 1, a2", string.Join(", ", log));
    }

    private sealed class Listener(List<string> log) : Component
    {
        internal void OnEvent(int n) => log.Add($"heard {n}");
    }
}
