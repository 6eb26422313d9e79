using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// Measures a frame of the full village without a graphics card, as processor time of all threads. Other programs on the machine don't
/// change this time.
/// </summary>
public sealed class DrawingBenchmark : IBenchmark
{
    private const int Frames = 40;

    public string Name => "drawing";
    public string Goal => "in memory 5 times faster than the renderer of the first version, and 20 % faster than raylib with the same rectangles (needs a display; xvfb-run provides one)";

    public string Measure()
    {
        AtlasPage.Configure(inMemory: true, 720); // prepares the pages for a window of this height without a graphics card
        using var game = VillageStart.Prepare(FullVillage.Save);
        VillageStart.Load(game);
        game.Run(30);
        FullVillage.AddWalkers(game);
        game.Run(1);
        using var surface = SKSurface.Create(new SKImageInfo(1280, 720, SKImageInfo.PlatformColorType, SKAlphaType.Premul));

        var engine = ProcessorTime.TimeOf(Frame, Frames);
        FramePainter.UsesScaledSpriteCache = false;
        var quads = VertexBatch.RecordedQuads = [];
        Frame();
        VertexBatch.RecordedQuads = null;
        FramePainter.UsesScaledSpriteCache = true;
        var plain = BaselineRenderer.Measure(quads, surface.Canvas, Frames);
        var other = RaylibRenderer.Measure(quads, Path.Combine(GameContent.Folder, "art"), Frames);
        var beside = other is { } took
            ? $"raylib {took:0.0} ms for {quads.Count} rectangles: the game needs {(engine / took - 1) * 100:+0;-0} %"
            : "raylib opens no window here";
        return $"{engine:0.0} ms, {plain:0.0} ms with the renderer of the first version: {plain / engine:0.0} times faster; {beside}";

        void Frame()
        {
            game.Clock.Advance(TimeSpan.FromSeconds(1 / 60.0));
            Loop.Frame(1 / 60f);
            Loop.Draw(surface.Canvas, 1280, 720);
        }
    }
}
