/*
 * Builds an overlay as a tree of scene objects and runs it from a component on the root, above the
 * panel that opens and closes. Log events and submitted commands go through Write into a short
 * queue, and OnFrame copies the queue into a label only while the panel is open. The queue and its
 * flag are shared under one lock, so text can be written from another thread without touching the
 * label. Submitted lines are also kept for recall with the arrow keys.
 */
using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Text overlay for developers: statistics of the running game, the end of its log, and an input line for <see cref="DevCommands"/>.
/// </summary>
public sealed class DevConsole : Component
{
    private const int LinesKept = 16;
    private const float SecondsBetweenNumbers = 0.25f;

    private static readonly Color _backgroundColor = new(0.08f, 0.07f, 0.1f, 0.82f);
    private static readonly TextStyle _textStyle = new() { Color = Color.Hex("#EAF2D8") };

    private readonly Queue<string> _lines = [];
    private readonly List<string> _typed = [];
    /// <summary>
    /// Index into _typed of the input that is shown. When it equals _typed.Count, no earlier input
    /// is shown and the input line is empty.
    /// </summary>
    private int _recalled;
    private double _measuredAt;
    private int _measuredFrame;
    private bool _hasNewLines;

    /// <summary>Key that opens and closes the console.</summary>
    public Key Key { get; init; } = Key.F1;

    public bool IsOpen
    {
        get => Panel.Active;
        set
        {
            Panel.Active = value;
            if (value) Field.Focus();
            else EventSystem.Selected = null;
        }
    }

    /// <summary>
    /// These lookups depend on the object names in Compose. Renaming an object there without
    /// changing its path here ends in a null reference at the first use.
    /// </summary>
    private SceneObject Panel => Owner.Child("Panel")!;
    private Label Log => Owner.Child("Panel/Log")!.Get<Label>()!;
    private Label Numbers => Owner.Child("Panel/Numbers")!.Get<Label>()!;
    private InputField Field => Owner.Child("Panel/Line")!.Get<InputField>()!;

    /// <summary>Creates the console with all its parts. It is closed at first.</summary>
    public static SceneObject Compose() => new("DevConsole")
    {
        Components = { new Canvas { SortingLayerId = SortingLayers.Names.Count - 1, Order = int.MaxValue }, new DevConsole() },
        Children =
        {
            new SceneObject("Panel")
            {
                Active = false,
                Rect = RectLayout.Row(1, 560),
                Components = { new Image { Tint = _backgroundColor } },
                Children =
                {
                    Text("Log", RectLayout.Fill(24, 16, 500, 72), TextAlign.BottomLeft),
                    Text("Numbers", RectLayout.Column(1, 440, -24, 16, 72), TextAlign.TopLeft),
                    new SceneObject("Line")
                    {
                        Rect = RectLayout.Row(0, 48, 12, 24, 24),
                        Components = { new Image { Tint = new Color(1, 1, 1, 0.12f) }, new InputField { HoverScale = 1, PressDepth = 0 } },
                        Children = { Text("Label", RectLayout.Fill(12, 0, 12), TextAlign.Left),
                            Text("Placeholder", RectLayout.Fill(12, 0, 12), TextAlign.Left, "help") },
                    },
                },
            },
        },
    };

    /// <summary>Adds a text to the end of the log. The text may have several lines.</summary>
    public void Write(string text)
    {
        // A text of 20 lines leaves only its last 16, and nothing that was written before.
        lock (_lines)
        {
            foreach (var line in text.Split('\n')) _lines.Enqueue(line);
            while (_lines.Count > LinesKept) _lines.Dequeue();
            _hasNewLines = true;
        }
    }

    protected override void OnCreated()
    {
        Log.IsPlain = Numbers.IsPlain = true;
        Listen(() => Engine.Log.Written += OnLogged, () => Engine.Log.Written -= OnLogged);
        Field.Submitted += OnSubmitted;
    }

    protected override void OnFrame()
    {
        if (Keys.WentDown(Key)) IsOpen = !IsOpen;
        // While the panel is closed, the flag for new lines stays set, so whatever was logged
        // meanwhile appears in the frame that opens it.
        if (!IsOpen) return;
        if (Keys.WentDown(Engine.Key.Up)) Recall(-1);
        if (Keys.WentDown(Engine.Key.Down)) Recall(1);
        if (_hasNewLines) ShowLines();
        if (Time.RealSeconds - _measuredAt >= SecondsBetweenNumbers) Measure();
    }

    /// <summary>
    /// The name also decides the look: a label called "Placeholder" is drawn fainter than the
    /// others.
    /// </summary>
    private static SceneObject Text(string name, RectLayout rect, TextAlign align, string text = "") => new(name)
    {
        Rect = rect,
        Components =
            { new Label { Text = text, Size = 22, Align = align, Style = _textStyle, Wrap = false, Opacity = name == "Placeholder" ? 0.4f
            : 1 } },
    };

    private void OnLogged(LogLine line) => Write(line.Level == LogLevel.Info ? line.Text : $"{line.Level}: {line.Text}");

    private void OnSubmitted(string line)
    {
        if (line.Length > 0)
        {
            _typed.Add(line);
            Write("> " + line);
            if (DevCommands.Run(line) is { Length: > 0 } answer) Write(answer);
        }
        // Points behind the newest input, so the next Up recalls it. An empty line also ends a
        // recall but isn't remembered.
        _recalled = _typed.Count;
        Field.Value = "";
        // The command that just ran may have closed the console, and then the input line must not
        // take the focus again.
        if (IsOpen) Field.Focus();
    }

    /// <summary>Puts an earlier input into the input line.</summary>
    /// <param name="direction">-1 for an older input, 1 for a newer one.</param>
    private void Recall(int direction)
    {
        // With three inputs the index starts at 3. Up leads to 2, 1 and 0 and stays there, and
        // Down leads back to 3, which empties the line.
        _recalled = Math.Clamp(_recalled + direction, 0, _typed.Count);
        Field.Value = _recalled < _typed.Count ? _typed[_recalled] : "";
        Field.Focus();
    }

    private void ShowLines()
    {
        // The flag is cleared under the same lock as the copy, so a line added right afterwards
        // sets it again and isn't lost.
        lock (_lines)
        {
            Log.Text = string.Join('\n', _lines);
            _hasNewLines = false;
        }
    }

    private void Measure()
    {
        // An average since the last measurement: 15 frames in 0.25 seconds give 60. Nothing is
        // measured while the console is closed, so the first value after opening covers that whole
        // time.
        var rate = (Time.Frame - _measuredFrame) / Math.Max(0.001, Time.RealSeconds - _measuredAt);
        (_measuredFrame, _measuredAt) = (Time.Frame, Time.RealSeconds);
        var memory = Environment.WorkingSet >> 20;
        Numbers.Text = string.Create(CultureInfo.InvariantCulture, $"{rate:0} frames a second\n{memory} MB\n{Scenes.Active?.Name}");
        // The text set above stays complete without a mouse or a camera; only the position is left
        // out.
        if (Touches.Mouse is not { } mouse || Camera.Main is not { } camera) return;
        var at = camera.ToWorld(mouse);
        Numbers.Text += string.Create(CultureInfo.InvariantCulture, $"\nmouse at x {at.X:0.00}, y {at.Y:0.00}");
    }
}
