/*
 * Loads the village without a window, lets it run briefly, times 20 software draws, and then
 * reports the resident memory of the whole process. Heap and atlas pages are given only as parts
 * of that figure and aren't added to it.
 */
using Fernhallow.Core;
using Fernhallow.Village;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>What the village takes of the machine's memory, and how long it is drawn without a graphics card.</summary>
public sealed class MemoryFigure : IFigure
{
    public string Name => "memory";
    public string Goal => "the whole process under 300 MB, while it draws without a graphics card";

    public string Measure()
    {
        AtlasPage.Expect(inMemory: true, 720); // as a window does
        using var game = Entrance.Prepare();
        Entrance.Load(game);
        game.Run(4);
        using var surface = SKSurface.Create(new SKImageInfo(1280, 720, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        var (draw, _) = Timing.Of(() => Loop.Draw(surface.Canvas, 1280, 720), 20);
        // Counts a page once however many pictures lie on it, and skips pages without a loaded
        // image.
        var pages = Resources.LoadAll<Picture>("").Select(static p => p.Page).Distinct().Where(static p => p is { IsLoaded: true, Image: not null }).Sum(static p => (long)p!.Image!.Width * p.Image.Height * 4);
        var heap = GC.GetTotalMemory(forceFullCollection: true);
        return $"{Environment.WorkingSet >> 20} MB ({heap >> 20} heap, {pages >> 20} pages), drawn in {draw:0} ms without a graphics card";
    }
}
