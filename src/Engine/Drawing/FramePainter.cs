using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Draws everything that is to be seen in a frame: stages, then cameras in their order, then what lies over them.</summary>
internal static class FramePainter
{
    /// <summary>Room on the graphics card for what comes and goes beside the atlas pages: letters, layers, kept pictures.</summary>
    private const long CardMemory = 256 << 20;

    private const long MillisecondsKept = 10_000;

    private static readonly SKColor _nothing = new(0x9C, 0xC9, 0x63);
    private static readonly Painter _painter = new() { Keeps = true };
    private static readonly Stamps _stamps = new();

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _stamps.Clear();
        Surface = null;
    });

    /// <summary>Switched off to measure what it is worth.</summary>
    internal static bool UsesStamps { get; set; } = true;

    /// <summary>Nothing but the processor paints.</summary>
    internal static bool InMemoryNow => UsesStamps && Card == null;

    /// <summary>What was made on one is of no use to another, nor in memory.</summary>
    internal static GRContext? Card
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            field?.SetResourceCacheLimit(CardMemory);
            VertexBatch.ForgetAll();
            OwnPixels.ForgetAll();
        }
    }

    /// <summary>Asks the graphics card whether its pictures are lost. Null in memory.</summary>
    internal static Func<bool>? HasLostPictures { get; set; }

    /// <summary>The drawn frame, from the end of drawing to the end of the frame.</summary>
    internal static SKSurface? Surface { get; private set; }

    internal static void Draw(SKCanvas canvas, int pixelWidth, int pixelHeight, float displayScale)
    {
        Card = canvas.Context as GRContext;
        var stamps = InMemoryNow ? _stamps : null;
        _stamps.NextFrame();
        OwnPixels.LetGo();
        DrawList.World.Sort();
        var beganOne = false;
        foreach (var camera in Camera.All)
        {
            if (camera.Stage is not { } stage || !StageImage.Awaits(stage)) continue;
            var begins = stage.Image == null;
            if (begins && beganOne && AtlasPage.Passes) continue; // in the next frame: several at once would hold up a window that opens
            beganOne |= begins;
            Film(camera, stage, stamps);
        }
        canvas.Clear(_nothing);
        _painter.Stamps = stamps;
        _painter.Begin(canvas, pixelWidth, pixelHeight);
        foreach (var camera in Camera.All)
        {
            if (camera.Stage == null) camera.Film(_painter);
        }
        DrawList.Overlay.Sort();
        DrawList.Overlay.Draw(_painter, Matrix3x2.Identity, new Box(Vector2.Zero, _painter.Size));
        _painter.End();
        AtlasPage.ReleaseUnused();
        Surface = canvas.Surface;
    }

    /// <summary>The picture as a graphics card gets it from a page that comes apart. Null while that is on its way.</summary>
    internal static Picture? Cut(Picture picture)
    {
        picture.Page!.StayPacked(); // what is seen next lies there, too
        return _stamps.Cut(picture);
    }

    internal static void EndFrame() => Surface = null;

    /// <summary>Gives back what the graphics card hasn't needed for a while: with most laptops it is the computer's own memory.</summary>
    internal static void Tidy() => Card?.PurgeUnusedResources(MillisecondsKept);

    /// <summary>A surface of the kind that is drawn on: pictures can't go from the graphics card to one beside it.</summary>
    internal static SKSurface NewSurface(int width, int height)
    {
        if (Card != null && SKSurface.Create(Card, true, new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)) is
            { } onCard) return onCard;
        return SKSurface.Create(InMemory(width, height));
    }

    /// <summary>Pixels in the platform's own order: without a graphics card others are copied six times as slowly.</summary>
    internal static SKImageInfo InMemory(int width, int height) => new(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);

    private static void Film(Camera camera, Stage stage, Stamps? stamps)
    {
        var painter = stage.Painter;
        stage.Surface.Canvas.Clear(SKColors.Transparent);
        painter.Stamps = stamps;
        painter.Begin(stage.Surface.Canvas, stage.Width, stage.Height);
        camera.Film(painter);
        painter.End();
        stage.Keep();
    }
}
