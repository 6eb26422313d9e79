namespace Fernhallow;

/// <summary>
/// Limits how many melodic sounds are played per minute. Above the limit, a knock on wood is played instead, so that a tap is never silent.
/// Frequent sounds have a lower limit than rare ones.
/// </summary>
internal static class ToneLimiter
{
    private const double WindowSeconds = 60;

    private static readonly Queue<double> _recentTones = new();
    private static readonly ResetAtRestart _reset = new(_recentTones.Clear);

    /// <summary>Returns the sound itself, or the knock that replaces it if the limit is reached.</summary>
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
