namespace Fernhallow;

/// <summary>Eight tones a minute are the most. What is heard often leaves the last ones to what is rare, and is played on wood
/// meanwhile: no tap falls silent.</summary>
internal static class ToneLimiter
{
    private const double WindowSeconds = 60;

    private static readonly Queue<double> _recentTones = new();
    private static readonly ResetAtRestart _reset = new(_recentTones.Clear);

    /// <summary>The sound itself, or its version without a tone.</summary>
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
