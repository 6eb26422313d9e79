/*
 * Checks which acts Play allows while modes are on, and when a mode ends. Play.Enter adds a mode
 * until its result is disposed, Play.Follow adds one for as long as a condition is true, and both
 * tie it to a component. Play is static, so what it answers takes in the modes of all holders
 * together.
 */
namespace Fernhallow.Tests;

public class PlayTests
{
    [Fact]
    public void Each_mode_forbids_what_it_must_and_several_add_up()
    {
        using var game = new HeadlessGame();
        var holder = game.Spawn(new SceneObject("Holder")).Add<CoroutineComponent>();
        Assert.All(Enum.GetValues<Act>(), static act => Assert.True(Play.Allows(act)));

        var story = Play.Enter(PlayMode.Story, holder);
        var placing = Play.Enter(PlayMode.Placing, holder);
        Assert.False(Play.Allows(Act.PickCrop));
        Assert.Equal(PlayMode.Story | PlayMode.Placing, Play.Modes);

        story.Dispose();
        // A second Dispose must change nothing: Placing, which is still on, has to go on
        // forbidding TapWorld. PickCrop comes back because only Story forbade it.
        story.Dispose();
        Assert.True(Play.Allows(Act.PickCrop));
        Assert.False(Play.Allows(Act.TapWorld));

        placing.Dispose();
        Assert.Equal(PlayMode.Free, Play.Modes);
    }

    [Fact]
    public void No_mode_outlives_its_component_or_the_routine_that_holds_it()
    {
        using var game = new HeadlessGame();
        game.Expect("is not active");
        var thing = game.Spawn(new SceneObject("Holder"));
        var holder = thing.Add<CoroutineComponent>();

        // Run carries the routine to its first yield at once, so Story is on before any time has
        // passed. Stop must then dispose the enumerator, or the using in Tell would never let go
        // of the mode.
        var telling = holder.Run(Tell(holder));
        Assert.True(Play.Is(PlayMode.Story));
        telling.Stop();
        Assert.False(Play.Is(PlayMode.Story));

        Play.Enter(PlayMode.Photo, holder);
        thing.Active = false;
        // The holder is inactive here, which logs the expected line. The mode must not be kept for
        // later: it would show once the holder is active again.
        Play.Enter(PlayMode.Photo, holder);
        thing.Active = true;
        Assert.Equal(PlayMode.Free, Play.Modes);

        var isHeld = true;
        Play.Follow(PlayMode.Placing, holder, () => isHeld);
        Assert.True(Play.Is(PlayMode.Placing));
        // No time runs between this and the check, so the condition has to be asked at each query
        // and not once per frame.
        isHeld = false;
        Assert.False(Play.Is(PlayMode.Placing));
        isHeld = true;
        thing.Destroy();
        Assert.Equal(PlayMode.Free, Play.Modes);
    }

    [Fact]
    public void Two_who_wait_for_a_calm_moment_come_one_after_the_other()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("Holder") { Components = { new PlayWatch() } });
        var window = thing.Add<CoroutineComponent>();
        var (isOpen, told) = (true, new List<string>());
        Play.Follow(PlayMode.Occupied, window, () => isOpen);
        thing.Add<CoroutineComponent>().Run(Begin("first"));
        thing.Add<CoroutineComponent>().Run(Begin("second"));
        game.Run(2);
        Assert.Empty(told);
        // A window's own mode doesn't disturb its own calm, and a mode named as the second
        // argument is overlooked for whoever asks.
        Assert.True(Play.IsCalmFor(window));
        Assert.True(Play.IsCalmFor(null, PlayMode.Occupied));

        isOpen = false;
        game.Run(0.2f);
        Assert.Empty(told); // the next window may be on its way
        game.Run(0.5f);
        Assert.Equal(["first"], told);
        game.Run(1);
        Assert.Equal(["first", "first ends"], told);
        game.Run(0.5f);
        Assert.Equal(["first", "first ends", "second"], told);

        IEnumerator<Wait> Begin(string name)
        {
            yield return Wait.Until(static () => Play.IsCalm);
            // Held until the routine ends, so the other one, waiting for calm, can't begin before
            // "first ends" is told.
            using var _ = Play.Enter(PlayMode.Story, window);
            told.Add(name);
            yield return Wait.Seconds(1);
            told.Add(name + " ends");
        }
    }

    [Theory]
    [InlineData(PlayMode.Free)]
    [InlineData(PlayMode.Explained)] // its next step waits for the news, and the news for the hands
    public void Hands_that_never_rest_keep_nobody_waiting_for_ever(PlayMode mode)
    {
        using var game = new HeadlessGame();
        var watch = game.Spawn(new SceneObject("Holder") { Components = { new PlayWatch() } }).Get<PlayWatch>()!;
        Play.Follow(mode, watch, static () => true);
        var patience = 0;
        // Each round is half a second with one tap, too short a pause for hands to rest 0.9
        // seconds. Only the limit on waiting can end the loop: 50 rounds make 50 / 2 = 25 seconds,
        // within the 20 to 30 asked for.
        for (var hasRested = false; !hasRested; patience++)
        {
            Assert.True(patience < 120);
            game.Tap(new Vector2(300, 300));
            game.Run(0.5f);
            hasRested = Play.HaveHandsRested(0.9f);
        }
        Assert.InRange(patience / 2, 20, 30);
    }

    private static IEnumerator<Wait> Tell(Component holder)
    {
        using (Play.Enter(PlayMode.Story, holder)) yield return Wait.Seconds(5);
    }
}
