/*
 * Checks how the scenery reacts to the colour of the world light and to the passing of time. The
 * light tests set Lights.World.Tint, run one frame and read what Sky and Ground have made of it:
 * lamps, sky picture, moon, tile tint and animals. Each goes through several colours in one game,
 * so a state left over from the previous colour is noticed. The other tests cover the butterfly's
 * movement and the states of a building drawing.
 */
namespace Fernhallow.Tests;

public class SceneryTests
{
    [Fact]
    public void Lamps_are_on_at_dusk_and_night_and_each_time_of_day_has_one_sky()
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
            // Single fails for two visible covers as well as for none, so the pictures must not
            // overlap after the change.
            var visible = Assert.Single(Scenes.FindAll<SpriteCoverEffect>(), static c => c.Opacity > 0);
            Assert.Equal((lamps, 1, Sprites.Get(sky)), (Glows.Lamps.Tint.A, visible.Opacity, visible.Sprite));
            Assert.Equal(sky == "overlay-moonlight", Pond.Moon.Tint.A > 0); // the moon is reflected in the pond while it shines
        }
    }

    [Fact]
    public void Only_the_red_light_of_the_evening_changes_the_tint_of_the_ground()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        game.Spawn(new SceneObject("Ground") { Components = { new Ground().Path([(0, 0)]) } });
        game.Spawn(new SceneObject("Sky") { Components = { new Sky() } });
        // White comes first and night last, so the test shows that three layers take on the tint
        // in the evening and also lose it again.
        foreach (var (light, tinted) in new[] { ("#FFFFFF", 0), ("#F0CCC0", 3), ("#697BC9", 0) })
        {
            Lights.World.Tint = Color.Hex(light);
            game.Step();
            Assert.Equal(tinted, Scenes.FindAll<TileLayer>().Count(static l => l.Tint != Color.White));
        }
    }

    [Fact]
    public void A_butterfly_still_flies_smoothly_after_two_weeks()
    {
        using var game = new HeadlessGame();
        var butterfly = game.Spawn(new SceneObject("butterfly") { Components = { new Butterfly() } });
        // Fourteen days are 1,209,600 seconds. A float of that size moves in steps of 0.125, so a
        // time kept in one would stand still for several frames of 1/60 second and the butterfly
        // would jerk.
        HeadlessGame.SkipTime(TimeSpan.FromDays(14));
        var places = new HashSet<Vector2>();
        for (var frame = 0; frame < 60; frame++)
        {
            game.Step();
            places.Add(butterfly.Position);
        }
        // The set drops repeated positions, so 60 entries mean that the butterfly moved in each
        // frame.
        Assert.Equal(60, places.Count);
    }

    [Fact]
    public void Butterflies_are_shown_by_day_and_fireflies_by_night()
    {
        using var game = new HeadlessGame();
        // The night object starts hidden and the first light is that of the night, so both objects
        // have to switch at once.
        var (day, night) = (new SceneObject("Day"), new SceneObject("Night").Hidden());
        game.Spawn(new SceneObject("Sky") { Components = { new Sky { ByDay = day, ByNight = night } }, Children = { day, night } });
        // Dusk counts as night here, although it has a sky picture of its own.
        foreach (var (light, isNight) in new[] { (Color.Hex("#697BC9"), true), (Color.Hex("#F0CCC0"), true), (Color.White, false) })
        {
            Lights.World.Tint = light;
            game.Step();
            Assert.Equal((!isNight, isNight), (day.Active, night.Active));
        }
    }

    [Fact]
    public void Only_the_current_state_of_a_drawing_is_visible()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        var view = new BuildingView { Drawing = "building-gem-mine" };
        game.Spawn(new SceneObject("Mine") { Components = { view } });
        var states = view.Parts.Single(static p => p.Name == DrawnGroups.States).Children;
        // Work comes twice, to show that a state which was hidden is shown again.
        foreach (var state in new[] { "work", "rest", "work" })
        {
            view.State = state;
            // Only the start of the name is compared, so several groups can belong to one state.
            Assert.All(states, s => Assert.Equal(s.Name.StartsWith("state-" + state, StringComparison.Ordinal), s.Active));
        }
        // Another drawing brings other parts, so the list of states has to be read again. The old
        // list would still describe the mine.
        view.Drawing = "building-site";
        states = view.Parts.Single(static p => p.Name == DrawnGroups.States).Children;
        Assert.False(states.Single(static s => s.Name == "state-done").Active);
    }
}
