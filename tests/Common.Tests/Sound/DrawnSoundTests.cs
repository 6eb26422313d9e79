namespace Fernhallow.Tests;

public sealed class DrawnSoundTests
{
    [Fact]
    public void The_sounds_of_a_film_and_of_the_oak_door_stop_when_their_object_is_destroyed()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        // exactly one sound, which belongs to the film
        Assert.All(CinemaScenery.Films, film => Assert.Matches(@"^Film\w+$", Listen(game, CinemaScenery.Compose(film))));
        // after many melodic sounds, the game plays knocks on wood instead for a minute, and this pause ends that
        game.Run(60, frame: 0.25f);
        var doors = ((string[])["Closed", "Asked", "Right", "Wrong"])
            .Select(static state => OakDoor.Compose(RectLayout.Center(400, 433)).With(new PlayClipOnEnable(state)));
        Assert.Equal(["", "Knock", "DoorOpens", "DoorShuts"], doors.Select(door => Listen(game, door)));
    }

    private static string Listen(HeadlessGame game, SceneObject scene)
    {
        var canvas = game.Spawn(Ui.Canvas("Screen", 0, scene));
        game.Run(0.5f);
        var clips = string.Join(' ', Sounds.Playing.Select(static s => s.Clip!.Name.Replace("_SFX_UI", "")));
        canvas.Destroy();
        game.Step();
        Assert.Empty(Sounds.Playing);
        return clips;
    }
}
