using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>A native window and the surface that fills it: drawn by the graphics card, or in memory where there is no OpenGL.</summary>
internal sealed unsafe class SdlWindow : IDisposable
{
    private static readonly string[] _software = [
        "llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render", "Software Rasterizer"];

    private static readonly SKColor _ground = new(0x5b, 0x7d, 0x3c);

    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _gl;
    private readonly GRContext? _gpu;
    private readonly float _forcedScale;
    private SKSurface? _surface;
    private WaylandView? _view;
    private bool _takesText;
    private (int, int, int, int, int Caret) _textPlace;

    /// <param name="size">Null for a window that suits the display.</param>
    /// <param name="forcedScale">0 for that of the display.</param>
    /// <param name="trustsAnyCard">Also one that the processor plays.</param>
    /// <exception cref="StartFailure">There is no display.</exception>
    internal SdlWindow(string title, (int Width, int Height)? size, float forcedScale, bool trustsAnyCard)
    {
        _forcedScale = forcedScale;
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0"); // fingers come as fingers
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH", "1"); // the click with which somebody comes back counts, as under Windows
        SDL_SetHint("SDL_IME_IMPLEMENTED_UI", "composition"); // the text field shows letters that are being put together
        SDL_SetHint("SDL_QUIT_ON_LAST_WINDOW_CLOSE", "0"); // only signals ask to quit then, and those never wait for an answer
        SDL_SetAppMetadata(App.ProductName, App.Version, App.Id);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw NoWindow();
        if (SDL_GetCurrentVideoDriver() == "x11")
        {
            XErrors.Survive();
            XTimes.Tell();
        }
        var (width, height) = size ?? SuitingSize();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        const SDL_WindowFlags plain =
            SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (trustsAnyCard || MayHaveCard()) _window = SDL_CreateWindow(title, width, height, plain | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        if (_window != null)
        {
            _gl = SDL_GL_CreateContext(_window);
            if (_gl != null)
            {
                // Without this filter the process ends where windows come through GLX.
                using var gl = GRGlInterface.CreateOpenGl(
                    static name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
                _gpu = gl == null || (IsSoftware() && !trustsAnyCard) ? null : GRContext.CreateGl(gl);
            }
        }
        if (_gpu != null)
        {
            Sdl.Check(SDL_GL_SetSwapInterval(1), "Vertical sync");
        }
        else
        {
            Log.Info("No graphics card, so the picture is drawn in memory");
            SDL_SetHint("SDL_FRAMEBUFFER_ACCELERATION", "0"); // otherwise the finished picture still goes through the software's OpenGL
            if (_gl != null) SDL_GL_DestroyContext(_gl);
            if (_window != null) SDL_DestroyWindow(_window);
            _gl = null;
            _window = SDL_CreateWindow(title, width, height, plain);
            if (_window == null) throw NoWindow();
        }
        SDL_SetWindowMinimumSize(_window, 800, 450); // smaller ones would shrink the buttons below a fingertip
        Measure();
    }

    internal int Width { get; private set; }

    internal int Height { get; private set; }

    /// <summary>Pixels for one unit of the window's own coordinates.</summary>
    internal float Density { get; private set; } = 1;

    internal bool IsMinimised => WaylandView.IsHidden ||
        (SDL_GetWindowFlags(_window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) != 0;

    internal float RefreshRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window));
            return mode != null && mode->refresh_rate >= 30 ? mode->refresh_rate : 60;
        }
    }

    internal void Show()
    {
        Sdl.Check(SDL_ShowWindow(_window), "Showing the window");
        _view = WaylandView.Of(_window);
        if (App.Icon == null || Pictures.Find(App.Icon) is not { Page: { } page } icon) return;
        page.Prepare();
        AwaitIcon(icon, page);
    }

    /// <summary>Other systems tell it with a signal.</summary>
    internal void WatchSessionEnd()
    {
        if (OperatingSystem.IsWindows()) SessionEnd.Watch(_window);
    }

    internal bool FillsScreen
    {
        get => (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set => Sdl.Check(SDL_SetWindowFullscreen(_window, value), "Switching full screen");
    }

    /// <summary>After every change of size or display.</summary>
    internal void Measure()
    {
        int width, height;
        Sdl.Check(SDL_GetWindowSizeInPixels(_window, &width, &height), "Measuring the window");
        Density = Math.Max(0.1f, SDL_GetWindowPixelDensity(_window));
        Screen.SetSize(width, height, _forcedScale > 0 ? _forcedScale : Math.Max(0.5f, SDL_GetWindowDisplayScale(_window)));
        AtlasPage.Expect(inMemory: _gpu == null, height);
        Screen.RefreshRate = RefreshRate;
        if (_surface != null && width == Width && height == Height) return;
        (Width, Height) = (Math.Max(1, width), Math.Max(1, height));
        _surface?.Dispose();
        if (_gpu == null)
        {
            _surface = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul));
            return;
        }
        const uint rgba8 = 0x8058;
        using var target = new GRBackendRenderTarget(Width, Height, 0, 8, new GRGlFramebufferInfo(0, rgba8));
        _surface = SKSurface.Create(_gpu, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    /// <param name="shot">Also saves the frame there.</param>
    internal void Draw(string? shot)
    {
        if (_surface == null) return;
        Loop.Draw(_surface.Canvas, Width, Height, Screen.Scale);
        if (shot != null) Shots.Save(_surface, shot);
        Present(_surface);
    }

    /// <summary>Nothing but a few words, while there is no game to draw. Opens the window.</summary>
    internal void Say(string text)
    {
        if (_surface == null) return;
        SDL_ShowWindow(_window);
        var (size, width) = (Height / 22f, Width * 0.8f);
        var words = new TextLayout(new TextShape(text, size, FontWeight.Bold, TextAlign.Center, width, Wrap: true, 0, Mirrored: false));
        var canvas = _surface.Canvas;
        canvas.Clear(_ground);
        canvas.Save();
        canvas.Translate((Width - width) / 2, (Height - words.Size.Y) / 2);
        words.Draw(canvas, TextStyle.Plain, Color.White, 1);
        canvas.Restore();
        Present(_surface);
    }

    private void Present(SKSurface surface)
    {
        if (_gpu != null)
        {
            _gpu.Flush();
            _view?.Ask();
            SDL_GL_SwapWindow(_window);
            return;
        }
        var screen = SDL_GetWindowSurface(_window);
        if (screen == null || screen->w != Width || screen->h != Height) return;
        using var pixels = surface.PeekPixels();
        var bytes = Width * 4;
        for (var y = 0; y < Height; y++)
        {
            Buffer.MemoryCopy(
                (byte*)pixels.GetPixels() + (long)y * pixels.RowBytes, (byte*)screen->pixels + (long)y * screen->pitch, bytes, bytes);
        }
        _view?.Ask();
        SDL_UpdateWindowSurface(_window);
    }

    /// <summary>Text input is on only while a field has the focus.</summary>
    internal void FollowTextEntry()
    {
        if (!TextEntry.WantsText)
        {
            if (_takesText) SDL_StopTextInput(_window);
            _takesText = false;
            return;
        }
        if (TextEntry.TakeDropped()) SDL_ClearComposition(_window);
        var area = TextEntry.Area;
        var rect = new SDL_Rect
        {
            x = (int)(area.Min.X / Density),
            y = (int)((Height - area.Max.Y) / Density),
            w = (int)(area.Width / Density),
            h = (int)(area.Height / Density),
        };
        var place = (rect.x, rect.y, rect.w, rect.h, Caret: (int)(TextEntry.CaretOffset / Density));
        if (place != _textPlace) SDL_SetTextInputArea(_window, &rect, place.Caret);
        _textPlace = place;
        if (!_takesText) Sdl.Check(SDL_StartTextInput(_window), "Text input");
        _takesText = true;
    }

    public void Dispose()
    {
        _view?.Dispose();
        _surface?.Dispose();
        _gpu?.Dispose();
        if (_gl != null) SDL_GL_DestroyContext(_gl);
        SDL_DestroyWindow(_window);
    }

    /// <summary>
    /// Linux shows each card as a device. Without one OpenGL is played by the processor, and just asking it takes a third of a second.
    /// </summary>
    private static bool MayHaveCard() =>
        !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/dxg") || File.Exists("/dev/nvidiactl");

    /// <summary>OpenGL that the processor plays: drawing in memory takes a seventh of its time and needs 200 MB less.</summary>
    private static bool IsSoftware()
    {
        const uint renderer = 0x1F01;
        var ask = (delegate* unmanaged[Cdecl]<uint, byte*>)SDL_GL_GetProcAddress("glGetString");
        var name = ask == null ? null : Marshal.PtrToStringUTF8((nint)ask(renderer));
        return name != null && Array.Exists(_software, s => name.Contains(s, StringComparison.OrdinalIgnoreCase));
    }

    private static StartFailure NoWindow() =>
        new($"{(HasDisplay() ? StartWords.Current.NoWindow : StartWords.Current.NoDisplay)}\n\n{SDL_GetError()}");

    /// <summary>Linux names it to every program of a desktop.</summary>
    private static bool HasDisplay() => !OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 } || Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 };

    /// <summary>Most of the display, in the shape the game is drawn for.</summary>
    private static (int Width, int Height) SuitingSize()
    {
        SDL_Rect free;
        if (!Sdl.Check(SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free), "Measuring the display")) return HostOptions.SmallSize;
        var width = Math.Min(free.w, free.h * 16 / 9) * 17 / 20;
        return (width, width * 9 / 16);
    }

    /// <summary>Its page is read on another thread, and only this one may look at the pixels: they can go at any time.</summary>
    private void AwaitIcon(Picture icon, AtlasPage page) => MainThread.Post(() =>
    {
        if (!page.IsLoaded) AwaitIcon(icon, page);
        else if (page.Cut(icon.Region) is { } drawn) SetIcon(icon, drawn);
    });

    private void SetIcon(Picture icon, SKImage drawn)
    {
        const int size = 128;
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        if (surface == null) return;
        var scale = size / Math.Max(icon.Size.X, icon.Size.Y);
        var (at, room) = (icon.TrimOffset * scale, icon.TrimmedSize * scale);
        surface.Canvas.DrawImage(
            drawn, SKRect.Create(at.X, at.Y, room.X, room.Y), new SKSamplingOptions(SKCubicResampler.Mitchell));
        using var pixels = surface.PeekPixels();
        var shown = SDL_CreateSurfaceFrom(size, size, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, pixels.GetPixels(), pixels.RowBytes);
        if (shown == null) return;
        SDL_SetWindowIcon(_window, shown); // not every window system has icons
        SDL_DestroySurface(shown);
    }
}
