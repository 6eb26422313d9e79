using System.Diagnostics;

namespace Fernhallow.Bench;

internal static class Processor
{
    /// <summary>Milliseconds that all threads of this process work for one call, after a warm-up.</summary>
    internal static double TimeOf(Action act, int times)
    {
        for (var i = 0; i < times / 4; i++) act();
        using var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        for (var i = 0; i < times; i++) act();
        process.Refresh();
        return (process.TotalProcessorTime - before).TotalMilliseconds / times;
    }
}
