using System.Globalization;
using SDL;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Runs the game in a native window, or without one, until it ends.</summary>
public static class DesktopHost
{
    /// <summary>Whether this is a published build for players.</summary>
    public static bool IsPlayerBuild { get; set; }

    /// <summary>Whether the program is waiting until the player has closed a message box.</summary>
    internal static volatile bool ShowsMessage;

    /// <param name="prepare">Registers the content of the game. Runs while the window is being opened, which saves time.</param>
    /// <returns>Exit code: 1 if a script or time limit has ended the run and an error was logged, otherwise 0.</returns>
    /// <exception cref="StartupException">The game could not start, or had to stop. Release the lock on the saves before you show the
    /// message, because the player may start the game again while the message is open.</exception>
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
            return 0; // the player has closed the window while the game was still being prepared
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

    /// <summary>Tells the player about a problem, in the terminal or in a message box.</summary>
    public static void ReportFailure(string text)
    {
        Log.TryWriteLine(Console.Error, text);
        if (IsPlayerBuild) ShowMessageBox(text);
    }

    /// <summary>Shows a message box, unless the player can see the text in a terminal.</summary>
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
        // This thread keeps the lock for the whole run. Another thread needs the lock only to save the game while this thread is stuck in
        // the window system, and there is no window here.
        using var scope = Loop.FrameLock.EnterScope();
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
