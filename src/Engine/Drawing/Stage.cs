using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// A texture that cameras film into (<see cref="Camera.Stage"/>), for example to show a figure in a window. It keeps its last picture
/// when the camera is switched off.
/// </summary>
public sealed class Stage : Texture
{
    private readonly bool _fits;
    private OwnPixels? _own; // made by the thread that draws
    private SKSurface? _surface;

    /// <summary>One with as many pixels as the <see cref="StageImage"/> that shows it takes on the screen.</summary>
    public Stage() : base(1, 1) => _fits = true;

    public Stage(int width, int height) : base(width, height) { }

    internal Painter Painter { get; } = new();

    internal SKSurface Surface => _surface is { Handle: not 0 } ? _surface : _surface = Own.Hold(FramePainter.NewSurface(Width, Height));

    private OwnPixels Own => _own ??= new OwnPixels(this);

    internal void Fit(Vector2 shown)
    {
        var (width, height) = (Math.Max(1, (int)MathF.Round(shown.X)), Math.Max(1, (int)MathF.Round(shown.Y)));
        if (!_fits || (width == Width && height == Height)) return;
        (Width, Height) = (width, height);
        _surface?.Dispose();
        _surface = null;
    }

    internal void Keep()
    {
        Image?.Dispose();
        Image = Own.Hold(Surface.Snapshot());
    }
}
