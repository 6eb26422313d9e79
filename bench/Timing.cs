using System.Diagnostics;

namespace Fernhallow.Bench;

internal static class Timing
{
    /// <summary>What is called often is compiled once more, in the background; players get it like that.</summary>
    private static readonly TimeSpan _warmUp = TimeSpan.FromSeconds(1);

    /// <summary>Milliseconds and allocated bytes of one call, the median of many after a warm-up.</summary>
    internal static (double Milliseconds, long Bytes) Measure(Action act, int times = 200)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < times || Stopwatch.GetElapsedTime(start) < _warmUp; i++) act();
        var took = new double[times];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < times; i++)
        {
            var began = Stopwatch.GetTimestamp();
            act();
            took[i] = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / times;
        Array.Sort(took);
        return (took[times / 2], bytes);
    }
}
