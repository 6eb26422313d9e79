using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Draws everything that is to be seen in a frame: stages, then cameras in their order, then what lies over them.</summary>
internal static class FramePainter
{
    /// <summary>Room on the graphics card for what comes and goes beside the atlas pages: letters, layers, kept pictures.</summary>
    private const long GpuCacheBytes = 256 << 20;

    private const long MillisecondsKept = 10_000;

    private static readonly SKColor _nothing = new(0x9C, 0xC9, 0x63);
    private static readonly Painter _painter = new() { CachesGroups = true };
    private static readonly ScaledSpriteCache _scaledSprites = new();

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _scaledSprites.Clear();
        Surface = null;
    });

    /// <summary>Switched off to measure what it is worth.</summary>
    internal static bool UsesScaledSpriteCache { get; set; } = true;

    /// <summary>Nothing but the processor paints.</summary>
    internal static bool IsSoftwareRendering => UsesScaledSpriteCache && GpuContext == null;

    /// <summary>What was made on one is of no use to another, nor in memory.</summary>
    internal static GRContext? GpuContext
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            field?.SetResourceCacheLimit(GpuCacheBytes);
            VertexBatch.ForgetAll();
            DeferredImageDisposal.DisposeAll();
        }
    }

    /// <summary>Asks the graphics card whether its pictures are lost. Null in memory.</summary>
    internal static Func<bool>? IsContextLost { get; set; }

    /// <summary>The drawn frame, from the end of drawing to the end of the frame.</summary>
    internal static SKSurface? Surface { get; private set; }

    internal static void Draw(SKCanvas canvas, int pixelWidth, int pixelHeight, float displayScale)
    {
        GpuContext = canvas.Context as GRContext;
        var stamps = IsSoftwareRendering ? _scaledSprites : null;
        _scaledSprites.NextFrame();
        DeferredImageDisposal.DisposeCollected();
        DrawList.World.Sort();
        var beganOne = false;
        foreach (var camera in Camera.All)
        {
            if (camera.Target is not { } stage || !RenderTextureImage.NeedsRender(stage)) continue;
            var begins = stage.Image == null;
            // in the next frame: several at once would hold up a window that opens
            if (begins && beganOne && AtlasPage.EvictionEnabled) continue;
            beganOne |= begins;
            Render(camera, stage, stamps);
        }
        canvas.Clear(_nothing);
        _painter.SpriteCache = stamps;
        _painter.Begin(canvas, pixelWidth, pixelHeight);
        foreach (var camera in Camera.All)
        {
            if (camera.Target == null) camera.Render(_painter);
        }
        DrawList.Overlay.Sort();
        DrawList.Overlay.Draw(_painter, Matrix3x2.Identity, new RectF(Vector2.Zero, _painter.Size));
        _painter.End();
        AtlasPage.ReleaseUnused();
        Surface = canvas.Surface;
    }

    /// <summary>The picture as a graphics card gets it from a page that comes apart. Null while that is on its way.</summary>
    internal static Sprite? ExtractSprite(Sprite sprite)
    {
        sprite.Page!.KeepPacked(); // what is seen next lies there, too
        return _scaledSprites.Cut(sprite);
    }

    internal static void EndFrame() => Surface = null;

    /// <summary>Gives back what the graphics card hasn't needed for a while: with most laptops it is the computer's own memory.</summary>
    internal static void PurgeUnusedResources() => GpuContext?.PurgeUnusedResources(MillisecondsKept);

    /// <summary>A surface of the kind that is drawn on: pictures can't go from the graphics card to one beside it.</summary>
    internal static SKSurface NewSurface(int width, int height)
    {
        if (GpuContext != null
            && SKSurface.Create(GpuContext, true, new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)) is
            { } onCard) return onCard;
        return SKSurface.Create(SoftwareImageInfo(width, height));
    }

    /// <summary>Pixels in the platform's own order: without a graphics card others are copied six times as slowly.</summary>
    internal static SKImageInfo SoftwareImageInfo(int width, int height) =>
        new(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);

    private static void Render(Camera camera, RenderTexture renderTexture, ScaledSpriteCache? cache)
    {
        var painter = renderTexture.Painter;
        renderTexture.Surface.Canvas.Clear(SKColors.Transparent);
        painter.SpriteCache = cache;
        painter.Begin(renderTexture.Surface.Canvas, renderTexture.Width, renderTexture.Height);
        camera.Render(painter);
        painter.End();
        renderTexture.TakeSnapshot();
    }
}
