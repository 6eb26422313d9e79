namespace Fernhallow.Tests;

public class RevealSceneryTests
{
    [Theory]
    [InlineData("Maleta_Open_1", "Suitcase", "Gift")]
    [InlineData("Gift_Open_1", "Gift", "Suitcase")]
    public void A_box_opens_and_shows_its_piece_before_the_clip_ends(string clip, string shown, string hidden)
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        Scenes.Add(Ui.Canvas("Screen", 0, RevealScenery.Compose(TableFile.Read("reveal-colors")[0])));
        var opening = Scenes.Find("Opening")!;
        var animator = opening.Get<Animator>()!;
        var shows = 0;
        animator.OperationCalled += (operation, _) => shows += operation == "RevealItemInAnimation" ? 1 : 0;

        animator.Play(clip);
        game.Run(seconds: 1.6f);
        Assert.Equal(0, shows);
        Assert.True(opening.Child(shown)!.Active);
        Assert.False(opening.Child(hidden)!.Active);
        game.Run(seconds: 0.2f);
        Assert.Equal(1, shows);
        game.Run(seconds: 10);
        Assert.Equal(1, shows);
        Assert.True(opening.Child(shown)!.Active);
    }

    [Theory]
    [InlineData(3840, 1080)]
    [InlineData(800, 1080)]
    public void The_rays_turn_without_leaving_a_corner_of_the_window(int width, int height)
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        Screen.SetSize(width, height, 1);
        Scenes.Add(Ui.Canvas("Screen", 0, RevealScenery.Compose(TableFile.Read("reveal-colors")[0])));
        Scenes.Find("Opening")!.Get<Animator>()!.Play("Gift_Open_1");
        var rays = Scenes.Find("Opening")!.Child("RayLights")!.Transform;
        Vector2[] corners = [default, new(width, 0), new(0, height), new(width, height)];
        for (var i = 0; i < 24; i++)
        {
            game.Run(seconds: 0.5f);
            Assert.All(corners, corner => Assert.True(rays.Bounds.Contains(rays.FromScreen(corner)), $"{corner} at {rays.Angle}°"));
        }
        Assert.NotEqual(0, rays.Angle);
    }

    [Fact]
    public void Clips_move_only_what_the_scenery_has()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        foreach (var row in TableFile.Read("reveal-colors"))
        {
            var opening = RevealScenery.Compose(row).Child("Opening")!;
            var paths = opening.Get<Animator>()!.Machine!.States.SelectMany(static s => s.Clip.Tracks).Select(static t =>
                t.Path).Distinct();
            Assert.All(paths, path => Assert.NotNull(opening.Child(path)));
        }
    }
}
