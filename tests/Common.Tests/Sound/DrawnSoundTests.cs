namespace Fernhallow.Tests;

public sealed class DrawnSoundTests
{
    [Fact]
    public void Films_and_the_door_in_the_oak_bring_their_sounds_and_take_them_along()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        Assert.All(CinemaScenery.Films, film => Assert.Matches(@"^Film\w+$", Listen(game, CinemaScenery.Compose(film)))); // one, of its own
        game.Run(60, frame: 0.25f); // whatever rings after many others does so on wood
        var doors = ((string[])["Closed", "Asked", "Right", "Wrong"])
            .Select(static state => OakDoor.Compose(RectLayout.Center(400, 433)).With(new PlayClipOnEnable(state)));
        Assert.Equal(["", "Knock", "DoorOpens", "DoorShuts"], doors.Select(door => Listen(game, door)));
    }

    private static string Listen(HeadlessGame game, SceneObject scene)
    {
        var canvas = game.Spawn(Ui.Canvas("Screen", 0, scene));
        game.Run(0.5f);
        var heard = string.Join(' ', Sounds.Playing.Select(static s => s.Clip!.Name.Replace("_SFX_UI", "")));
        canvas.Destroy();
        game.Step();
        Assert.Empty(Sounds.Playing);
        return heard;
    }
}
