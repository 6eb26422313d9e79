/*
 * Tests tweens in two ways: the first test creates them directly and moves them by calling Update,
 * the others create them through TweenManager and let the game's frames move them. The end
 * callbacks write to a list, so the tests can check which tweens ended and in which order.
 */
using KVR_Framework;
using Tween = KVR_Framework.Tween;

namespace Fernhallow.Tests;

public class KitTweenTests
{
    [Fact]
    public void A_tween_reports_each_step_and_then_its_end_once()
    {
        using var game = new HeadlessGame();
        var log = new List<string>();
        var tween = new Tween(
            new Tween.Config("t", 10, 20, 2), Easings.ComputeLinear, t => log.Add($"{t.Progress}:{t.Value}"), _ => log.Add("end"));
        // Four steps of 0.5 fill the duration of 2, so the progress grows by 0.25 and the value by
        // 2.5 each time.
        for (var i = 0; i < 4; i++) tween.Update(0.5f);
        // The tween has already ended, so CallFinish must not report a second "end".
        tween.Stop(Tween.StopAction.CallFinish);
        Assert.Equal("0.25:12.5, 0.5:15, 0.75:17.5, 1:20, end", string.Join(", ", log));

        // A duration of 0 reaches the end value at the first update, and both callbacks may be
        // null.
        var instant = new Tween(new Tween.Config("t", 10, 20, 0), Easings.ComputeLinear, null, null);
        instant.Update(0.1f);
        Assert.Equal(20, instant.Value);
    }

    [Fact]
    public void A_new_tween_replaces_the_tween_with_the_same_object_and_name()
    {
        using var game = new HeadlessGame();
        var (a, b) = (game.Spawn(new SceneObject("a")), game.Spawn(new SceneObject("b")));
        var ended = new List<string>();
        Tween Move(SceneObject on, string name) =>
            TweenManager.Create(new Tween.Config(on, "move", 0, 1, 1), Easings.All.Linear, null, _ => ended.Add(name));
        var first = Move(a, "first");
        // Stops "first" without calling its end callback, while the same name on object b stays
        // independent.
        Move(a, "second");
        Move(b, "third");
        TweenManager.Delay(a, "wait", 0.5f, useUnscaledTime: true, _ => ended.Add("waited"));
        Assert.Equal(Tween.State.Stopped, first.CurrentState);

        // Scaled time stands still, so only the delay with unscaled time can end.
        Time.Scale = 0;
        game.Run(0.6f);
        Assert.Equal("waited", string.Join(", ", ended));
        Time.Scale = 1;
        TweenManager.PauseTween(b);
        game.Run(1.1f);
        Assert.Equal("waited, second", string.Join(", ", ended));
        // Finishes the tween by its name although it is still paused.
        TweenManager.StopTween("move", Tween.StopAction.CallFinish);
        Assert.Equal("waited, second, third", string.Join(", ", ended));
    }
    [Fact]
    public void A_callback_that_throws_does_not_stop_other_tweens()
    {
        using var game = new HeadlessGame();
        game.Expect("no good");
        TweenManager.Create(
            new Tween.Config("bad", 0, 1, 0.1f), Easings.All.Linear, null, static _ => throw new InvalidOperationException("no good"));
        // Lasts longer than the bad tween, so it reaches 1 only if it is still updated after the
        // exception.
        var good = TweenManager.Create(new Tween.Config("good", 0, 1, 0.2f), Easings.All.Linear, null, null);
        game.Run(0.3f);
        Assert.Equal(1, good.Value);
    }
}
