using Fernhallow.Presentation;

namespace Fernhallow.Game.Tests;

/// <summary>Every sound is heard, and none crackles: not at its loudest, not at its ends, not where it begins again.</summary>
public sealed class SoundQuality : IContentCheck
{
    private const int Loudest = (int)(short.MaxValue * 0.89); // a decibel below what the device can do

    public IEnumerable<string> Faults()
    {
        foreach (var sound in AudioDatabase.GetAllAudios())
        {
            var samples = sound.AudioClip!.Samples;
            var peak = samples.Max(static s => Math.Abs((int)s));
            if (peak < 1000) yield return $"the sound \"{sound.DataName}\" is nearly silent";
            if (peak > Loudest) yield return $"the sound \"{sound.DataName}\" is too loud for a clean tone";
            if (Math.Abs(samples.Average(static s => s)) > 30) yield return $"the sound \"{sound.DataName}\" does not swing around zero";
            var (first, last) = (Math.Abs((int)samples[0]), Math.Abs((int)samples[^1]));
            if (!sound.IsLoop && Math.Max(first, last) > peak / 50) yield return $"the sound \"{sound.DataName}\" clicks at an end";
            if (sound.IsLoop && Math.Abs(samples[0] - samples[^1]) > LargestStep(samples)) yield return $"the sound \"{sound.DataName}\" clicks where it begins again";
        }
    }

    private static int LargestStep(short[] samples)
    {
        var largest = 0;
        for (var i = 1; i < samples.Length; i++) largest = Math.Max(largest, Math.Abs(samples[i] - samples[i - 1]));
        return largest;
    }
}
