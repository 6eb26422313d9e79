using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Texture on which a camera draws (<see cref="Camera.Target"/>), for example to show a figure in a window. It keeps its last image when
/// the camera is switched off.
/// </summary>
public sealed class RenderTexture : Texture
{
    private readonly bool _fitsImage;
    private DeferredImageDisposal? _disposal; // created by the thread that draws
    private SKSurface? _surface;

    /// <summary>Creates a texture whose size follows the size of its <see cref="RenderTextureImage"/> on the screen.</summary>
    public RenderTexture() : base(1, 1) => _fitsImage = true;

    public RenderTexture(int width, int height) : base(width, height) { }

    internal Painter Painter { get; } = new();

    internal SKSurface Surface =>
    _surface is { Handle: not 0 } ? _surface : _surface = Disposal.Track(FramePainter.NewSurface(Width, Height));

    private DeferredImageDisposal Disposal => _disposal ??= new DeferredImageDisposal(this);

    internal void ResizeTo(Vector2 shown)
    {
        var (width, height) = (Math.Max(1, (int)MathF.Round(shown.X)), Math.Max(1, (int)MathF.Round(shown.Y)));
        if (!_fitsImage || (width == Width && height == Height)) return;
        (Width, Height) = (width, height);
        _surface?.Dispose();
        _surface = null;
    }

    internal void TakeSnapshot()
    {
        Image?.Dispose();
        Image = Disposal.Track(Surface.Snapshot());
    }
}
