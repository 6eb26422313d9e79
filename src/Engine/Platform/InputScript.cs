using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Plays touches and keys from a text file with one command per line. Points are counted from the top left corner of a screen with 1920 ×
/// 1080 pixels, and scaled to the real size. Lines that begin with # are comments.
/// </summary>
public sealed class InputScript
{
    /// <summary>Seconds that the command "press" waits for its control.</summary>
    private const float PressTimeout = 20;

    private readonly IEnumerator<float> _steps;
    private readonly Action<string> _takeScreenshot;
    private double _next;

    /// <param name="takeScreenshot">Saves the current frame under a name.</param>
    /// <exception cref="FormatException">A line can't be read. The message names the file and line.</exception>
    public InputScript(string file, Action<string> takeScreenshot)
    {
        _takeScreenshot = takeScreenshot;
        var lines = File.ReadAllLines(file)
            .Select((text, i) => (Words: text.Split(' ', StringSplitOptions.RemoveEmptyEntries), Line: i + 1))
            .Where(static l => l.Words.Length > 0 && l.Words[0][0] != '#').ToArray();
        foreach (var (words, line) in lines)
        {
            if (!IsKnown(words)) throw new FormatException($"{file}({line}): unknown command or wrong values: {string.Join(' ', words)}");
        }
        _steps = Play([.. lines.Select(static l => l.Words)]).GetEnumerator();
    }

    public bool IsDone { get; private set; }

    /// <summary>Runs all commands that are due. Call this once per frame, before the frame.</summary>
    /// <param name="seconds">Time since the script began.</param>
    public void Step(double seconds)
    {
        while (!IsDone && seconds >= _next)
        {
            if (!_steps.MoveNext()) IsDone = true;
            else if (_steps.Current > 0) _next = Math.Max(_next, seconds) + _steps.Current;
            else return; // a pause of 0 seconds ends in the next frame
        }
    }

    private static bool IsKnown(string[] words) => (words[0], words.Length - 1) switch
    {
        ("wait", 1) or ("tap", 2) or ("hold", 3) or ("drag", 5) or ("wheel", 3) =>
            words.Skip(1).All(static w => float.TryParse(w, CultureInfo.InvariantCulture, out _)),
        ("key", 1) => Enum.TryParse<Key>(words[1], out _),
        ("shot", 1) or ("quit", 0) => true,
        ("type" or "press" or "do", > 0) => true,
        _ => false,
    };

    private static Vector2 Point(string x, string y) =>
        new(Number(x) * Screen.Width / 1920, (1080 - Number(y)) * Screen.Height / 1080);

    /// <summary>Returns the middle of the control with this text or name, as soon as a tap there would reach it.</summary>
    internal static Vector2? PositionOf(string wanted)
    {
        foreach (var control in Scenes.FindAll<Control>())
        {
            var owner = control.Owner;
            if (!control.IsInteractable || (owner.Name != wanted && !owner.GetBelow<Label>().Any(l => l.Text == wanted))) continue;
            var middle = owner.Transform.Aim;
            if (EventSystem.Enabled && EventSystem.Front(middle)?.GetAbove<Control>() == control) return middle;
        }
        return null;
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Runs the commands. Yields the seconds until the next step, or 0 for the next frame.</summary>
    private IEnumerable<float> Play(string[][] lines)
    {
        foreach (var words in lines)
        {
            switch (words[0])
            {
                case "wait":
                    yield return Number(words[1]);
                    break;
                case "press":
                    var wanted = string.Join(' ', words.Skip(1));
                    Vector2? place = null;
                    // A player needs a moment to read a new control, and doesn't press it before it has stopped moving.
                    for (var (waited, before) = (0f, place); waited < PressTimeout; waited += 0.1f, before = place)
                    {
                        place = PositionOf(wanted);
                        if (place is { } found && before is { } last && Vector2.Distance(found, last) < Touches.TapRadius
                            && !Touches.IsLockedAt(found)) break;
                        yield return 0.1f;
                    }
                    if (place is not { } middle)
                    {
                        Log.Error($"The script found no \"{wanted}\" to press.");
                        break;
                    }
                    Log.Info($"The script presses {wanted}");
                    Touches.Touch(0, TouchPhase.Pressed, middle);
                    yield return 0.05f;
                    Touches.Touch(0, TouchPhase.Released, middle);
                    yield return 0;
                    break;
                case "tap" or "hold":
                    Touches.Hover(Point(words[1], words[2]));
                    Touches.Touch(0, TouchPhase.Pressed, Point(words[1], words[2]));
                    yield return words[0] == "hold" ? Number(words[3]) : 0.05f;
                    Touches.Touch(0, TouchPhase.Released, Point(words[1], words[2]));
                    yield return 0;
                    break;
                case "drag":
                    var (from, to, steps) = (
                        Point(words[1], words[2]), Point(words[3], words[4]), Math.Max(2, (int)(Number(words[5]) * 60)));
                    Touches.Touch(0, TouchPhase.Pressed, from);
                    for (var i = 1; i <= steps; i++)
                    {
                        yield return 0;
                        Touches.Touch(0, TouchPhase.Moved, Vector2.Lerp(from, to, i / (float)steps));
                    }
                    yield return 0;
                    Touches.Touch(0, TouchPhase.Released, to);
                    break;
                case "wheel":
                    Touches.Wheel(Point(words[1], words[2]), new Vector2(0, Number(words[3])));
                    yield return 0;
                    break;
                case "key":
                    var key = Enum.Parse<Key>(words[1]);
                    Keys.Down(key);
                    yield return 0;
                    Keys.Up(key);
                    break;
                case "type":
                    TextEntry.Type(string.Join(' ', words.Skip(1)));
                    break;
                case "do":
                    Log.Info(DevCommands.Run(string.Join(' ', words.Skip(1))));
                    break;
                case "shot":
                    _takeScreenshot(words[1]);
                    yield return 0;
                    break;
                case "quit":
                    Loop.RequestQuit();
                    yield break;
            }
        }
    }
}
