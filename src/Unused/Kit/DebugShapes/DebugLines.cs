namespace Fernhallow;

/// <summary>Lines that developers see for a while. A line without a duration lasts one frame.</summary>
public static class DebugLines
{
    private static readonly List<(WireLine Line, Color Color, double Until, int Frame)> _lines = [];
    private static int _tidied = -1;
    private static SceneObject? _view;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _lines.Clear();
        (_tidied, _view) = (-1, null);
    });

    /// <summary>What is to be seen in this frame.</summary>
    public static IEnumerable<(WireLine Line, Color Color)> Shown
    {
        get
        {
            RemoveExpired();
            return _lines.Select(static l => (l.Line, l.Color));
        }
    }

    internal static void Add(IEnumerable<WireLine> lines, Color color, float duration)
    {
        RemoveExpired();
        foreach (var line in lines) _lines.Add((line, color, Time.Seconds + duration, Time.Frame));
        if (_view.Alive()) return;
        _view = Scenes.Add(new SceneObject("Debug lines") { Components = { new DebugLinesView() } });
        _view.KeepAcrossScenes();
    }

    /// <summary>Once a frame is enough: shapes add their lines by the hundred.</summary>
    private static void RemoveExpired()
    {
        if (_tidied == Time.Frame) return;
        _tidied = Time.Frame;
        _lines.RemoveAll(static l => l.Until < Time.Seconds && l.Frame < Time.Frame);
    }
}
