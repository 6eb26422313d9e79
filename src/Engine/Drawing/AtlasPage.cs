using System.Collections.Concurrent;
using System.Diagnostics;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Texture atlas: one large image with many sprites. Its pixels are loaded when they are first needed, or before that in the background.
/// </summary>
public sealed class AtlasPage
{
    private static readonly TimeSpan _evictAfter = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan _retryDelay = TimeSpan.FromMilliseconds(250);

    /// <summary>
    /// Number of bytes for the smaller copies (mipmaps) of pages that are drawn as a whole, such as the ground. With less memory, these
    /// copies would displace each other and have to be created again in each frame.
    /// </summary>
    private const long MipmapBytes = 20 << 20;

    /// <summary>
    /// Windows up to this height, in pixels, count as small. In a small window, buttons and the world need at most half their stored size,
    /// even at the largest zoom.
    /// </summary>
    private const int SmallWindowHeight = 800;

    private static readonly TaskCompletionSource<bool> _drawsInMemory = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Pages that are released after some time without use. Contains only pages that are loaded or being loaded.</summary>
    private static readonly List<AtlasPage> _evictablePages = [];

    /// <summary>Pages that were read and will soon be visible, so they are copied to the graphics card in advance.</summary>
    private static readonly Queue<AtlasPage> _pendingUploads = [];

    /// <summary>
    /// Pages with <see cref="IsHighResolution"/>. The queue is safe for several threads, because one thread may add pages while another one
    /// adapts the pages to the window.
    /// </summary>
    private static readonly ConcurrentQueue<AtlasPage> _highResolutionPages = [];

    private static volatile bool _usesHalfSize;

    private readonly Lock _loadLock = new();
    private readonly Func<SKImage?> _load;
    private Lazy<PagePixels> _pixels;
    private Lazy<PagePixels>? _optimized;
    private long _lastUsed;
    private bool _isTrackedForEviction;

    public AtlasPage(string name, Func<SKImage?> load)
    {
        (Name, _load) = (name, load);
        _pixels = new Lazy<PagePixels>(Read);
    }

    public string Name { get; }

    /// <summary>
    /// Image from which the sprites are drawn. Null while a rarely needed page is being loaded in the background. On a graphics card, also
    /// null if <see cref="UploadsSingleSprites"/> is true, because each sprite then has an image of its own.
    /// </summary>
    internal SKImage? Image => FramePainter.GpuContext is { } card && !StaysInMemory ? GpuImage(card) : LoadedPixels?.FullImage;

    public bool IsLoaded => _pixels.IsValueCreated;

    /// <summary>Whether the sprites can be drawn now. Reading this property starts to load the page.</summary>
    public bool IsAvailable => LoadedPixels is { Size.IsEmpty: false };

    /// <summary>
    /// Whether the sprites will appear a moment later. False for a page that can't be read, because waiting for it would be useless.
    /// Reading this property starts to load the page.
    /// </summary>
    public bool IsLoading => LoadedPixels == null;

    /// <summary>
    /// Whether the pixels are compressed. Sprites are then extracted one by one, because unpacking the whole page would take long.
    /// </summary>
    internal bool IsPacked => IsLoaded && _pixels.Value.IsPacked;

    /// <summary>Memory that the pixels use at the moment.</summary>
    internal long Bytes => _pixels.IsValueCreated ? _pixels.Value.Bytes : 0;

    /// <summary>
    /// Scale from the loaded image to the page. In a small window without a graphics card, high-resolution pages are loaded at half their
    /// size.
    /// </summary>
    internal SKMatrix Scale => SKMatrix.CreateScale(_pixels.Value.Step, _pixels.Value.Step);

    /// <summary>Whether the page is rarely needed. It is loaded in the background, and released after 20 seconds without use.</summary>
    internal bool IsEvictable { get; set; }

    /// <summary>Whether the page is never copied to the graphics card. For images that are drawn elsewhere than on the screen.</summary>
    internal bool StaysInMemory { get; init; }

    /// <summary>
    /// Whether the page is needed only for a short time. It is loaded immediately, and released after 20 seconds without use.
    /// </summary>
    internal bool IsShortLived { get; set; }

    internal int SpriteCount { get; set; }

    /// <summary>
    /// Whether one sprite fills the page, such as a sky. Such a page isn't compressed: the frame that shows the sprite would have to unpack
    /// the whole page, which is released soon anyway.
    /// </summary>
    internal bool HasSingleSprite => SpriteCount == 1 && (IsEvictable || IsShortLived);

    /// <summary>
    /// Whether only visible sprites are copied to the graphics card, one by one. Copying the whole page would stop the game for a moment.
    /// </summary>
    internal bool UploadsSingleSprites => FramePainter.GpuContext != null && IsEvictable && !HasSingleSprite;

    /// <summary>
    /// Whether many sprites are drawn from the page together, as by a <see cref="TileLayer"/>. Without a graphics card, such a page isn't
    /// compressed.
    /// </summary>
    internal bool IsDrawnWhole { get; set; }

    /// <summary>Whether the sprites are stored at a size that looks sharp even at the largest zoom on a large display.</summary>
    internal bool IsHighResolution
    {
        get;
        set
        {
            if (value && !field) _highResolutionPages.Enqueue(this);
            field = value;
        }
    }

    /// <summary>
    /// Whether unused pages are released, and rarely needed ones are loaded in the background. A window turns this on. Without a window,
    /// all sprites must be complete immediately.
    /// </summary>
    internal static bool EvictionEnabled { get; set; }

    /// <summary>
    /// Number that grows whenever a page gets other pixels. A cache of pixels compares the number, and discards its content if the number
    /// has changed.
    /// </summary>
    internal static int PixelVersion { get; private set; }

    /// <summary>Converts a region of the page to a region of the loaded image.</summary>
    internal SKRect ToImageRegion(SKRect region)
    {
        var step = _pixels.Value.Step;
        return new SKRect(region.Left / step, region.Top / step, region.Right / step, region.Bottom / step);
    }

    /// <summary>Returns the pixels of a region as a separate image. Null while the page is being loaded.</summary>
    internal SKImage? Cut(SKRect region) => LoadedPixels?.Cut(SKRectI.Round(ToImageRegion(region)));

    /// <summary>
    /// Returns the pixels of a region and a margin of one pixel around it. The margin is missing on sides where the region touches the edge
    /// of the page. Also returns the position of the region in this image.
    /// </summary>
    internal (SKImage Image, SKRect Part)? CutWithMargin(SKRect region)
    {
        if (LoadedPixels is not { Size: { IsEmpty: false } size } pixels) return null;
        var part = ToImageRegion(region);
        var cut = SKRectI.Intersect(SKRectI.Inflate(SKRectI.Ceiling(part, outwards: true), 1, 1), SKRectI.Create(size));
        part.Offset(-cut.Left, -cut.Top);
        return pixels.Cut(cut) is { } image ? (image, part) : null;
    }

    /// <summary>
    /// Whether a sprite is opaque at a point of the page. Always true while the page is being loaded: a sprite that was tapped must have
    /// been visible, and the tap must not wait for the page.
    /// </summary>
    internal bool IsOpaqueAt(Vector2 point)
    {
        if (LoadedPixels is not { } pixels) return true;
        var at = ToImageRegion(SKRect.Create(point.X, point.Y, 0, 0));
        return pixels.AlphaAt((int)at.Left, (int)at.Top) > 127;
    }

    /// <summary>Loads the pixels on another thread, so that the first frame that needs them doesn't have to wait.</summary>
    public void Prepare()
    {
        if (IsLoaded || _isTrackedForEviction) return;
        if ((IsEvictable || IsShortLived) && EvictionEnabled) MakeEvictable();
        _ = Task.Run(OptimizePixels);
    }

    /// <summary>Adapts all pages to the window. Call this whenever the window has changed.</summary>
    /// <param name="inMemory">Whether the processor draws, because there is no graphics card.</param>
    /// <param name="height">Height of the window in pixels.</param>
    internal static void Configure(bool inMemory, int height)
    {
        if (inMemory) SKGraphics.SetResourceCacheTotalByteLimit(MipmapBytes);
        var halves = inMemory && height <= SmallWindowHeight;
        var changes = _usesHalfSize != halves;
        _usesHalfSize = halves;
        _drawsInMemory.TrySetResult(inMemory);
        if (!changes) return;
        foreach (var page in _highResolutionPages) page.ReloadAtWantedSize();
    }

    /// <summary>Marks the page as used. Call this when something is drawn from a cache that was created from the page.</summary>
    internal void MarkUsed()
    {
        if (_isTrackedForEviction) _lastUsed = Time.Device.GetTimestamp();
    }

    /// <summary>Compresses the pixels on another thread, so that the loaded page needs little memory.</summary>
    internal void KeepPacked()
    {
        if (LoadedPixels != null && _optimized != _pixels) _ = Task.Run(OptimizePixels);
    }

    /// <summary>Copies pages to the graphics card before they are visible.</summary>
    /// <param name="budget">Approximate time after which the method stops.</param>
    internal static void UploadPending(TimeSpan budget)
    {
        var began = Stopwatch.GetTimestamp();
        while (_pendingUploads.TryPeek(out var page))
        {
            var isComing = FramePainter.GpuContext is { } card && page is { IsLoaded: true, UploadsSingleSprites: false }
                && page._pixels.Value.Upload(card);
            if (!isComing) _pendingUploads.Dequeue();
            else if (Stopwatch.GetElapsedTime(began) >= budget) break;
        }
    }

    /// <summary>
    /// Releases the pixels of pages that were unused for a long time. Call this after each frame was drawn, because by then all visible
    /// sprites have marked their page as used, even after a pause of the game.
    /// </summary>
    internal static void ReleaseUnused()
    {
        for (var i = _evictablePages.Count - 1; i >= 0; i--)
        {
            var page = _evictablePages[i];
            if (!page.IsLoaded || Time.Device.GetElapsedTime(page._lastUsed) < _evictAfter) continue;
            _evictablePages.RemoveAt(i);
            page.Release();
        }
    }

    internal void Release()
    {
        _isTrackedForEviction = false;
        ReplacePixels(new Lazy<PagePixels>(Read));
    }

    /// <summary>Pixels of the page, or null while a rarely needed page is being loaded.</summary>
    private PagePixels? LoadedPixels
    {
        get
        {
            if (!EvictionEnabled || !(IsEvictable || IsShortLived)) return _pixels.Value;
            MarkUsed();
            if (IsLoaded || IsShortLived)
            {
                if (!_isTrackedForEviction) MakeEvictable();
                return _pixels.Value;
            }
            Prepare();
            return null;
        }
    }

    /// <summary>Scale of high-resolution pages in the current window: 1 for their full size, 2 for half of it.</summary>
    private static int WantedStep => _usesHalfSize ? 2 : 1;

    private static SKImage Halve(SKImage image)
    {
        using (image)
        using (var surface = SKSurface.Create(FramePainter.SoftwareImageInfo((image.Width + 1) / 2, (image.Height + 1) / 2)))
        using (var paint = new SKPaint { BlendMode = SKBlendMode.Src })
        using (paint.Shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear)))
        {
            surface.Canvas.Scale(0.5f);
            surface.Canvas.DrawPaint(paint);
            return surface.Snapshot();
        }
    }

    private SKImage? GpuImage(GRContext gpuContext)
    {
        if (UploadsSingleSprites) return null;
        var image = LoadedPixels?.GpuImage(gpuContext);
        if (image != null) KeepPacked();
        return image;
    }

    private void MakeEvictable()
    {
        _isTrackedForEviction = true;
        MarkUsed();
        _evictablePages.Add(this);
    }

    private PagePixels Read()
    {
        SKImage? image = null;
        try
        {
            image = _load();
        }
        catch (Exception exception) when (ProcessLock.IsTaken(exception))
        {
            _ = RetryLoading();
        }
        return image != null && _usesHalfSize && IsHighResolution ? new PagePixels(Halve(image), 2) : new PagePixels(image, 1);
    }

    /// <summary>
    /// Loads the page again after another program, such as a virus scanner, had locked its file. Until then, the page is empty.
    /// </summary>
    private async Task RetryLoading()
    {
        await Task.Delay(_retryDelay, Time.Device).ConfigureAwait(false);
        var fresh = new Lazy<PagePixels>(Read);
        if (fresh.Value.Size.IsEmpty) return; // the file is still locked, and Read has started the next attempt
        MainThread.Post(() =>
        {
            if (!IsLoaded || !_pixels.Value.Size.IsEmpty) // the page was released meanwhile, or another attempt has loaded it
            {
                fresh.Value.Release();
                return;
            }
            ReplacePixels(fresh);
            PixelVersion++;
            _ = Task.Run(OptimizePixels);
        });
    }

    /// <summary>Loads the page again when the window needs it at another size.</summary>
    private void ReloadAtWantedSize()
    {
        var before = _pixels;
        Task.Run(() =>
        {
            if (before.Value.Size.IsEmpty || before.Value.Step == WantedStep) return;
            var fresh = Read();
            MainThread.Post(() =>
            {
                // the pixels are out of date, because the window or the page has changed again
                if (_pixels != before || fresh.Step != WantedStep || fresh.Size.IsEmpty)
                {
                    fresh.Release();
                    return;
                }
                ReplacePixels(new Lazy<PagePixels>(fresh));
                PixelVersion++;
                _ = Task.Run(OptimizePixels);
            });
        });
    }

    private void ReplaceWithPacked(Lazy<PagePixels> pixels, PackedPixels packed)
    {
        if (pixels != _pixels) return;
        VertexBatch.DiscardPaint(this);
        lock (_loadLock) pixels.Value.Put(packed);
        _pendingUploads.Enqueue(this);
    }

    private void ReplacePixels(Lazy<PagePixels> pixels)
    {
        var before = _pixels;
        _pixels = pixels;
        Interlocked.CompareExchange(ref _optimized, null, before); // otherwise, this field would keep the old pixels in memory
        VertexBatch.DiscardPaint(this);
        if (!before.IsValueCreated) return;
        lock (_loadLock) before.Value.Release();
    }

    /// <summary>
    /// Prepares loaded pixels for drawing. Most pages are compressed, because their pixels are rarely read again: a graphics card has its
    /// own copy, and without a graphics card, sprites are extracted one by one. For all other pages, smaller copies are created now, so
    /// that no frame has to wait for them. Only one thread may prepare the same pixels, because they are released after compression.
    /// </summary>
    private async Task OptimizePixels()
    {
        var pixels = _pixels;
        if (Interlocked.Exchange(ref _optimized, pixels) == pixels) return;
        _ = pixels.Value;
        if (!await _drawsInMemory.Task.ConfigureAwait(false) || !(IsDrawnWhole || HasSingleSprite))
        {
            PackedPixels? packed;
            lock (_loadLock) packed = pixels == _pixels ? pixels.Value.Pack() : null;
            if (packed != null) MainThread.Post(() => ReplaceWithPacked(pixels, packed));
            return;
        }
        lock (_loadLock)
        {
            if (pixels != _pixels || pixels.Value.FullImage is not { } image) return; // the page was released meanwhile
            using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(1, 1));
            surface.Canvas.Scale(0.25f);
            surface.Canvas.DrawImage(image, 0, 0, VertexBatch.Sampling);
        }
    }
}
