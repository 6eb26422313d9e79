using System.Diagnostics;

namespace Fernhallow.Bench;

internal static class Timing
{
    /// <summary>
    /// Duration of the warm-up before a measurement. In this time, the runtime optimises the methods that are called often, as it does
    /// while players use the game.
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
