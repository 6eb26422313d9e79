using System.Globalization;
using System.Runtime.ExceptionServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// The whole game without a window: a clock that only <see cref="Run"/> and jumps move, a seeded random source, a system that speaks
/// English, touches by hand, a picture on demand. Every instance begins as a new process does. An error in the log fails the test
/// unless it was expected.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    private readonly List<LogLine> _lines = [];
    private readonly List<string> _expected = [];
    private readonly List<string> _allowed = [];
    private Exception? _thrownLast;
    private readonly TimeProvider _clockBefore = Time.Device;
    private readonly Action _pauseBefore = SavedStates.WaitBeforeRetry;
    private readonly TextWriter? _outputBefore = Log.Output;
    private readonly DesktopServices _desktopBefore = App.Services;
    private readonly Desktop _desktop = new();
    private readonly string _folderBefore = App.PersistentFolder;
    private readonly string _localeBefore = App.Locale;
    // never the player's own
    private readonly string _folder = App.PersistentFolder = Directory.CreateTempSubdirectory("fernhallow-game-").FullName;

    /// <param name="at">Local time of the device.</param>
    /// <param name="start">Loads the first registered scene.</param>
    public HeadlessGame(
        string at = "2026-05-01 12:00", int seed = 1, bool start = false, int width = 1920, int height = 1080, double utcOffset = 5)
    {
        NumberText.UseCulture();
        Preferences.Close();
        Loop.Reset();
        Clock = new HandClock(DateTime.Parse(at, CultureInfo.InvariantCulture), TimeSpan.FromHours(utcOffset));
        Time.Device = Clock;
        SavedStates.WaitBeforeRetry = () => Clock.Advance(TimeSpan.FromSeconds(0.25));
        App.Services = _desktop;
        App.Locale = "en-US";
        Dice.Seed(seed);
        Log.Output = null;
        Log.Written += Note;
        AppDomain.CurrentDomain.FirstChanceException += Note;
        Screen.SetSize(width, height, 1);
        if (start)
        {
            Loop.Start();
            Step(1 / 60f);
        }
    }

    public HandClock Clock { get; }

    public IReadOnlyList<LogLine> Lines => _lines;

    /// <summary>Errors that play has no business to bring about.</summary>
    public IEnumerable<string> UnexpectedErrors =>
        _lines.Where(static l => l.Level == LogLevel.Error && !IsHarmless(l.Text)).Select(static l => l.Text);

    /// <summary>The addresses and folders that a desktop would have opened.</summary>
    public IReadOnlyList<string> Opened => _desktop.Opened;

    /// <summary>The system's language and country.</summary>
    public string Locale { set => App.Locale = value; }

    /// <summary>The desktop has no program for mails and pages.</summary>
    public bool HasNoOpeners { set => _desktop.HasNoOpeners = value; }

    /// <summary>How long, in real time, the clock stands still for work that has just begun on another thread. On a busy machine even a
    /// small piece takes its time; a test in which answers come late wants none.</summary>
    public TimeSpan BackgroundWorkTimeout { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>Preferences find no room.</summary>
    public bool HasFullDisk
    {
        get => SavedStates.Writing != null;
        set => SavedStates.Writing = !value ? null : static file => throw new IOException($"No space left on device: '{file}'");
    }

    /// <summary>Drops all other lines, of which hours of play would leave millions.</summary>
    public bool KeepsOnlyErrors { get; init; }

    /// <summary>The test wants to see an error of which this is a part; without one it fails.</summary>
    public void Expect(string partOfError) => _expected.Add(partOfError);

    /// <summary>Errors of which these are a part may come, and are no matter of the test.</summary>
    public void Allow(params ReadOnlySpan<string> partsOfErrors) => _allowed.AddRange(partsOfErrors);

    /// <summary>Goes on as a new process on the same preferences: nothing else is left of what was in memory.</summary>
    /// <param name="killed">The process ended without a word; what was not saved is lost.</param>
    public void Restart(bool killed = false)
    {
        if (!killed) Loop.Quit();
        Loop.Reset();
        Time.Device = Clock;
        if (Scenes.IsKnown(0)) Loop.Start();
    }

    public SceneObject Spawn(SceneObject sceneObject) => Scenes.Add(sceneObject);

    /// <summary>One frame of exactly this length.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        Clock.Advance(TimeSpan.FromSeconds(seconds));
        Routines.WaitForWork(BackgroundWorkTimeout);
        Loop.Frame(seconds);
        Loop.SkipDrawing();
    }

    /// <param name="frame">How long each one takes. Where only time has to go by, longer ones spare most of the work.</param>
    public void Run(float seconds, float frame = 1 / 60f)
    {
        for (var left = (int)MathF.Round(seconds / frame); left > 0; left--) Step(frame);
    }

    /// <summary>Runs until something holds; fails when it takes longer than the limit.</summary>
    /// <inheritdoc cref="Run"/>
    public void RunUntil(Func<bool> done, float limit = 60, float frame = 1 / 60f)
    {
        for (var left = (int)(limit / frame); left > 0; left--)
        {
            if (done()) return;
            Step(frame);
        }
        // A test that ends while it sets itself up is never disposed, and nobody else would tell these.
        throw new TimeoutException(string.Join('\n', UnexpectedErrors.Prepend($"It did not happen within {limit} seconds.")));
    }

    /// <summary>Minimised for a while: the clock goes on, and no frame runs.</summary>
    /// <param name="meanwhile">Looks at what was said to a player who is busy elsewhere.</param>
    public void Minimize(TimeSpan length, Action? meanwhile = null)
    {
        Loop.SetPaused(true);
        Clock.Advance(length);
        Loop.RunBackgroundTick();
        meanwhile?.Invoke();
        Loop.SetPaused(false);
    }

    /// <summary>A press and release at a point of the screen, in pixels from the bottom left.</summary>
    public void Tap(Vector2 at)
    {
        Touches.Touch(0, TouchPhase.Pressed, at);
        Touches.Touch(0, TouchPhase.Released, at);
        Step();
    }

    /// <summary>What a finger does so many seconds after the last frame began; the next one may be long in coming.</summary>
    public static void Touch(double after, TouchPhase phase, Vector2 at)
    {
        Touches.EventTime = Time.RealSeconds + after;
        Touches.Touch(0, phase, at);
    }

    public void Press(Key key)
    {
        Keys.Down(key);
        Step();
        Keys.Up(key);
    }

    /// <summary>With the cross of its frame.</summary>
    public void CloseWindow()
    {
        App.Close();
        Step();
    }

    /// <summary>Draws the present frame.</summary>
    public SKImage TakeScreenshot()
    {
        using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(Screen.Width, Screen.Height));
        Loop.Draw(surface.Canvas, Screen.Width, Screen.Height, Screen.Scale);
        return surface.Snapshot();
    }

    public void WriteScreenshot(string file)
    {
        using var picture = TakeScreenshot();
        Screenshots.Save(picture, file);
    }

    public void Dispose()
    {
        Loop.Reset();
        HasFullDisk = false;
        AppDomain.CurrentDomain.FirstChanceException -= Note;
        Log.Written -= Note;
        Log.Output = _outputBefore;
        Time.Device = _clockBefore;
        SavedStates.WaitBeforeRetry = _pauseBefore;
        App.Services = _desktopBefore;
        App.PersistentFolder = _folderBefore;
        App.Locale = _localeBefore;
        // Pictures are written beside the game, and one may still be on its way.
        if (!SpinWait.SpinUntil(TryDeleteFolder, TimeSpan.FromSeconds(5))) Directory.Delete(_folder, recursive: true);
        var errors = _lines.FindAll(static l => l.Level == LogLevel.Error).ConvertAll(static l => l.Text);
        var missing = _expected.FindAll(e => !errors.Exists(t => t.Contains(e, StringComparison.Ordinal)));
        errors.RemoveAll(static t => t == "Restore" || IsHarmless(t)); // they are loud on purpose
        errors.RemoveAll(t => _expected.Concat(_allowed).Any(e => t.Contains(e, StringComparison.Ordinal)));
        // A test that ended early is told as well: what is thrown here takes the place of what ended it.
        if (errors.Count > 0) throw new InvalidOperationException("Errors in the log:\n" + string.Join('\n', errors), _thrownLast);
        if (missing.Count > 0)
            throw new InvalidOperationException("Expected errors that never came:\n" + string.Join('\n', missing), _thrownLast);
    }

    /// <summary>Who opens a finished site while another house still grows finds the new one standing at once.</summary>
    private static bool IsHarmless(string error) => error.StartsWith("Current building already exist", StringComparison.Ordinal);

    private bool TryDeleteFolder()
    {
        try
        {
            Directory.Delete(_folder, recursive: true);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    private void Note(object? sender, FirstChanceExceptionEventArgs thrown) => _thrownLast = thrown.Exception;

    private void Note(LogLine line)
    {
        if (KeepsOnlyErrors && line.Level != LogLevel.Error) return;
        lock (_lines) _lines.Add(line);
    }

    private sealed class Desktop : DesktopServices
    {
        internal List<string> Opened { get; } = [];

        internal bool HasNoOpeners { get; set; }

        internal override bool Open(string address, Action? failed = null)
        {
            if (HasNoOpeners) return false;
            Opened.Add(address);
            return true;
        }

        internal override bool OpenFolder(string folder, Action? failed = null) => Open(folder);
    }
}
