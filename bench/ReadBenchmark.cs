/*
 * Reads one saved number a million times to warm up, then a million times more while time and
 * allocated bytes of this thread are counted, and reports both per read.
 */
using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>Measures how long it takes to read a saved number. The game does this many times in each frame.</summary>
public sealed class ReadBenchmark : IBenchmark
{
    private const int Times = 1_000_000;

    public string Name => "read";
    public string Goal => "a saved number is read in under 200 ns, without allocation";

    public string Measure()
    {
        GameSetup.RegisterContent();
        using var game = new HeadlessGame();
        SaveManager.SetPersistentVariable("Currency", "Coins", 12480);
        // The sum reaches 24,960,000,000 over both loops, too much for an int. Using it in the
        // result keeps the reads from being optimised away.
        long sum = 0;
        for (var i = 0; i < Times; i++) sum += SaveManager.GetPersistentVariable("Currency", "Coins", 0);
        var (allocated, began) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
        for (var i = 0; i < Times; i++) sum += SaveManager.GetPersistentVariable("Currency", "Coins", 0);
        var took = Stopwatch.GetElapsedTime(began).TotalNanoseconds / Times;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        return $"{took:0} ns, {allocated / (double)Times:0.##} bytes allocated{(sum > 0 ? "" : "!")}";
    }
}
