using System.Diagnostics;

namespace Fernhallow.Bench;

internal static class Timing
{
    /// <summary>Milliseconds and allocated bytes of one call, the median of many after a warm-up.</summary>
    internal static (double Milliseconds, long Bytes) Of(Action act, int times = 200)
    {
        for (var i = 0; i < times; i++) act();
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
