using System.Diagnostics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// Native window with a surface that fills it. The graphics card draws the surface, or the processor if there is no OpenGL.
/// </summary>
internal sealed unsafe class SdlWindow : IDisposable
{
    private static readonly SKColor _backgroundColor = new(0x5b, 0x7d, 0x3c);
    private static readonly TimeSpan _stableAfter = TimeSpan.FromSeconds(10);

    /// <summary>
    /// Smallest width of the window, unless the display is too small. In a smaller window, buttons would be smaller than a fingertip.
    /// </summary>
    private const int MinWidth = 800;

    /// <summary>Time that a window manager needs at most to restore the old size of a window.</summary>
    private static readonly TimeSpan _restoreDelay = TimeSpan.FromSeconds(0.3);

    /// <summary>
    /// Number of times in a row that the graphics card may lose its content. It can happen more than once, for example if a laptop is
    /// opened for a short time and closed again.
    /// </summary>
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

    /// <param name="size">Size of the window. Null for one that suits the display.</param>
    /// <param name="forcedScale">Scale of the display. 0 for the real one.</param>
    /// <param name="trustsAnyCard">Whether to accept OpenGL that is emulated by the processor.</param>
    /// <exception cref="StartupException">There is no display, or no window can be opened.</exception>
    internal SdlWindow(string title, (int Width, int Height)? size, float forcedScale, bool trustsAnyCard)
    {
        (_title, _forcedScale, _trustsAnyCard) = (title, forcedScale, trustsAnyCard);
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0"); // touches must not arrive as mouse events, too
        // The click that brings the window to the front also reaches the game, as on Windows.
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH", "1");
        SDL_SetHint("SDL_IME_IMPLEMENTED_UI", "composition"); // the text field itself shows letters that are being composed
        // With this setting, closing the window causes no quit event, so that the game can ask the player first. Only signals cause a quit
        // event, which ends the game without a question.
        SDL_SetHint("SDL_QUIT_ON_LAST_WINDOW_CLOSE", "0");
        // Players leave the game open for days. Without this setting, the screen saver never starts, and the computer never locks itself.
        SDL_SetHint("SDL_VIDEO_ALLOW_SCREENSAVER", "1");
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

    /// <summary>Number of pixels in one unit of the window's own coordinates.</summary>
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

    /// <summary>Saves and ends the game when the desktop session ends. Needed on Windows; other systems send a signal.</summary>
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

    /// <summary>
    /// Restores the size and position that the window had before it filled the screen. SDL moves the window during the change, and some
    /// window managers then forget its old position.
    /// </summary>
    internal void RestoreSize() => Task.Delay(_restoreDelay).ContinueWith(_ => MainThread.Post(() =>
    {
        if (IsFullScreen || !IsStillLarge(Place())) return;
        SDL_SetWindowSize(_window, _beforeFullScreen.Width, _beforeFullScreen.Height);
        SDL_SetWindowPosition(_window, _beforeFullScreen.X, _beforeFullScreen.Y);
    }), TaskScheduler.Default);

    /// <summary>Whether the window still has the size of the screen, because the change from full screen is not complete.</summary>
    private bool IsStillLarge((int X, int Y, int Width, int Height, bool IsMaximised) place)
    {
        SDL_Rect screen;
        return !place.IsMaximised && SDL_GetDisplayBounds(SDL_GetDisplayForWindow(_window), &screen)
            && (place.Width, place.Height) == (screen.w, screen.h);
    }

    /// <summary>
    /// Updates everything that depends on the size and density of the window. Call this after each change of size or display.
    /// </summary>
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
        // Discards the old surface of SDL. SDL does this itself when the size of the window changes, but not when only the density changes.
        if (_card == null) SDL_DestroyWindowSurface(_window);
        _surface?.Dispose();
        _surface = _card?.Surface(Width, Height);
        if (_card != null && _surface == null) SwitchToSoftware();
        else _surface ??= SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul));
    }

    /// <param name="shot">File in which the frame is saved, too. Null for none.</param>
    internal void Draw(string? shot)
    {
        if (_surface == null) return;
        Loop.Draw(_surface.Canvas, Width, Height, Screen.Scale);
        if (shot != null) Screenshots.Save(_surface, shot);
        Present(_surface);
    }

    /// <summary>Opens the window and shows only a text, as long as the game itself can't be drawn yet.</summary>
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
        const SDL_Colorspace colours = SDL_Colorspace.SDL_COLORSPACE_SRGB; // otherwise, SDL treats a screen with 30 bits per pixel as HDR
        SDL_ConvertPixelsAndColorspace(
            Width, Height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888, colours, default, pixels.GetPixels(), pixels.RowBytes,
            screen->format, colours, default, screen->pixels, screen->pitch);
        _view?.RequestFrame();
        SDL_UpdateWindowSurface(_window);
    }

    /// <summary>
    /// Creates a new connection to the graphics card after its content was lost. If this happens too often, the processor draws from now
    /// on.
    /// </summary>
    private void RenewCard()
    {
        Log.Warning("The graphics card has lost the textures, so they are created again");
        _surface?.Dispose();
        _surface = null;
        _card!.Dispose();
        _losses = Stopwatch.GetElapsedTime(_renewed) < _stableAfter ? _losses + 1 : 1;
        _card = _losses > MaxLosses ? null : GraphicsCard.In(_window, _trustsAnyCard);
        _renewed = Stopwatch.GetTimestamp();
        if (_card == null) SwitchToSoftware();
        else Measure();
    }

    /// <summary>
    /// Continues without the graphics card. This needs a new window, because a window with OpenGL can't show an image from memory.
    /// </summary>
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
            Loop.RequestQuit(); // this also saves the game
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
        Log.Info("The game can't use a graphics card, so the processor draws the frames");
        // Otherwise, the finished image would be shown with OpenGL that is emulated by the processor.
        SDL_SetHint("SDL_FRAMEBUFFER_ACCELERATION", "0");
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

    /// <summary>Turns text input on while a text field has the focus, and off otherwise.</summary>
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
    /// Whether there may be a graphics card. Linux shows each card as a device. If there is no card, the processor emulates OpenGL. Asking
    /// OpenGL itself would take a third of a second.
    /// </summary>
    private static bool MayHaveCard() =>
        !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/dxg") || File.Exists("/dev/nvidiactl");

    private static StartupException NoWindow() =>
        new($"{(DesktopSession.HasDisplay ? StartupMessages.Current.NoWindow : StartupMessages.Current.NoDisplay)}\n\n{SDL_GetError()}");

    /// <summary>Returns a size that fills most of the display, with the aspect ratio for which the game is drawn.</summary>
    private static (int Width, int Height) SuitingSize()
    {
        SDL_Rect free;
        if (!Sdl.Check(SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free), "Measuring the display")) return HostOptions.SmallSize;
        var room = Math.Min(free.w - 16, (free.h - 48) * 16 / 9); // leaves space for the frame of the window
        var width = Math.Min(room, Math.Max(MinWidth, Math.Min(free.w, free.h * 16 / 9) * 17 / 20));
        return (width, width * 9 / 16);
    }

    /// <summary>
    /// Sets the icon as soon as its atlas page is loaded by another thread. Only the game's thread may read the pixels, because they can be
    /// released at any time.
    /// </summary>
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
        SDL_SetWindowIcon(_window, shown); // some window systems have no icons, so errors are ignored
        SDL_DestroySurface(shown);
    }
}
