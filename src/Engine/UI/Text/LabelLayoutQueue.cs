using System.Diagnostics;

namespace Fernhallow.Engine;

/// <summary>Labels whose layout must be created.</summary>
public static class LabelLayoutQueue
{
    private static readonly Queue<Label> _waiting = new();
    private static readonly ResetAtRestart _reset = new(_waiting.Clear);

    /// <summary>Creates layouts for the labels of hidden windows. Call this when there is nothing else to do.</summary>
    /// <param name="budget">Approximate time after which the method stops.</param>
    /// <returns>False if none are left.</returns>
    public static bool PrepareIdle(TimeSpan budget)
    {
        var began = Stopwatch.GetTimestamp();
        while (_waiting.TryDequeue(out var label))
        {
            label.IsLayoutPending = false;
            if (label.Destroyed || !label.NeedsLayout) continue;
            label.Layout.Prepare(label.VisibleCharacters);
            if (Stopwatch.GetElapsedTime(began) >= budget) break;
        }
        return _waiting.Count > 0;
    }

    /// <summary>
    /// Creates a first layout to load the font, because this takes as long as a hundred other layouts. No other thread may create layouts
    /// at the same time.
    /// </summary>
    internal static void PrepareFont()
    {
        var shape = new TextShape("Aa", 30, FontWeight.Bold, TextAlign.Center, 100, Wrap: true, 1, Mirrored: false);
        new TextLayout(shape).Prepare(int.MaxValue);
    }

    internal static void Enqueue(Label label)
    {
        if (label.IsLayoutPending) return;
        label.IsLayoutPending = true;
        _waiting.Enqueue(label);
    }
}
