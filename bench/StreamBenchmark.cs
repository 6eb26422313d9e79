/*
 * Loads every sound file that matches Music_*.ogg at once to find the memory held for each, then
 * decodes ten minutes of the first one as fast as possible. Time and garbage are divided by the
 * 600 seconds of sound, so the reported share is the processing time needed for one second of
 * playing.
 */
using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>Measures the memory and processor time of a long sound while it plays.</summary>
public sealed class StreamBenchmark : IBenchmark
{
    private const int Seconds = 600;

    public string Name => "stream";
    public string Goal => "under 1 MB for each sound, decoding in under 2 % of the time, and under 1 KB of garbage a second";

    public string Measure()
    {
        var files = Directory.GetFiles(Path.Combine(GameContent.Folder, "sounds"), "Music_*.ogg");
        var pairs = new float[Mixer.Rate * 2];
        new SoundReader[] { Open(files[0]) }[0].Fill(); // compiles the code before the measurement
        // Forces a collection here and again after the readers are filled, so the difference holds
        // only memory still in use. Both run before the counters start and don't add to the
        // collections reported.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var readers = files.Select(Open).ToList();
        foreach (var reader in readers) reader.Fill();
        var held = (GC.GetTotalMemory(forceFullCollection: true) - before) / files.Length;
        var (collections, pauses) = (GC.CollectionCount(0), GC.GetTotalPauseDuration());
        var (garbage, began) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
        for (var second = 0; second < Seconds; second++)
        {
            // Counts sample pairs, each two floats in the buffer. Read may deliver fewer than
            // requested, so filling and reading repeat until the second is complete.
            for (var left = Mixer.Rate; left > 0;)
            {
                readers[0].Fill();
                left -= readers[0].Read(pairs.AsSpan(0, left * 2));
            }
        }
        var took = Stopwatch.GetElapsedTime(began).TotalSeconds / Seconds;
        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        (collections, pauses) = (GC.CollectionCount(0) - collections, GC.GetTotalPauseDuration() - pauses);
        foreach (var reader in readers) reader.Dispose();
        return $"{collections} garbage collections in {Seconds / 60} minutes stop the game for {pauses.TotalMilliseconds:0.0} ms, " +
            $"{held >> 10} KB for each sound, decoded in {took:0.0 %} of the time, {(garbage / Seconds) >> 10} KB of garbage a second";
    }

    private static SoundReader Open(string file) => SoundClip.FromFile(file).Open(0, loop: true)!;
}
