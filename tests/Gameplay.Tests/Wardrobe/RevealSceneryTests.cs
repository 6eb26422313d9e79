/*
 * Composes the scenery for an opening box from rows of the reveal-colors table and checks it in a
 * headless game. Two tests play a clip and look at the scene after set stretches of game time. The
 * last one plays nothing and compares the animation tracks with the objects.
 */
namespace Fernhallow.Tests;

public class RevealSceneryTests
{
    [Theory]
    [InlineData("Maleta_Open_1", "Suitcase", "Gift")]
    [InlineData("Gift_Open_1", "Gift", "Suitcase")]
    public void An_opening_box_reveals_its_clothes_once_before_its_animation_ends(string clip, string shown, string hidden)
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        Scenes.Add(Ui.Canvas("Screen", 0, RevealScenery.Compose(TableFile.Read("reveal-colors")[0])));
        var opening = Scenes.Find("Opening")!;
        var animator = opening.Get<Animator>()!;
        var reveals = 0;
        animator.OperationCalled += (operation, _) => reveals += operation == "RevealItemInAnimation" ? 1 : 0;

        animator.Play(clip);
        game.Run(seconds: 1.6f);
        // The reveal must fall between 1.6 and 1.8 seconds after the start. The long run
        // afterwards shows that nothing calls it a second time.
        Assert.Equal(0, reveals);
        Assert.True(opening.Child(shown)!.Active);
        Assert.False(opening.Child(hidden)!.Active);
        game.Run(seconds: 0.2f);
        Assert.Equal(1, reveals);
        game.Run(seconds: 10);
        Assert.Equal(1, reveals);
        Assert.True(opening.Child(shown)!.Active);
    }

    [Theory]
    [InlineData(3840, 1080)]
    [InlineData(800, 1080)]
    public void The_turning_rays_always_cover_the_whole_window(int width, int height)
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
            // FromScreen turns a window corner into the rays' own coordinates, so the check works
            // at any angle. 24 steps of half a second cover 12 seconds of turning.
            Assert.All(corners, corner => Assert.True(rays.Bounds.Contains(rays.FromScreen(corner)), $"{corner} at {rays.Angle}°"));
        }
        // Rays that stand still could pass the loop, so this proves that they turn.
        Assert.NotEqual(0, rays.Angle);
    }

    [Fact]
    public void All_objects_that_the_animations_move_exist_in_the_scenery()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        foreach (var row in TableFile.Read("reveal-colors"))
        {
            var opening = RevealScenery.Compose(row).Child("Opening")!;
            // Track paths are looked up from the Opening object, so a renamed child would leave
            // its track without a target.
            var paths = opening.Get<Animator>()!.Machine!.States.SelectMany(static s => s.Clip.Tracks).Select(static t =>
                t.Path).Distinct();
            Assert.All(paths, path => Assert.NotNull(opening.Child(path)));
        }
    }
}
