using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A texture with many pictures. Its pixels are loaded when they are first needed, or before that in the background.</summary>
public sealed class AtlasPage(string name, Func<SKImage?> load)
{
    private const long MillisecondsKept = 60_000;

    /// <summary>With less, the smaller sizes of one page push out those of another, and each frame makes them anew.</summary>
    private const long RoomForSizes = 96 << 20;

    private static readonly TaskCompletionSource<bool> _drawsInMemory = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Seldom pages that have their pixels, or wait for them.</summary>
    private static readonly List<AtlasPage> _passing = [];

    private Lazy<SKImage?> _image = new(load);
    private long _used;
    private bool _isPassing;

    public string Name { get; } = name;

    /// <summary>Null while a seldom page is on its way: its pictures appear a moment later, and the game doesn't stop for them.</summary>
    public SKImage? Image
    {
        get
        {
            if (!IsSeldom || !Passes) return _image.Value;
            _used = Environment.TickCount64;
            if (_image.IsValueCreated) return _image.Value;
            Prepare();
            return null;
        }
    }

    public bool IsLoaded => _image.IsValueCreated;

    /// <summary>Its pixels go again when nobody has needed them for a minute.</summary>
    internal bool IsSeldom { get; set; }

    /// <summary>Set by a window. Pictures on demand have to be whole at once.</summary>
    internal static bool Passes { get; set; }

    /// <summary>Loads the pixels on another thread, so that the first drawing doesn't wait for them.</summary>
    public void Prepare()
    {
        if (IsLoaded || _isPassing) return;
        if (IsSeldom && Passes)
        {
            _isPassing = true;
            _used = Environment.TickCount64;
            _passing.Add(this);
        }
        _ = Load(_image);
    }

    /// <summary>A window tells how it draws. In memory, the smaller sizes of a page would otherwise be made while a frame waits.</summary>
    internal static void Expect(bool inMemory)
    {
        if (inMemory) SKGraphics.SetResourceCacheTotalByteLimit(RoomForSizes);
        _drawsInMemory.TrySetResult(inMemory);
    }

    /// <summary>Lets go of the pixels of seldom pages that were long unused.</summary>
    internal static void ReleaseUnused()
    {
        var now = Environment.TickCount64;
        for (var i = _passing.Count - 1; i >= 0; i--)
        {
            var page = _passing[i];
            if (!page.IsLoaded || now - page._used < MillisecondsKept) continue;
            _passing.RemoveAt(i);
            page.Release();
        }
    }

    private static async Task Load(Lazy<SKImage?> page)
    {
        await Task.Run(() => page.Value).ConfigureAwait(false);
        if (!await _drawsInMemory.Task.ConfigureAwait(false) || page.Value is not { } image) return;
        using var surface = SKSurface.Create(FramePainter.InMemory(1, 1));
        surface.Canvas.Scale(0.25f);
        surface.Canvas.DrawImage(image, 0, 0, VertexBatch.Sampling); // makes all sizes, and they stay
    }

    internal void Release()
    {
        var image = _image;
        _image = new Lazy<SKImage?>(load);
        _isPassing = false;
        VertexBatch.Forget(this);
        if (image.IsValueCreated) image.Value?.Dispose();
    }
}
