/*
 * Runs the meadow scene without a window, times 100 updates and 20 draws, and then adds the
 * managed heap to the pixel memory of the loaded atlas pages.
 */
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>The first scene as players see it: time and memory.</summary>
public sealed class MeadowFigure : IFigure
{
    public string Name => "meadow";
    public string Goal => "managed heap and atlas pages under 250 MB";

    public string Measure()
    {
        GameSetup.Register(Meadow.Name);
        using var game = new HeadlessGame(start: true, width: 1280, height: 720);
        using var surface = SKSurface.Create(new SKImageInfo(1280, 720));
        var (step, _) = Timing.Of(() => Loop.Frame(1 / 60f), 100);
        var (draw, bytes) = Timing.Of(() => Loop.Draw(surface.Canvas, 1280, 720), 20);
        // Many pictures can share a page, so each page counts once, at four bytes per pixel: 2048
        // by 2048 gives 16 MB. The cast to long keeps large products from overflowing.
        var pages = Resources.LoadAll<Picture>("").Select(p => p.Page).Distinct().Where(p => p is { IsLoaded: true, Image: not null }).Sum(p => (long)p!.Image!.Width * p.Image.Height * 4);
        var heap = GC.GetTotalMemory(forceFullCollection: true);
        return $"{(heap + pages) >> 20} MB ({heap >> 20} heap, {pages >> 20} pages; resident {Environment.WorkingSet >> 20}); "
            + $"a frame's work {step:0.00} ms, its drawing without a graphics card {draw:0} ms, {bytes} bytes";
    }
}
