using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Fernhallow.Bench;

internal static class ProcessorTime
{
    private const int ThreadClock = 3;

    /// <summary>Milliseconds that this thread has worked. Systems other than Linux return the time of a clock instead.</summary>
    internal static double OwnTime => OperatingSystem.IsLinux() && GetTime(ThreadClock, out var time) == 0
        ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
        : Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    /// <summary>
    /// Average processor time of one call in milliseconds, for all threads of this process. Some calls before the measurement let the
    /// runtime compile the code.
    /// </summary>
    internal static double TimeOf(Action act, int times)
    {
        for (var i = 0; i < times / 4; i++) act();
        using var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        for (var i = 0; i < times; i++) act();
        process.Refresh();
        return (process.TotalProcessorTime - before).TotalMilliseconds / times;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int GetTime(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);
}
