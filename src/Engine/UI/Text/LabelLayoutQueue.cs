using System.Diagnostics;

namespace Fernhallow.Engine;

/// <summary>All labels that await their layout.</summary>
public static class LabelLayoutQueue
{
    private static readonly Queue<Label> _waiting = new();
    private static readonly ResetAtRestart _reset = new(_waiting.Clear);

    /// <summary>Lays out labels of hidden windows while nothing else is to do, for about this long.</summary>
    /// <returns>False when none is left.</returns>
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

    /// <summary>The first text takes as long as a hundred others. Only while nobody else lays out texts.</summary>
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
