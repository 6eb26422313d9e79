using System.Diagnostics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>Runs the game in a native window, or without one, until it ends.</summary>
public static class DesktopHost
{
    private const float UnfocusedRate = 20;

    /// <returns>The exit code: 0 unless the game could not start, or a checked run logged an error.</returns>
    public static int Run(HostOptions options)
    {
        try
        {
            Scenes.ComposeBudget = TimeSpan.FromMilliseconds(6);
            return (options.Offscreen ? RunOffscreen(options) : RunWindow(options)) && !(options.IsCheck && Log.Errors > 0) ? 0 : 1;
        }
        catch (InvalidOperationException fault)
        {
            Console.Error.WriteLine(fault.Message);
            return 1;
        }
    }

    private static unsafe bool RunWindow(HostOptions options)
    {
        using var window = new SdlWindow(App.ProductName, options.Width, options.Height, options.Scale);
        Sdl.OfferServices();
        using var sound = SoundDevice.Open();
        var input = new SdlInput(window);
        var run = new TimedRun(options);
        var (shown, typing, minimised) = (false, false, false);
        var last = Stopwatch.GetTimestamp();
        Loop.Start();
        while (!Loop.QuitRequested && !run.IsOver)
        {
            SDL_Event e;
            while (SDL_PollEvent(&e))
            {
                switch (e.Type)
                {
                    case SDL_EventType.SDL_EVENT_QUIT:
                        Loop.RequestQuit();
                        break;
                    case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                        window.Measure();
                        break;
                    case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                        Loop.SetFocus(true);
                        break;
                    case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                        Loop.SetFocus(false);
                        break;
                    default:
                        input.Handle(e);
                        break;
                }
            }
            minimised = shown && window.IsMinimised;
            Loop.SetPaused(minimised);
            if (minimised)
            {
                SDL_WaitEventTimeout(null, 250);
                last = Stopwatch.GetTimestamp();
                continue;
            }
            var began = Stopwatch.GetTimestamp();
            var measured = (float)Stopwatch.GetElapsedTime(last, began).TotalSeconds;
            last = began;
            run.Step();
            Loop.Frame(measured);
            window.Draw(run.TakeShot());
            window.FollowTextEntry(ref typing);
            if (!shown)
            {
                shown = true;
                window.Show();
                run.FirstFrameShown();
            }
            Rest(began, Loop.HasFocus ? window.RefreshRate : UnfocusedRate);
        }
        run.End(shot => window.Draw(shot));
        Loop.Quit();
        return true;
    }

    /// <summary>What is left of the frame goes to work that can wait, then to the processor's rest.</summary>
    private static void Rest(long began, float rate)
    {
        var frame = TimeSpan.FromSeconds(0.97 / rate); // a little less: vertical sync waits for the rest
        var left = frame - Stopwatch.GetElapsedTime(began);
        if (left > TimeSpan.FromMilliseconds(4)) Labels.PrepareIdle(left / 2);
        left = frame - Stopwatch.GetElapsedTime(began);
        if (left > TimeSpan.Zero) SDL_DelayNS((ulong)left.TotalNanoseconds);
    }

    private static bool RunOffscreen(HostOptions options)
    {
        const float frame = 1 / 60f;
        Screen.SetSize(options.Width, options.Height, options.Scale > 0 ? options.Scale : 1);
        using var surface = SKSurface.Create(new SKImageInfo(options.Width, options.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var run = new TimedRun(options, frame);
        Loop.Start();
        while (!Loop.QuitRequested && !run.IsOver)
        {
            run.Step();
            Loop.Frame(frame);
            Draw(run.TakeShot());
        }
        run.End(Draw);
        Loop.Quit();
        return true;

        void Draw(string? shot)
        {
            if (shot == null)
            {
                Loop.SkipDrawing();
                return;
            }
            Loop.Draw(surface.Canvas, options.Width, options.Height, Screen.Scale);
            Shots.Save(surface, shot);
        }
    }
}
