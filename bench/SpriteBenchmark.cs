/*
 * Times the movement of 2,000 sprites alone, then movement and drawing together, and reports the
 * difference as the cost of drawing. Both measurements share one frame counter and the same
 * movement code, so that part cancels out. The bytes come from the second measurement alone and
 * therefore include the movement.
 */
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>Measures the engine's own work when many moving sprites are drawn.</summary>
public sealed class SpriteBenchmark : IBenchmark
{
    private const int Count = 2000;

    public string Name => "sprites";
    public string Goal => "under 1 ms of the engine's own work for 2,000 moving sprites, on a canvas that paints nothing";

    public string Measure()
    {
        using var game = new HeadlessGame(width: 1280, height: 720);
        using var canvas = new SKNoDrawCanvas(1280, 720); // painting pixels takes a hundred times as long, and would hide the engine's part
        FramePainter.UsesScaledSpriteCache = false; // draws as for a graphics card, which needs no cached copies of sprites
        using var image = Page();
        var page = new AtlasPage("page", () => image);
        game.Spawn(new SceneObject("Camera") { Components = { new Camera { OrthographicSize = 3.75f } } });
        var homes = new Vector2[Count];
        var sprites = new SpriteRenderer[Count];
        for (var i = 0; i < Count; i++)
        {
            homes[i] = new Vector2(Dice.Float(-6, 6), Dice.Float(-3.3f, 3.3f));
            // Walks through the 64 cells of the page row by row and starts again after the last:
            // sprite 75 gets column 3 and row 1, so its cell begins at (192, 64).
            var cell = new SKPointI(i % 8 * 64, i / 8 % 8 * 64);
            var picture = new Sprite
            {
                Name = "ball", Size = new Vector2(64), Pivot = new Vector2(32, 64), Page = page,
                Region = SKRect.Create(cell.X, cell.Y, 64, 64),
            };
            sprites[i] = new SpriteRenderer { Sprite = picture };
            game.Spawn(new SceneObject("ball") { Components = { sprites[i] } });
        }
        var frame = 0;

        var (moving, _) = Timing.Measure(Move, 100);
        var (both, bytes) = Timing.Measure(() =>
        {
            Move();
            Loop.Draw(canvas, 1280, 720);
        }, 100);
        // The setting is static and outlives this game, so benchmarks that run later in the same
        // process would otherwise draw without the cache.
        FramePainter.UsesScaledSpriteCache = true;
        return $"{both - moving:0.00} ms, {bytes} bytes a frame";

        void Move()
        {
            frame++;
            for (var i = 0; i < Count; i++)
            {
                var place = sprites[i].Owner.Transform;
                // Adding the index shifts each sprite's phase, so they circle their homes out of
                // step and their order by depth keeps changing.
                place.Position = homes[i] + new Vector2(MathF.Sin(frame * 0.05f + i), MathF.Cos(frame * 0.05f + i)) * 0.3f;
                place.Depth = place.Position.Y;
            }
        }
    }

    private static SKImage Page()
    {
        using var surface = SKSurface.Create(new SKImageInfo(512, 512));
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.Orange };
        // A radius of 28 in a cell of 64 leaves 4 pixels free on each side, which keeps
        // neighbouring balls apart.
        for (var i = 0; i < 64; i++) surface.Canvas.DrawCircle(i % 8 * 64 + 32, i / 8 * 64 + 32, 28, paint);
        return surface.Snapshot();
    }
}
