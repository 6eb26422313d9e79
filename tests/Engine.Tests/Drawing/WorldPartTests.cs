namespace Fernhallow.Engine.Tests;

public class WorldPartTests
{
    [Fact]
    public void Every_cell_of_the_grid_is_found_again_by_its_corner_and_its_center()
    {
        Assert.True(Vector2.Distance(new Vector2(0.5f, 0.8775f), IsoGrid.Corner(2, 1)) < 1e-5f);
        for (var x = -150; x <= 150; x++)
        {
            for (var y = -150; y <= 150; y++)
            {
                var corner = IsoGrid.Corner(x, y);
                Assert.Equal((x, y), IsoGrid.Cell(corner));
                Assert.Equal((x, y), IsoGrid.Cell(IsoGrid.Center(x, y)));
                Assert.Equal((x, y), IsoGrid.Cell(corner + new Vector2(0, 0.57f)));
                Assert.Equal(0.2925f, IsoGrid.Center(x, y).Y - corner.Y, 4);
            }
        }
    }

    [Fact]
    public void A_part_looks_up_its_picture_again_when_anything_changes()
    {
        using var game = new HeadlessGame();
        var summer = new SpriteLibrary().Add("hat", "straw", TestPictures.White).Add("hat", "crown", TestPictures.Framed);
        var winter = new SpriteLibrary().Add("hat", "straw", TestPictures.Quarters);
        var sprite = new SpriteRenderer();
        var part = new SpritePart { Library = summer, Category = "hat", Label = "straw" };
        game.Spawn(new SceneObject("hat") { Components = { part, sprite } });
        Assert.Same(TestPictures.White, sprite.Picture);

        part.Label = "crown";
        Assert.Same(TestPictures.Framed, sprite.Picture);
        part.Library = winter;
        Assert.Null(sprite.Picture);
        part.Label = "straw";
        Assert.Same(TestPictures.Quarters, sprite.Picture);
        part.Category = "shoes";
        Assert.Null(sprite.Picture);
    }

    [Fact]
    public void Particles_come_in_bursts_and_by_rate_and_live_on_after_the_stop()
    {
        using var game = new HeadlessGame();
        var emitter = new ParticleEmitter { Picture = TestPictures.White, Rate = 20, BurstCount = 5, Duration = 0.5f, Life = (1, 1) };
        var thing = game.Spawn(new SceneObject("sparks") { Components = { emitter } });
        game.Step();
        Assert.Equal(0, emitter.Count);

        emitter.Burst(3);
        Assert.Equal((3, false), (emitter.Count, emitter.IsPlaying));
        emitter.Play();
        game.Run(0.55f);
        Assert.InRange(emitter.Count, 17, 19);
        Assert.False(emitter.IsPlaying);
        game.Run(0.55f);
        Assert.InRange(emitter.Count, 7, 10);
        game.Run(0.6f);
        Assert.Equal(0, emitter.Count);

        emitter.Play();
        thing.Active = false;
        Assert.Equal((0, false), (emitter.Count, emitter.IsPlaying));
    }
}
