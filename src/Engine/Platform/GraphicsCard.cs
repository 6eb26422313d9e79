using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// OpenGL in a window. The content of the graphics card can get lost, for example by sleep or a new driver, and not every system reports
/// this.
/// </summary>
internal sealed unsafe class GraphicsCard : IDisposable
{
    /// <summary>
    /// Smallest size of textures that the card must support. Atlas pages have this size, but OpenGL guarantees only 1024.
    /// </summary>
    private const int MinTexture = 4096;

    private static readonly string[] _software = [
        "llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render", "Software Rasterizer"];

    private static readonly TimeSpan _checkInterval = TimeSpan.FromSeconds(2);
    private static readonly SKColor _markColor = SKColors.Magenta; // all cards store this colour exactly

    /// <summary>Whether a developer has simulated the loss of the graphics card.</summary>
    private static bool _isLossSimulated;

    private readonly SDL_Window* _window;
    private readonly GRContext _context;
    private readonly int _largest;

    /// <summary>
    /// Pixel with a known colour. If the colour has changed, the content of the card was lost. Null if the card returns a wrong colour even
    /// at the start.
    /// </summary>
    private readonly SKSurface? _mark;

    private readonly SDL_GLContextState* _gl;
    private long _lastCheck = Stopwatch.GetTimestamp();
    private long _shown = Stopwatch.GetTimestamp();

    private GraphicsCard(SDL_Window* window, SDL_GLContextState* gl, GRContext context, int largest)
    {
        _window = window;
        _gl = gl;
        (_context, _largest) = (context, largest);
        Sdl.Check(SDL_GL_SetSwapInterval(1), "Vertical sync");
        _mark = SKSurface.Create(context, budgeted: false, new SKImageInfo(1, 1, SKColorType.Rgba8888, SKAlphaType.Premul));
        _mark?.Canvas.Clear(_markColor);
        if (!HasMark()) _mark = null;
        FramePainter.IsContextLost = () => _mark != null && !HasMark();
        DevCommands.Add("card", "deletes all textures of the graphics card; \"card gone\" also makes it unavailable", SimulateLoss);
    }

    /// <param name="trustsAny">Whether to accept OpenGL that is emulated by the processor.</param>
    /// <returns>Null if the processor should draw without OpenGL.</returns>
    internal static GraphicsCard? In(SDL_Window* window, bool trustsAny)
    {
        var gl = window == null || _isLossSimulated ? null : SDL_GL_CreateContext(window);
        if (gl == null) return null;
        // Skia must not find the functions of EGL: the process would crash on systems that create windows with GLX.
        using var found = GRGlInterface.CreateOpenGl(
            static name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        var largest = found == null ? 0 : LargestTexture();
        var context = largest < MinTexture || (IsSoftware() && !trustsAny) ? null : GRContext.CreateGl(found);
        if (context != null) return new GraphicsCard(window, gl, context, largest);
        SDL_GL_DestroyContext(gl);
        return null;
    }

    /// <summary>Returns a surface for the next frame of the window. Null if the window is too large for the card.</summary>
    internal SKSurface? Surface(int width, int height)
    {
        const uint rgba8 = 0x8058;
        if (Math.Max(width, height) > _largest) return null;
        using var target = new GRBackendRenderTarget(width, height, 0, 8, new GRGlFramebufferInfo(0, rgba8));
        return SKSurface.Create(_context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    /// <returns>False if the content of the card was lost, or if no frame could be shown for some time.</returns>
    internal bool Show()
    {
        _context.Flush();
        if (SDL_GL_SwapWindow(_window)) _shown = Stopwatch.GetTimestamp();
        return Stopwatch.GetElapsedTime(_shown) < _checkInterval && StillHasContent();
    }

    public void Dispose()
    {
        _context.AbandonContext(); // the drawing library must not delete its objects on the card, because OpenGL itself deletes them
        (FramePainter.GpuContext, FramePainter.IsContextLost) = (null, null);
        _mark?.Dispose();
        _context.Dispose();
        SDL_GL_DestroyContext(_gl);
    }

    /// <summary>
    /// Whether the processor emulates OpenGL. Drawing without OpenGL takes a seventh of the time then, and 200 MB less memory.
    /// </summary>
    private static bool IsSoftware()
    {
        const uint renderer = 0x1F01;
        var ask = (delegate* unmanaged[Cdecl]<uint, byte*>)SDL_GL_GetProcAddress("glGetString");
        var name = ask == null ? null : Marshal.PtrToStringUTF8((nint)ask(renderer));
        return name != null && Array.Exists(_software, s => name.Contains(s, StringComparison.OrdinalIgnoreCase));
    }

    private static int LargestTexture()
    {
        const uint largestTexture = 0x0D33;
        var size = 0;
        var ask = (delegate* unmanaged[Cdecl]<uint, int*, void>)SDL_GL_GetProcAddress("glGetIntegerv");
        if (ask != null) ask(largestTexture, &size);
        return size;
    }

    /// <summary>
    /// Whether the card still has its content. Checked only every two seconds, because the card has to finish all its work first.
    /// </summary>
    private bool StillHasContent()
    {
        if (_mark == null || Stopwatch.GetElapsedTime(_lastCheck) < _checkInterval) return true;
        _lastCheck = Stopwatch.GetTimestamp();
        return HasMark();
    }

    private bool HasMark()
    {
        uint pixel = 0;
        var info = new SKImageInfo(1, 1, SKColorType.Bgra8888, SKAlphaType.Premul);
        return _mark?.ReadPixels(info, (nint)(&pixel), sizeof(uint), 0, 0) == true && pixel == (uint)_markColor;
    }

    private static string? SimulateLoss(IReadOnlyList<string> words)
    {
        _isLossSimulated = words is ["gone"];
        const int most = 4096;
        var all = stackalloc uint[most];
        for (var i = 0; i < most; i++) all[i] = (uint)i + 1;
        foreach (var kind in (string[])["glDeleteTextures", "glDeleteFramebuffers"])
            ((delegate* unmanaged[Cdecl]<int, uint*, void>)SDL_GL_GetProcAddress(kind))(most, all);
        return null;
    }
}
