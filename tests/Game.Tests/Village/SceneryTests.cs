using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Tests;

public class SceneryTests
{
    [Fact]
    public void Night_colours_the_world_and_lights_the_lamps_and_the_day_takes_both_back()
    {
        using var game = new HeadlessGame();
        var sky = new Sky();
        game.Spawn(new SceneObject("Sky") { Components = { sky } });
        game.Step();

        sky.Show(Mood.Night, 1);
        game.Run(0.5f);
        sky.Show(Mood.Night, 1);
        game.Run(1.1f);
        Assert.Equal((Color.Hex("#6C7CC6"), 1f), (Lights.Buildings.Tint, Glows.Lamps.Tint.A));
        Assert.Equal(0, Scenes.Find<PictureCover>()!.Opacity);

        sky.Show(Mood.Day, 1);
        game.Run(1.1f);
        Assert.Equal((Color.White, 0f), (Lights.World.Tint, Glows.Lamps.Tint.A));
    }

    [Fact]
    public void The_meadow_opens_and_its_animals_stroll()
    {
        VillageSetup.Register();
        if (!Scenes.IsKnown(Meadow.Name)) Meadow.Register();
        using var game = new HeadlessGame();
        Scenes.Load(Meadow.Name);
        game.Run(0.1f);
        var animals = Scenes.FindAll<Figure>();
        var before = animals.Select(a => a.Owner.Position).ToList();

        game.Run(5);
        game.Picture().Dispose();

        Assert.Equal(animals.Count - 1, animals.Where((a, i) => a.Owner.Position != before[i]).Count()); // one of them rests on the field
        Assert.All(animals, a => Assert.Equal(a.Owner.Position.Y, a.Owner.Transform.Depth));
    }
}
