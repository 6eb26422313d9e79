using Fernhallow.Tools;

namespace Fernhallow.Tests;

/// <summary>
/// Checks that every sound has the loudness of its kind, and that none clips or clicks at its ends or where its loop starts again.
/// </summary>
public sealed class SoundQuality : IContentCheck
{
    private const float MaxPeak = 0.97f;

    public IEnumerable<string> FindErrors()
    {
        var errors = new System.Collections.Concurrent.ConcurrentBag<string>();
        Parallel.ForEach(AudioDatabase.GetAllAudios().SelectMany(static s => s.OtherTakes.Prepend(s.AudioClip!), static (s, t) => (s, t)),
            each =>
        {
            foreach (var error in FindErrors(each.s, each.t))
                errors.Add($"{SourceFiles.FindScore(each.s.DataName)}: \"{each.t.Name}\" {error}");
        });
        return errors.Order(StringComparer.Ordinal);
    }

    private static IEnumerable<string> FindErrors(AudioPropertiesSO sound, SoundClip clip)
    {
        var pairs = clip.ReadAll();
        var (left, right) = (new double[pairs.Length / 2], new double[pairs.Length / 2]);
        for (var i = 0; i < left.Length; i++) (left[i], right[i]) = (pairs[i * 2], pairs[i * 2 + 1]);
        if (Math.Abs(left.Length / (double)clip.Rate - clip.Seconds) > 0.03)
            yield return $"should last {clip.Seconds:0.00} s, but ends after {left.Length / (double)clip.Rate:0.00} s";
        var peak = Math.Max(left.Max(Math.Abs), right.Max(Math.Abs));
        if (peak > MaxPeak) yield return "is so loud that it may be distorted";
        double[][] channels = [left, right]; // a mono sound also plays on both sides
        var (measured, target) = sound.CollectionGroup == ACollectionGroup.MUSIC || sound.IsLoop
            ? (Loudness.Integrated(channels, clip.Rate), sound.CollectionGroup == ACollectionGroup.MUSIC
                ? ScoreRenderer.MusicLoudness : ScoreRenderer.LoopLoudness)
            : (Loudness.LoudestMoment(channels, clip.Rate), ScoreRenderer.EffectLoudness);
        // A short sound may be too soft, if its highest peak doesn't allow more volume.
        if (measured > target + 0.7
            || measured < target - (peak > 0.8 ? 9 : 0.7)) yield return $"is at {measured:0.0} LUFS instead of {target}";
        if (sound.IsLoop && Seam(clip, left.Length) > LargestBend(left)) yield return "clicks where the loop restarts";
        foreach (var channel in channels)
        {
            if (Math.Abs(channel.Average()) > 0.001) yield return "has an average other than zero";
            if (!sound.IsLoop && Math.Max(Math.Abs(channel[0]), Math.Abs(channel[^1])) > peak / 50) yield return "clicks at an end";
        }
    }

    private static double Seam(SoundClip clip, int length)
    {
        var pairs = clip.ReadAll(0.05f);
        double At(int i) => pairs[(length + i) * 2];
        return Enumerable.Range(-3, 5).Max(i => Bend(At(i), At(i + 1), At(i + 2), At(i + 3)));
    }

    /// <summary>Measures how sharply the curve bends between the two middle samples. A click is a sharp corner.</summary>
    private static double Bend(double a, double b, double c, double d) => Math.Abs(a - 3 * b + 3 * c - d);

    private static double LargestBend(double[] samples)
    {
        var largest = 0.0;
        for (var i = 3; i < samples.Length; i++)
            largest = Math.Max(largest, Bend(samples[i - 3], samples[i - 2], samples[i - 1], samples[i]));
        return largest;
    }
}
