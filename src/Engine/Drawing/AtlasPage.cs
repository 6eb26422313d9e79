using System.Collections.Concurrent;
using System.Diagnostics;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A texture with many pictures. Its pixels are loaded when they are first needed, or before that in the background.</summary>
public sealed class AtlasPage
{
    private static readonly TimeSpan _evictAfter = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan _retryDelay = TimeSpan.FromMilliseconds(250);

    /// <summary>For the smaller sizes of the pages that are drawn as a whole, such as the ground. With less, one pushes out the other, and
    /// each frame makes them anew.</summary>
    private const long MipmapBytes = 20 << 20;

    /// <summary>Up to this height of the window buttons, and the world at its closest, are shown at half their size or less.</summary>
    private const int SmallWindowHeight = 800;

    private static readonly TaskCompletionSource<bool> _drawsInMemory = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Pages that go when they are unused, and that have their pixels or wait for them.</summary>
    private static readonly List<AtlasPage> _evictablePages = [];

    /// <summary>Pages that have been read, and are soon seen.</summary>
    private static readonly Queue<AtlasPage> _pendingUploads = [];

    /// <summary>Lists of pictures are read on other threads while the window is measured.</summary>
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

    /// <summary>What it is drawn from. Null while a seldom page is on its way: its pictures appear a moment later, and the game doesn't
    /// stop for them. On a graphics card also null for a page that comes apart.</summary>
    internal SKImage? Image => FramePainter.GpuContext is { } card && !StaysInMemory ? GpuImage(card) : LoadedPixels?.FullImage;

    public bool IsLoaded => _pixels.IsValueCreated;

    /// <summary>Whether its pictures can be seen now. Whoever asks needs them, so that they come.</summary>
    public bool IsAvailable => LoadedPixels is { Size.IsEmpty: false };

    /// <summary>Its pictures appear a moment later. False for one that can't be read: nobody has to wait for it. Whoever asks needs them,
    /// so that they come.</summary>
    public bool IsLoading => LoadedPixels == null;

    /// <summary>Pictures are cut out of it one by one: asking for the whole page would take long.</summary>
    internal bool IsPacked => IsLoaded && _pixels.Value.IsPacked;

    /// <summary>What its pixels take of the memory now.</summary>
    internal long Bytes => _pixels.IsValueCreated ? _pixels.Value.Bytes : 0;

    /// <summary>From the image to the page: a small window without a graphics card holds fine pages at half their size.</summary>
    internal SKMatrix Scale => SKMatrix.CreateScale(_pixels.Value.Step, _pixels.Value.Step);

    /// <summary>Its pixels go again when nobody has needed them for a minute.</summary>
    internal bool IsEvictable { get; set; }

    /// <summary>For what is drawn beside the screen.</summary>
    internal bool StaysInMemory { get; init; }

    /// <summary>Seen at once, and then no more for a long time.</summary>
    internal bool IsShortLived { get; set; }

    /// <summary>How many pictures lie on it.</summary>
    internal int SpriteCount { get; set; }

    /// <summary>One picture fills it, such as a sky. To pack it would only mean to unpack all of it in the frame that shows it, and it goes
    /// soon anyway.</summary>
    internal bool HasSingleSprite => SpriteCount == 1 && (IsEvictable || IsShortLived);

    /// <summary>A graphics card gets the few of its pictures that are seen, one by one: for a whole page the game would stop.</summary>
    internal bool UploadsSingleSprites => FramePainter.GpuContext != null && IsEvictable && !HasSingleSprite;

    /// <summary>Drawn for the closest look on a large display.</summary>
    internal bool IsHighResolution
    {
        get;
        set
        {
            if (value && !field) _highResolutionPages.Enqueue(this);
            field = value;
        }
    }

    /// <summary>Set by a window. Pictures on demand have to be whole at once.</summary>
    internal static bool EvictionEnabled { get; set; }

    /// <summary>Counts how often a page got other pixels: whoever keeps what was made of them makes it anew.</summary>
    internal static int PixelVersion { get; private set; }

    /// <summary>A part of the page in its image.</summary>
    internal SKRect ToImageRegion(SKRect region)
    {
        var step = _pixels.Value.Step;
        return new SKRect(region.Left / step, region.Top / step, region.Right / step, region.Bottom / step);
    }

    /// <summary>The pixels of a part alone. Null while the page is on its way.</summary>
    internal SKImage? Cut(SKRect region) => LoadedPixels?.Cut(SKRectI.Round(ToImageRegion(region)));

    /// <summary>The pixels of a part with one more on each side where the page has them, and where the part lies in it.</summary>
    internal (SKImage Image, SKRect Part)? CutWithMargin(SKRect region)
    {
        if (LoadedPixels is not { Size: { IsEmpty: false } size } pixels) return null;
        var part = ToImageRegion(region);
        var cut = SKRectI.Intersect(SKRectI.Inflate(SKRectI.Ceiling(part, outwards: true), 1, 1), SKRectI.Create(size));
        part.Offset(-cut.Left, -cut.Top);
        return pixels.Cut(cut) is { } image ? (image, part) : null;
    }

    /// <summary>Whether there is ink at a point within one of its drawings. While it is on its way, all of that counts: what is tapped was
    /// seen, and nobody waits for the page, nor keeps it unpacked.</summary>
    internal bool IsOpaqueAt(Vector2 point)
    {
        if (LoadedPixels is not { } pixels) return true;
        var at = ToImageRegion(SKRect.Create(point.X, point.Y, 0, 0));
        return pixels.AlphaAt((int)at.Left, (int)at.Top) > 127;
    }

    /// <summary>Loads the pixels on another thread, so that the first drawing doesn't wait for them.</summary>
    public void Prepare()
    {
        if (IsLoaded || _isTrackedForEviction) return;
        if ((IsEvictable || IsShortLived) && EvictionEnabled) MakeEvictable();
        _ = Task.Run(OptimizePixels);
    }

    /// <summary>A window tells how it draws, and how high it is.</summary>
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

    /// <summary>Whoever draws with what was made of its pixels needs the page as much as those who ask for them.</summary>
    internal void MarkUsed()
    {
        if (_isTrackedForEviction) _lastUsed = Time.Device.GetTimestamp();
    }

    /// <summary>The same for a graphics card, which has what it draws: the pixels here are no longer needed whole.</summary>
    internal void KeepPacked()
    {
        if (LoadedPixels != null && _optimized != _pixels) _ = Task.Run(OptimizePixels);
    }

    /// <summary>Brings pages to the graphics card before they are seen, for about this long.</summary>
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

    /// <summary>Lets go of the pixels of pages that were long unused. Behind each drawn frame, as by then everything on the screen has
    /// asked for its page: after a pause nobody has for long.</summary>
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

    /// <summary>The pixels, or null while a seldom page is on its way.</summary>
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

    /// <summary>The step of fine pages in the window as it is now.</summary>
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

    /// <summary>Another program holds the file, as those against viruses do. Until it lets go, the page is empty.</summary>
    private async Task RetryLoading()
    {
        await Task.Delay(_retryDelay, Time.Device).ConfigureAwait(false);
        var fresh = new Lazy<PagePixels>(Read);
        if (fresh.Value.Size.IsEmpty) return; // that has begun to wait, too
        MainThread.Post(() =>
        {
            if (!IsLoaded || !_pixels.Value.Size.IsEmpty) // nobody needs it any more
            {
                fresh.Value.Release();
                return;
            }
            ReplacePixels(fresh);
            PixelVersion++;
            _ = Task.Run(OptimizePixels);
        });
    }

    /// <summary>Loads the page anew when the window wants it larger or smaller.</summary>
    private void ReloadAtWantedSize()
    {
        var before = _pixels;
        Task.Run(() =>
        {
            if (before.Value.Size.IsEmpty || before.Value.Step == WantedStep) return;
            var fresh = Read();
            MainThread.Post(() =>
            {
                if (_pixels != before || fresh.Step != WantedStep || fresh.Size.IsEmpty) // the window has changed again
                {
                    fresh.Release();
                    return;
                }
                ReplacePixels(new Lazy<PagePixels>(fresh));
                PixelVersion++;
            });
        });
    }

    private void ReplaceWithPacked(Lazy<PagePixels> pixels, PackedPixels packed)
    {
        if (pixels != _pixels) return;
        VertexBatch.Forget(this);
        lock (_loadLock) pixels.Value.Put(packed);
        _pendingUploads.Enqueue(this);
    }

    private void ReplacePixels(Lazy<PagePixels> pixels)
    {
        var before = _pixels;
        _pixels = pixels;
        Interlocked.CompareExchange(ref _optimized, null, before); // it would hold what was packed
        VertexBatch.Forget(this);
        if (!before.IsValueCreated) return;
        lock (_loadLock) before.Value.Release();
    }

    /// <summary>A graphics card has its own copies, and without one pictures are cut out of most pages one by one: so they lie packed. The
    /// smaller sizes of the others would otherwise be made while a frame waits for them. Once is enough, however often it is wanted until
    /// then: the pixels go when they are packed, and nobody may still be reading them.</summary>
    private async Task OptimizePixels()
    {
        var pixels = _pixels;
        if (Interlocked.Exchange(ref _optimized, pixels) == pixels) return;
        _ = pixels.Value;
        if (!await _drawsInMemory.Task.ConfigureAwait(false) || !(IsHighResolution || HasSingleSprite))
        {
            PackedPixels? packed;
            lock (_loadLock) packed = pixels == _pixels ? pixels.Value.Pack() : null;
            if (packed != null) MainThread.Post(() => ReplaceWithPacked(pixels, packed));
            return;
        }
        lock (_loadLock)
        {
            if (pixels != _pixels || pixels.Value.FullImage is not { } image) return; // it is gone again
            using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(1, 1));
            surface.Canvas.Scale(0.25f);
            surface.Canvas.DrawImage(image, 0, 0, VertexBatch.Sampling);
        }
    }
}
