namespace Fernhallow.Kit;

/// <summary>Lines that developers see for a while. A line without a duration lasts one frame.</summary>
public static class DebugLines
{
    private static readonly List<(WireLine Line, Color Color, double Until, int Frame)> _lines = [];
    private static readonly ResetAtRestart _reset = new(_lines.Clear);

    /// <summary>What is to be seen in this frame.</summary>
    public static IEnumerable<(WireLine Line, Color Color)> Shown
    {
        get
        {
            _lines.RemoveAll(static l => l.Until < Time.Seconds && l.Frame < Time.Frame);
            return _lines.Select(static l => (l.Line, l.Color));
        }
    }

    internal static void Add(IEnumerable<WireLine> lines, Color color, float duration)
    {
        foreach (var line in lines) _lines.Add((line, color, Time.Seconds + duration, Time.Frame));
    }
}
