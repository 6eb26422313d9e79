/*
 * Checks the village scenery in a headless game: the sky against the tint of the world light, and
 * building drawings against their state. The sky tests set Lights.World.Tint, run one step so that
 * the components react, and then read the result. The building test reads the parts straight after
 * each assignment, without a step.
 */
namespace Fernhallow.Tests;

public class SceneryTests
{
    [Fact]
    public void Lamps_burn_in_the_dark_and_the_sun_shines_by_day()
    {
        using var game = new HeadlessGame();
        game.Spawn(new SceneObject("Sky") { Components = { new Sky() } });
        foreach (var (light, lamps) in new[] { (Color.Hex("#6C7CC6"), 1f), (Color.White, 0f), (Color.Hex("#FFD9BE"), 0f) })
        {
            // The dark blue must give lamps an alpha of 1 and the PictureCover an opacity of 0;
            // the two light tints swap these values.
            Lights.World.Tint = light;
            game.Step();
            Assert.Equal((lamps, 1 - lamps), (Glows.Lamps.Tint.A, Scenes.Find<PictureCover>()!.Opacity));
        }
    }

    [Fact]
    public void Butterflies_sleep_while_fireflies_are_about()
    {
        using var game = new HeadlessGame();
        // Night starts hidden, so the first, dark tint has to switch both objects.
        var (day, night) = (new SceneObject("Day"), new SceneObject("Night").Hidden());
        game.Spawn(new SceneObject("Sky") { Components = { new Sky { ByDay = day, ByNight = night } }, Children = { day, night } });
        foreach (var (light, isNight) in new[] { (Color.Hex("#697BC9"), true), (Color.Hex("#E2C0C4"), false), (Color.White, false) })
        {
            Lights.World.Tint = light;
            game.Step();
            Assert.Equal((!isNight, isNight), (day.Active, night.Active));
        }
    }

    [Fact]
    public void Of_the_states_of_a_drawing_one_at_a_time_is_seen()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        var picture = new BuildingPicture { Drawing = "building-gem-mine" };
        game.Spawn(new SceneObject("Mine") { Components = { picture } });
        var states = picture.Parts.Single(static p => p.Name == Drawing.States).Children;
        foreach (var state in new[] { "work", "rest", "work" })
        {
            picture.State = state;
            Assert.All(states, s => Assert.Equal(s.Name.StartsWith("state-" + state, StringComparison.Ordinal), s.Active));
        }
        // A new drawing brings other parts, so they are looked up again instead of using the old
        // list.
        picture.Drawing = "building-site";
        Assert.False(picture.Parts.Single(static p => p.Name == Drawing.States).Children.Single(static s => s.Name == "state-done").Active);
    }
}
