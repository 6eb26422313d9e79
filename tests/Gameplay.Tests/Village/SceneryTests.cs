namespace Fernhallow.Tests;

public class SceneryTests
{
    [Fact]
    public void Lamps_burn_from_dusk_on_and_each_hour_has_one_sky()
    {
        using var game = new HeadlessGame();
        game.Spawn(new SceneObject("Sky") { Components = { new Sky() } });
        foreach (var (light, lamps, sky) in new[]
        {
            ("#697BC9", 1f, "overlay-moonlight"), ("#FFD9BE", 0, "overlay-sunlight"), ("#FFFFFF", 0, "overlay-sunlight"),
            ("#F0CCC0", 1, "overlay-dusk"),
        })
        {
            Lights.World.Tint = Color.Hex(light);
            game.Step();
            var seen = Assert.Single(Scenes.FindAll<SpriteCoverEffect>(), static c => c.Opacity > 0);
            Assert.Equal((lamps, 1, Sprites.Get(sky)), (Glows.Lamps.Tint.A, seen.Opacity, seen.Sprite));
            Assert.Equal(sky == "overlay-moonlight", Pond.Moon.Tint.A > 0); // it swims there while it shines
        }
    }

    [Fact]
    public void Grass_stays_green_in_the_red_light_of_the_evening_and_paths_glow_in_it()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        game.Spawn(new SceneObject("Ground") { Components = { new Ground().Path([(0, 0)]) } });
        game.Spawn(new SceneObject("Sky") { Components = { new Sky() } });
        foreach (var (light, tinted) in new[] { ("#FFFFFF", 0), ("#F0CCC0", 3), ("#697BC9", 0) })
        {
            Lights.World.Tint = Color.Hex(light);
            game.Step();
            Assert.Equal(tinted, Scenes.FindAll<TileLayer>().Count(static l => l.Tint != Color.White));
        }
    }

    [Fact]
    public void Butterflies_sleep_while_fireflies_are_about()
    {
        using var game = new HeadlessGame();
        var (day, night) = (new SceneObject("Day"), new SceneObject("Night").Hidden());
        game.Spawn(new SceneObject("Sky") { Components = { new Sky { ByDay = day, ByNight = night } }, Children = { day, night } });
        foreach (var (light, isNight) in new[] { (Color.Hex("#697BC9"), true), (Color.Hex("#F0CCC0"), true), (Color.White, false) })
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
        var picture = new BuildingView { Drawing = "building-gem-mine" };
        game.Spawn(new SceneObject("Mine") { Components = { picture } });
        var states = picture.Parts.Single(static p => p.Name == DrawnGroups.States).Children;
        foreach (var state in new[] { "work", "rest", "work" })
        {
            picture.State = state;
            Assert.All(states, s => Assert.Equal(s.Name.StartsWith("state-" + state, StringComparison.Ordinal), s.Active));
        }
        picture.Drawing = "building-site";
        states = picture.Parts.Single(static p => p.Name == DrawnGroups.States).Children;
        Assert.False(states.Single(static s => s.Name == "state-done").Active);
    }
}
