/*
 * Fills a headless game with sprites that share one picture, and lets Timing measure the update
 * and the drawing of a frame together. The scene is built before the measurement, so its
 * allocations don't count.
 */
namespace Fernhallow.Bench;

/// <summary>Measures the engine's own work for a frame with many objects.</summary>
public sealed class ObjectsBenchmark : IBenchmark
{
    /// <summary>
    /// The canvas discards what is drawn, so the time is that of the engine and not of painting
    /// pixels.
    /// </summary>
    private static readonly SkiaSharp.SKCanvas _canvas = new SkiaSharp.SKNoDrawCanvas(1280, 720);

    public string Name => "objects";
    public string Goal => "under 0.5 ms a frame and nothing allocated with 10,000 sprites, of which a tenth have an OnFrame method";

    public string Measure()
    {
        using var game = new HeadlessGame();
        var picture = new Sprite { Name = "leaf", Size = new Vector2(64) };
        game.Spawn(new SceneObject("Camera") { Components = { new Camera() } });
        for (var i = 0; i < 10_000; i++)
        {
            var thing = new SceneObject("thing")
            { Position = new Vector2(i, i), Components = { new SpriteRenderer { Sprite = picture } } };
            // Every tenth object gets a worker, which makes 1,000 calls of OnFrame in each frame.
            if (i % 10 == 0) thing.Components.Add(new Worker());
            game.Spawn(thing);
        }
        var (milliseconds, bytes) = Timing.Measure(() =>
        {
            Loop.Frame(1 / 60f);
            Loop.Draw(_canvas, 1280, 720);
        });
        return $"{milliseconds:0.000} ms, {bytes} bytes a frame";
    }

    private sealed class Worker : Component
    {
        private int _frames;

        protected override void OnFrame() => _frames++;
    }
}
