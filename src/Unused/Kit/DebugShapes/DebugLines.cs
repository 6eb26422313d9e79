namespace Fernhallow;

/// <summary>Lines that developers see for some seconds. A line without a duration is visible for one frame.</summary>
public static class DebugLines
{
    private static readonly List<(WireLine Line, Color Color, double Until, int Frame)> _lines = [];
    private static int _lastCleanupFrame = -1;
    private static SceneObject? _view;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _lines.Clear();
        (_lastCleanupFrame, _view) = (-1, null);
    });

    /// <summary>The lines that are visible in this frame.</summary>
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

    /// <summary>Removes lines that have expired. This happens only once in a frame, because shapes add hundreds of lines.</summary>
    private static void RemoveExpired()
    {
        if (_lastCleanupFrame == Time.Frame) return;
        _lastCleanupFrame = Time.Frame;
        _lines.RemoveAll(static l => l.Until < Time.Seconds && l.Frame < Time.Frame);
    }
}
