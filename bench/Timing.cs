using System.Diagnostics;

namespace Fernhallow.Bench;

internal static class Timing
{
    /// <summary>
    /// Time before a measurement in which the runtime compiles frequent methods again, with better results. Players get such methods, too.
    /// </summary>
    private static readonly TimeSpan _warmUp = TimeSpan.FromSeconds(1);

    /// <summary>Time and allocated memory of one call: the median in milliseconds, and the average in bytes.</summary>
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
