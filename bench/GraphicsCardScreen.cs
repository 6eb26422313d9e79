using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>Draws a game without a window on a graphics card. If there is no card, OpenGL runs on the processor. Needs a display.</summary>
internal sealed class GraphicsCardScreen : IDisposable
{
    private readonly SdlWindow _window;
    private readonly GRContext _card;
    private SKSurface? _surface;

    internal GraphicsCardScreen()
    {
        var size = (Screen.Width, Screen.Height);
        _window = new SdlWindow("Card", size, forcedScale: 1, trustsAnyCard: true);
        _window.Draw(shot: null);
        _card = FramePainter.GpuContext ?? throw new StartupException("There is no OpenGL.");
        Screen.SetSize(size.Width, size.Height, 1);
    }

    /// <summary>Memory of the card that is in use.</summary>
    internal long UsedBytes
    {
        get
        {
            using var dump = new MemoryDump();
            _card.DumpMemoryStatistics(dump);
            return dump.Bytes;
        }
    }

    /// <summary>Draws the current frame, without reading the pixels back from the card.</summary>
    internal void DrawWithoutReading()
    {
        _surface ??= SKSurface.Create(_card, budgeted: true,
            new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        Loop.Draw(_surface.Canvas, Screen.Width, Screen.Height, Screen.Scale);
        _surface.Flush(submit: true);
    }

    /// <summary>Draws the current frame as a window does.</summary>
    internal void Draw() => TakeScreenshot().Dispose();

    internal SKImage TakeScreenshot()
    {
        var info = new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Bgra8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(_card, budgeted: true, info.WithColorType(SKColorType.Rgba8888));
        Loop.Draw(surface.Canvas, info.Width, info.Height, Screen.Scale);
        using var pixels = new SKBitmap(info);
        surface.ReadPixels(info, pixels.GetPixels(), pixels.RowBytes, 0, 0);
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    public void Dispose()
    {
        _surface?.Dispose();
        _window.Dispose();
    }

    private sealed class MemoryDump() : SKTraceMemoryDump(detailedDump: true, dumpWrappedObjects: false)
    {
        internal long Bytes { get; private set; }

        protected override void OnDumpNumericValue(string dumpName, string valueName, string units, ulong value)
        {
            if (valueName == "size") Bytes += (long)value;
        }
    }
}
