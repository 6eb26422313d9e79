using System.Globalization;
using System.Runtime.ExceptionServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Runs the complete game without a window. Time only passes when the test calls <see cref="Run"/>, <see cref="Step"/> or moves
/// <see cref="Clock"/>; random numbers come from a seed. Every instance begins like a new process. An error in the log fails the test
/// unless the test expects or allows it.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    private readonly List<LogLine> _lines = [];
    private readonly List<string> _expected = [];
    private readonly List<string> _allowed = [];
    private Exception? _lastException;
    private readonly TimeProvider _clockBefore = Time.Device;
    private readonly Action _pauseBefore = SavedStates.WaitBeforeRetry;
    private readonly TextWriter? _outputBefore = Log.Output;
    private readonly DesktopServices _desktopBefore = App.Services;
    private readonly Desktop _desktop = new();
    private readonly string _folderBefore = App.PersistentFolder;
    private readonly string _localeBefore = App.Locale;
    // tests must never write to the player's own folder
    private readonly string _folder = App.PersistentFolder = Directory.CreateTempSubdirectory("fernhallow-game-").FullName;

    /// <param name="at">The device's local time.</param>
    /// <param name="start">Whether to load the first registered scene.</param>
    /// <param name="utcOffset">Hours between local time and UTC.</param>
    public HeadlessGame(
        string at = "2026-05-01 12:00", int seed = 1, bool start = false, int width = 1920, int height = 1080, double utcOffset = 5)
    {
        NumberText.UseCulture();
        Preferences.Close();
        Loop.Reset();
        Clock = new HandClock(DateTime.Parse(at, CultureInfo.InvariantCulture), TimeSpan.FromHours(utcOffset));
        Clock.Moved += () =>
        {
            if (HasPlayer) PlayerPresence.Refresh();
        };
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

    /// <summary>Whether a player is at the game all the time, also while a test moves the clock. If not, only input, a restored window and
    /// the focus show that the player is there.</summary>
    public bool HasPlayer { get; set; } = true;

    public IReadOnlyList<LogLine> Lines => _lines;

    /// <summary>Errors in the log that no test may cause.</summary>
    public IEnumerable<string> UnexpectedErrors =>
        _lines.Where(static l => l.Level == LogLevel.Error && !IsHarmless(l.Text)).Select(static l => l.Text);

    /// <summary>Addresses and folders that the game would have opened with programs of the desktop.</summary>
    public IReadOnlyList<string> Opened => _desktop.Opened;

    /// <summary>Language and country of the operating system, such as "en-US".</summary>
    public string Locale { set => App.Locale = value; }

    /// <summary>Whether the desktop has no program for e-mails and web pages.</summary>
    public bool HasNoOpeners { set => _desktop.HasNoOpeners = value; }

    /// <summary>
    /// Real time for which each frame waits for work on other threads. Even small tasks can be slow on a busy machine. Set it to zero to
    /// test late results.
    /// </summary>
    public TimeSpan BackgroundWorkTimeout { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>Whether the disk is full. Saves and preferences can't be written then.</summary>
    public bool HasFullDisk
    {
        get => SavedStates.Writing != null;
        set => SavedStates.Writing = !value ? null : static file => throw new IOException($"No space left on device: '{file}'");
    }

    /// <summary>Whether only errors are kept in <see cref="Lines"/>. Hours of play would write millions of other lines.</summary>
    public bool KeepsOnlyErrors { get; init; }

    /// <summary>Requires an error that contains this text. The test fails if the error doesn't appear.</summary>
    public void Expect(string partOfError) => _expected.Add(partOfError);

    /// <summary>Ignores errors that contain one of these texts.</summary>
    public void Allow(params ReadOnlySpan<string> partsOfErrors) => _allowed.AddRange(partsOfErrors);

    /// <summary>Starts the game again with the same save files, as a new process would. Nothing else remains in memory.</summary>
    /// <param name="killed">Whether the process was killed. Values that weren't saved by then are lost.</param>
    public void Restart(bool killed = false)
    {
        if (!killed) Loop.Quit();
        Loop.Reset();
        Time.Device = Clock;
        if (Scenes.IsKnown(0)) Loop.Start();
    }

    public SceneObject Spawn(SceneObject sceneObject) => Scenes.Add(sceneObject);

    /// <summary>Runs one frame of exactly this length.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        Clock.Advance(TimeSpan.FromSeconds(seconds));
        Routines.WaitForWork(BackgroundWorkTimeout);
        Loop.Frame(seconds);
        Loop.SkipDrawing();
    }

    /// <summary>Runs the game for a number of seconds.</summary>
    /// <param name="frame">Length of each frame in seconds. Long frames save time when nothing but the time matters.</param>
    public void Run(float seconds, float frame = 1 / 60f)
    {
        for (var left = (int)MathF.Round(seconds / frame); left > 0; left--) Step(frame);
    }

    /// <summary>
    /// Runs the game until a condition holds. Throws a <see cref="TimeoutException"/> after the limit, in seconds of play.
    /// </summary>
    /// <inheritdoc cref="Run"/>
    public void RunUntil(Func<bool> done, float limit = 60, float frame = 1 / 60f)
    {
        for (var left = (int)(limit / frame); left > 0; left--)
        {
            if (done()) return;
            Step(frame);
        }
        // Adds the errors from the log: a test that fails in its constructor is never disposed, so Dispose can't report them.
        throw new TimeoutException(string.Join('\n', UnexpectedErrors.Prepend($"The condition wasn't met within {limit} seconds.")));
    }

    /// <summary>Lets the time of the frames advance without running any, as if the game had been open for so long.</summary>
    public static void SkipTime(TimeSpan length) => Time.Advance((float)length.TotalSeconds, 0);

    /// <summary>Minimises the game for a while: the clock advances, but no frame runs.</summary>
    /// <param name="meanwhile">Called before the game is shown again, for example to check notifications.</param>
    public void Minimize(TimeSpan length, Action? meanwhile = null)
    {
        Loop.SetPaused(true);
        var hadPlayer = HasPlayer;
        HasPlayer = false;
        Clock.Advance(length);
        Loop.RunBackgroundTick();
        meanwhile?.Invoke();
        Loop.SetPaused(false);
        HasPlayer = hadPlayer;
    }

    /// <summary>Changes a value of the save as another computer does that shares the folder.</summary>
    public void PlayElsewhere(string key, object value)
    {
        Preferences.Flush();
        var elsewhere = new SavedStates(_folder);
        elsewhere.Write(new Dictionary<string, object>(elsewhere.Values) { [key] = value });
    }

    /// <summary>Presses and releases a finger. The point is in pixels from the bottom left.</summary>
    public void Tap(Vector2 at)
    {
        Touches.Touch(0, TouchPhase.Pressed, at);
        Touches.Touch(0, TouchPhase.Released, at);
        Step();
    }

    /// <summary>Sends a touch event with a time between two frames.</summary>
    /// <param name="after">Seconds since the beginning of the last frame.</param>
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

    /// <summary>Closes the game with the close button of its window.</summary>
    public void CloseWindow()
    {
        App.Close();
        Step();
    }

    /// <summary>Draws the current frame.</summary>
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
        // Screenshots are saved in this folder by another thread, which may still be writing.
        if (!SpinWait.SpinUntil(TryDeleteFolder, TimeSpan.FromSeconds(5))) Directory.Delete(_folder, recursive: true);
        var errors = _lines.FindAll(static l => l.Level == LogLevel.Error).ConvertAll(static l => l.Text);
        var missing = _expected.FindAll(e => !errors.Exists(t => t.Contains(e, StringComparison.Ordinal)));
        errors.RemoveAll(static t => t == "Restore" || IsHarmless(t)); // the game logs these texts as errors on purpose
        errors.RemoveAll(t => _expected.Concat(_allowed).Any(e => t.Contains(e, StringComparison.Ordinal)));
        // The exception that ended the test is passed on as the inner exception. Otherwise the new exception would hide it.
        if (errors.Count > 0) throw new InvalidOperationException("Errors in the log:\n" + string.Join('\n', errors), _lastException);
        if (missing.Count > 0)
            throw new InvalidOperationException("Expected errors that were not logged:\n" + string.Join('\n', missing), _lastException);
    }

    /// <summary>
    /// Whether the error is harmless. This one appears when the player opens a finished building while another one is still being built.
    /// </summary>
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

    private void Note(object? sender, FirstChanceExceptionEventArgs thrown) => _lastException = thrown.Exception;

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
