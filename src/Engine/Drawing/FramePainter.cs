using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Draws a frame: first the render textures, then the cameras in their order, then everything on top of them.</summary>
internal static class FramePainter
{
    /// <summary>
    /// Memory on the graphics card for temporary content besides the atlas pages, such as glyphs, layers and cached images.
    /// </summary>
    private const long GpuCacheBytes = 256 << 20;

    private const long MillisecondsKept = 10_000;

    /// <summary>
    /// While a window hides the world, the world is drawn only once in this number of frames. Without these frames, its cached sprites
    /// would be released, and it would appear incomplete when the window closes.
    /// </summary>
    private const int HiddenFrames = 45;

    private static readonly SKColor _nothing = new(0x9C, 0xC9, 0x63);
    private static readonly Painter _painter = new() { CachesGroups = true };
    private static readonly ScaledSpriteCache _scaledSprites = new();
    private static int _framesHidden;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _scaledSprites.Clear();
        Surface = null;
    });

    /// <summary>Whether <see cref="ScaledSpriteCache"/> is used. Turned off only to measure its effect.</summary>
    internal static bool UsesScaledSpriteCache { get; set; } = true;

    /// <summary>Whether the processor draws everything, because there is no graphics card.</summary>
    internal static bool IsSoftwareRendering => UsesScaledSpriteCache && GpuContext == null;

    /// <summary>
    /// Connection to the graphics card, or null if the processor draws. Cached images can't be used with another connection, so they are
    /// discarded when it changes.
    /// </summary>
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

    /// <summary>Checks whether the graphics card has lost its content. Null without a graphics card.</summary>
    internal static Func<bool>? IsContextLost { get; set; }

    /// <summary>Surface with the drawn frame. Only set from the end of drawing until the end of the frame, otherwise null.</summary>
    internal static SKSurface? Surface { get; private set; }

    internal static void Draw(SKCanvas canvas, int pixelWidth, int pixelHeight, float displayScale)
    {
        GpuContext = canvas.Context as GRContext;
        var spriteCache = IsSoftwareRendering ? _scaledSprites : null;
        _scaledSprites.NextFrame();
        DeferredImageDisposal.DisposeCollected();
        DrawList.World.Sort();
        var beganOne = false;
        foreach (var camera in Camera.All)
        {
            if (camera.Target is not { } target || !RenderTextureImage.NeedsRender(target)) continue;
            var begins = target.Image == null;
            // Only one new texture is drawn in each frame, because several at once would delay a window that is opening.
            if (begins && beganOne && AtlasPage.EvictionEnabled) continue;
            beganOne |= begins;
            Render(camera, target, spriteCache);
        }
        canvas.Clear(_nothing);
        _painter.SpriteCache = spriteCache;
        _painter.Begin(canvas, pixelWidth, pixelHeight);
        DrawList.Overlay.Sort();
        _framesHidden = Canvas.IsWorldReplaced(_painter.Size) ? _framesHidden + 1 : 0;
        if (_framesHidden % HiddenFrames == 0)
        {
            foreach (var camera in Camera.All)
            {
                if (camera.Target == null) camera.Render(_painter);
            }
        }
        DrawList.Overlay.Draw(_painter, Matrix3x2.Identity, new RectF(Vector2.Zero, _painter.Size));
        _painter.End();
        AtlasPage.ReleaseUnused();
        Surface = canvas.Surface;
    }

    /// <summary>
    /// Returns a copy of a sprite on a small page of its own. Only this page is then copied to the graphics card, not the whole original
    /// page. Null while the original page is being loaded.
    /// </summary>
    internal static Sprite? ExtractSprite(Sprite sprite)
    {
        sprite.Page!.KeepPacked(); // keeps the page in memory, because other sprites on this page will soon be visible, too
        return _scaledSprites.Cut(sprite);
    }

    internal static void EndFrame() => Surface = null;

    /// <summary>
    /// Releases memory that the graphics card hasn't used for a while. In most laptops, the graphics card uses the computer's main memory.
    /// </summary>
    internal static void PurgeUnusedResources() => GpuContext?.PurgeUnusedResources(MillisecondsKept);

    /// <summary>
    /// Creates a surface on the graphics card. Without a graphics card, the surface is in memory. An image on the graphics card can't be
    /// drawn on a surface in memory.
    /// </summary>
    internal static SKSurface NewSurface(int width, int height)
    {
        if (GpuContext != null
            && SKSurface.Create(GpuContext, true, new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)) is
            { } onCard) return onCard;
        return SKSurface.Create(SoftwareImageInfo(width, height));
    }

    /// <summary>Returns the pixel format of the platform. Without a graphics card, other formats take six times as long to copy.</summary>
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
