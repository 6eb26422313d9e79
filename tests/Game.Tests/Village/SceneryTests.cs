/*
 * Gives Sky three world lights, one frame each: the dark blue one must light the lamps fully, the
 * two bright ones must put them out, with the picture cover's opacity the opposite.
 */
using Fernhallow.Village;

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
            Lights.World.Tint = light;
            game.Step();
            Assert.Equal((lamps, 1 - lamps), (Glows.Lamps.Tint.A, Scenes.Find<PictureCover>()!.Opacity));
        }
    }
}
