/*
 * Checks the rules of Play, which keeps the modes now in force and tells which acts they allow.
 * Modes add up as flags, and each belongs to a component that holds it. The tests end a mode by
 * disposing its handle, by stopping the routine, by making the holder inactive or destroying it,
 * and by a condition turning false.
 */
using Fernhallow.Framework;

namespace Fernhallow.Game.Tests.Framework;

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
        // The second Dispose must change nothing: Placing was entered separately and still forbids
        // TapWorld.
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

        var telling = holder.Run(Tell(holder));
        Assert.True(Play.Is(PlayMode.Story));
        // Tell would wait 5 seconds inside its using block, so Story can only end here because
        // stopping the routine disposes the handle.
        telling.Stop();
        Assert.False(Play.Is(PlayMode.Story));

        Play.Enter(PlayMode.Photo, holder);
        thing.Active = false;
        // Entering on an inactive holder is refused with the message expected above, so no Photo
        // is left once the holder is active again.
        Play.Enter(PlayMode.Photo, holder);
        thing.Active = true;
        Assert.Equal(PlayMode.Free, Play.Modes);

        var isHeld = true;
        Play.Follow(PlayMode.Placing, holder, () => isHeld);
        Assert.True(Play.Is(PlayMode.Placing));
        isHeld = false;
        Assert.False(Play.Is(PlayMode.Placing));
        // True again, so that the condition cannot be what ends the mode; Free must come from the
        // destruction.
        isHeld = true;
        thing.Destroy();
        Assert.Equal(PlayMode.Free, Play.Modes);
    }

    private static IEnumerator<Wait> Tell(Component holder)
    {
        using (Play.Enter(PlayMode.Story, holder)) yield return Wait.Seconds(5);
    }
}
