namespace Fernhallow;

/// <summary>
/// Limits the number of sounds with a tone in a minute. If there were too many, a knock on wood is played instead, so that a tap is never
/// silent. A frequent sound has a lower limit than a rare one.
/// </summary>
internal static class ToneLimiter
{
    private const double WindowSeconds = 60;

    private static readonly Queue<double> _recentTones = new();
    private static readonly ResetAtRestart _reset = new(_recentTones.Clear);

    /// <summary>Returns the sound itself, or its version without a tone if the limit is reached.</summary>
    internal static AudioPropertiesSO Choose(AudioPropertiesSO sound)
    {
        if (sound.MaxRecentTones == 0) return sound;
        while (_recentTones.TryPeek(out var first) && first <= Time.RealSeconds - WindowSeconds) _recentTones.Dequeue();
        if (_recentTones.Count >= sound.MaxRecentTones
            && AudioDatabase.GetAudioByAudioName("Knock_" + sound.DataName) is { } knock) return knock;
        _recentTones.Enqueue(Time.RealSeconds);
        return sound;
    }
}
