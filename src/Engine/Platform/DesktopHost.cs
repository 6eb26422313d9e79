using System.Globalization;
using SDL;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Runs the game in a native window, or without one, until it ends.</summary>
public static class DesktopHost
{
    /// <summary>The program is one that players were given.</summary>
    public static bool IsPlayerBuild { get; set; }

    /// <summary>The player has to read something before anything goes on.</summary>
    internal static volatile bool ShowsMessage;

    /// <param name="prepare">Makes the game known. It runs beside the opening of the window, which takes as long.</param>
    /// <returns>The exit code: 0 unless a checked run logged an error.</returns>
    /// <exception cref="StartupException">The game could not start, or had to break off. Whoever tells it lets go of the saves before: the
    /// player may start the game again while the message is still there.</exception>
    public static int Run(HostOptions options, Action? prepare = null)
    {
        NativeHeap.ReturnLargePieces();
        using var signals = new TerminationSignals();
        try
        {
            if (options.Offscreen)
            {
                prepare?.Invoke();
                RunOffscreen(options);
            }
            else
            {
                var run = new TimedRun(options);
                var (prepared, font) = (Task.Run(() => prepare?.Invoke()), Task.Run(LabelLayoutQueue.PrepareFont));
                using var game = new WindowedGame(options, run);
                font.GetAwaiter().GetResult();
                game.WaitFor(prepared);
                game.WaitFor(Task.Run(InstallCheck.VerifyEssentials));
                game.Run();
            }
            return options.HasFailed ? 1 : 0;
        }
        catch (OperationCanceledException) when (Loop.QuitRequested)
        {
            return 0; // ended before it began
        }
        catch (StartupException)
        {
            Preferences.DiscardWrites();
            throw;
        }
        catch (Exception exception) when (IsPlayerBuild)
        {
            Preferences.DiscardWrites();
            Log.Failure(App.ProductName, exception);
            throw new StartupException(InstallCheck.DamageMessage
                ?? string.Format(CultureInfo.InvariantCulture, StartupMessages.Current.UnexpectedError, ErrorFile.FilePath
                ?? exception.Message));
        }
    }

    /// <summary>Tells whoever has started the program why there is no game.</summary>
    public static void ReportFailure(string text)
    {
        Log.TryWriteLine(Console.Error, text);
        if (IsPlayerBuild) ShowMessageBox(text);
    }

    /// <summary>For a player who has clicked on the program. In a terminal the text stands there already.</summary>
    private static unsafe void ShowMessageBox(string text)
    {
        if (DesktopSession.IsOutputVisible) return;
        ShowsMessage = true;
        SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, App.ProductName, text, null);
        ShowsMessage = false;
    }

    private static void RunOffscreen(HostOptions options)
    {
        const float frame = 1 / 60f;
        var (width, height) = options.Size ?? HostOptions.SmallSize;
        Screen.SetSize(width, height, options.Scale > 0 ? options.Scale : 1);
        var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(width, height));
        var run = new TimedRun(options, frame);
        using var scope = Loop.FrameLock.EnterScope(); // here it never waits for the system
        Loop.Start();
        while (!Loop.QuitRequested && !run.IsOver)
        {
            run.Step();
            Routines.WaitForWork(TimeSpan.FromSeconds(1));
            Loop.Frame(frame);
            Draw(run.TakeShot());
        }
        run.End(Draw);
        surface.Dispose();
        Loop.Quit();

        void Draw(string? shot)
        {
            if (shot == null)
            {
                Loop.SkipDrawing();
                return;
            }
            if ((width, height) != (Screen.Width, Screen.Height))
            {
                (width, height) = (Screen.Width, Screen.Height);
                surface.Dispose();
                surface = SKSurface.Create(FramePainter.SoftwareImageInfo(width, height));
            }
            Loop.Draw(surface.Canvas, width, height, Screen.Scale);
            Screenshots.Save(surface, shot);
        }
    }
}
