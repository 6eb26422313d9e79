using System.Diagnostics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>A native window and the surface that fills it: drawn by the graphics card, or in memory where there is no OpenGL.</summary>
internal sealed unsafe class SdlWindow : IDisposable
{
    private static readonly SKColor _backgroundColor = new(0x5b, 0x7d, 0x3c);
    private static readonly TimeSpan _stableAfter = TimeSpan.FromSeconds(10);

    /// <summary>Smaller windows would shrink the buttons below a fingertip; only a small display gets one.</summary>
    private const int MinWidth = 800;

    /// <summary>Longer than a window manager takes to give a window its old size.</summary>
    private static readonly TimeSpan _restoreDelay = TimeSpan.FromSeconds(0.3);

    /// <summary>How often in a row a card may lose its pictures: somebody may open a laptop for a short look, and do so again.</summary>
    private const int MaxLosses = 3;

    private readonly string _title;
    private readonly float _forcedScale;
    private readonly bool _trustsAnyCard;
    private SDL_Window* _window;
    private GraphicsCard? _card;
    private long _renewed;
    private int _losses;
    private (int X, int Y, int Width, int Height, bool IsMaximised) _beforeFullScreen;
    private SKSurface? _surface;
    private WaylandView? _view;
    private bool _isShown;
    private bool _watchesSession;
    private bool _takesText;
    private (int, int, int, int, int Caret) _textPlace;

    /// <param name="size">Null for a window that suits the display.</param>
    /// <param name="forcedScale">0 for that of the display.</param>
    /// <param name="trustsAnyCard">Also one that the processor plays.</param>
    /// <exception cref="StartupException">There is no display.</exception>
    internal SdlWindow(string title, (int Width, int Height)? size, float forcedScale, bool trustsAnyCard)
    {
        (_title, _forcedScale, _trustsAnyCard) = (title, forcedScale, trustsAnyCard);
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0"); // fingers come as fingers
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH", "1"); // the click with which somebody comes back counts, as under Windows
        SDL_SetHint("SDL_IME_IMPLEMENTED_UI", "composition"); // the text field shows letters that are being put together
        SDL_SetHint("SDL_QUIT_ON_LAST_WINDOW_CLOSE", "0"); // only signals ask to quit then, and those never wait for an answer
        SDL_SetAppMetadata(App.ProductName, App.Version, App.Id);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw NoWindow();
        SystemLibraries.CheckFonts();
        if (SDL_GetCurrentVideoDriver() == "x11")
        {
            XErrors.IgnoreErrors();
            XEvents.Correct();
        }
        var (width, height) = size ?? SuitingSize();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        if (trustsAnyCard || MayHaveCard()) _window = Open(width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        _card = GraphicsCard.In(_window, trustsAnyCard);
        if (_card == null) DrawInMemory(width, height);
        if (_window == null) throw NoWindow();
        _beforeFullScreen = Place();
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
        _isShown = true;
        Sdl.Check(SDL_ShowWindow(_window), "Showing the window");
        _view = WaylandView.Of(_window);
        if (App.Icon == null || Sprites.Find(App.Icon) is not { Page: { } page } icon) return;
        page.Prepare();
        AwaitIcon(icon, page);
    }

    /// <summary>Other systems tell it with a signal.</summary>
    internal void WatchSessionEnd()
    {
        _watchesSession = true;
        if (OperatingSystem.IsWindows()) SessionEnd.Watch(_window);
    }

    internal bool IsFullScreen
    {
        get => (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set
        {
            if (value && Place() is var now && !IsStillLarge(now)) _beforeFullScreen = now;
            Sdl.Check(SDL_SetWindowFullscreen(_window, value), "Switching full screen");
        }
    }

    /// <summary>After the window has filled the screen. SDL moves it on its way there, and icewm forgets its old place over that.</summary>
    internal void RestoreSize() => Task.Delay(_restoreDelay).ContinueWith(_ => MainThread.Post(() =>
    {
        if (IsFullScreen || !IsStillLarge(Place())) return;
        SDL_SetWindowSize(_window, _beforeFullScreen.Width, _beforeFullScreen.Height);
        SDL_SetWindowPosition(_window, _beforeFullScreen.X, _beforeFullScreen.Y);
    }), TaskScheduler.Default);

    /// <summary>The screen's size is that of a window still on its way back, never its old one.</summary>
    private bool IsStillLarge((int X, int Y, int Width, int Height, bool IsMaximised) place)
    {
        SDL_Rect screen;
        return !place.IsMaximised && SDL_GetDisplayBounds(SDL_GetDisplayForWindow(_window), &screen)
            && (place.Width, place.Height) == (screen.w, screen.h);
    }

    /// <summary>After every change of size or display.</summary>
    internal void Measure()
    {
        int width, height;
        Sdl.Check(SDL_GetWindowSizeInPixels(_window, &width, &height), "Measuring the window");
        Density = Math.Max(0.1f, SDL_GetWindowPixelDensity(_window));
        Screen.SetSize(width, height, _forcedScale > 0 ? _forcedScale : Math.Max(0.5f, SDL_GetWindowDisplayScale(_window)));
        AtlasPage.Configure(inMemory: _card == null, height);
        Screen.RefreshRate = RefreshRate;
        if (_surface != null && width == Width && height == Height) return;
        (Width, Height) = (Math.Max(1, width), Math.Max(1, height));
        if (_card == null) SDL_DestroyWindowSurface(_window); // SDL makes it anew for another size, but not for another density
        _surface?.Dispose();
        _surface = _card?.Surface(Width, Height);
        if (_card != null && _surface == null) SwitchToSoftware();
        else _surface ??= SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul));
    }

    /// <param name="shot">Also saves the frame there.</param>
    internal void Draw(string? shot)
    {
        if (_surface == null) return;
        Loop.Draw(_surface.Canvas, Width, Height, Screen.Scale);
        if (shot != null) Screenshots.Save(_surface, shot);
        Present(_surface);
    }

    /// <summary>Nothing but a few words, while there is no game to draw. Opens the window.</summary>
    internal void ShowText(string text)
    {
        if (_surface == null) return;
        SDL_ShowWindow(_window);
        var (size, width) = (Height / 22f, Width * 0.8f);
        var layout = new TextLayout(new TextShape(text, size, FontWeight.Bold, TextAlign.Center, width, Wrap: true, 0, Mirrored: false));
        var canvas = _surface.Canvas;
        canvas.Clear(_backgroundColor);
        canvas.Save();
        canvas.Translate((Width - width) / 2, (Height - layout.Size.Y) / 2);
        layout.Draw(canvas, TextStyle.Plain, Color.White, 1);
        canvas.Restore();
        Present(_surface);
    }

    private void Present(SKSurface surface)
    {
        if (_card != null)
        {
            _view?.RequestFrame();
            if (!_card.Show() && !Loop.QuitRequested) RenewCard();
            return;
        }
        var screen = SDL_GetWindowSurface(_window);
        if (screen == null || screen->w != Width || screen->h != Height) return;
        using var pixels = surface.PeekPixels();
        const SDL_Colorspace colours = SDL_Colorspace.SDL_COLORSPACE_SRGB; // unasked, SDL takes a screen of 30 bits for one with HDR
        SDL_ConvertPixelsAndColorspace(
            Width, Height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888, colours, default, pixels.GetPixels(), pixels.RowBytes,
            screen->format, colours, default, screen->pixels, screen->pitch);
        _view?.RequestFrame();
        SDL_UpdateWindowSurface(_window);
    }

    /// <summary>Everything comes to the card anew. One that fails again and again is left alone.</summary>
    private void RenewCard()
    {
        Log.Warning("The graphics card has lost its pictures");
        _surface?.Dispose();
        _surface = null;
        _card!.Dispose();
        _losses = Stopwatch.GetElapsedTime(_renewed) < _stableAfter ? _losses + 1 : 1;
        _card = _losses > MaxLosses ? null : GraphicsCard.In(_window, _trustsAnyCard);
        _renewed = Stopwatch.GetTimestamp();
        if (_card == null) SwitchToSoftware();
        else Measure();
    }

    /// <summary>The game goes on in another window, for one of OpenGL takes no picture from memory.</summary>
    private void SwitchToSoftware()
    {
        var fills = IsFullScreen;
        var (x, y, width, height, isMaximised) = fills ? _beforeFullScreen : Place();
        _surface?.Dispose();
        _card?.Dispose();
        _view?.Dispose();
        (_surface, _card, _view, _takesText, _textPlace) = (null, null, null, false, default);
        DrawInMemory(width, height);
        if (_window == null)
        {
            Loop.RequestQuit(); // saved
            return;
        }
        SDL_SetWindowPosition(_window, x, y);
        if (isMaximised) SDL_MaximizeWindow(_window);
        if (fills) IsFullScreen = true;
        if (_watchesSession) WatchSessionEnd();
        Measure();
        if (_isShown) Show();
    }

    private (int X, int Y, int Width, int Height, bool IsMaximised) Place()
    {
        int x, y, width, height;
        SDL_GetWindowPosition(_window, &x, &y);
        SDL_GetWindowSize(_window, &width, &height);
        return (x, y, width, height, (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0);
    }

    private void DrawInMemory(int width, int height)
    {
        Log.Info("No graphics card, so the picture is drawn in memory");
        SDL_SetHint("SDL_FRAMEBUFFER_ACCELERATION", "0"); // otherwise the finished picture still goes through the software's OpenGL
        if (_window != null) SDL_DestroyWindow(_window);
        _window = Open(width, height, 0);
    }

    private SDL_Window* Open(int width, int height, SDL_WindowFlags more)
    {
        var window = SDL_CreateWindow(_title, width, height, SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | more);
        SDL_SetWindowMinimumSize(window, Math.Min(MinWidth, width), Math.Min(MinWidth * 9 / 16, height));
        return window;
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
        _card?.Dispose();
        SDL_DestroyWindow(_window);
    }

    /// <summary>
    /// Linux shows each card as a device. Without one OpenGL is played by the processor, and just asking it takes a third of a second.
    /// </summary>
    private static bool MayHaveCard() =>
        !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/dxg") || File.Exists("/dev/nvidiactl");

    private static StartupException NoWindow() =>
        new($"{(DesktopSession.HasDisplay ? StartupMessages.Current.NoWindow : StartupMessages.Current.NoDisplay)}\n\n{SDL_GetError()}");

    /// <summary>Most of the display, in the shape the game is drawn for.</summary>
    private static (int Width, int Height) SuitingSize()
    {
        SDL_Rect free;
        if (!Sdl.Check(SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free), "Measuring the display")) return HostOptions.SmallSize;
        var room = Math.Min(free.w - 16, (free.h - 48) * 16 / 9); // beside the window's own frame
        var width = Math.Min(room, Math.Max(MinWidth, Math.Min(free.w, free.h * 16 / 9) * 17 / 20));
        return (width, width * 9 / 16);
    }

    /// <summary>Its page is read on another thread, and only this one may look at the pixels: they can go at any time.</summary>
    private void AwaitIcon(Sprite icon, AtlasPage page) => MainThread.Post(() =>
    {
        if (!page.IsLoaded) AwaitIcon(icon, page);
        else if (page.Cut(icon.Region) is { } drawn) SetIcon(icon, drawn);
    });

    private void SetIcon(Sprite icon, SKImage image)
    {
        const int size = 128;
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        if (surface == null) return;
        var scale = size / Math.Max(icon.Size.X, icon.Size.Y);
        var (at, room) = (icon.TrimOffset * scale, icon.TrimmedSize * scale);
        surface.Canvas.DrawImage(
            image, SKRect.Create(at.X, at.Y, room.X, room.Y), new SKSamplingOptions(SKCubicResampler.Mitchell));
        using var pixels = surface.PeekPixels();
        var shown = SDL_CreateSurfaceFrom(size, size, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, pixels.GetPixels(), pixels.RowBytes);
        if (shown == null) return;
        SDL_SetWindowIcon(_window, shown); // not every window system has icons
        SDL_DestroySurface(shown);
    }
}
