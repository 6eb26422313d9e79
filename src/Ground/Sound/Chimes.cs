namespace Fernhallow;

/// <summary>Eight tones a minute are the most. What is heard often leaves the last ones to what is rare, and is played on wood
/// meanwhile: no tap falls silent.</summary>
internal static class Chimes
{
    private const double Minute = 60;

    private static readonly Queue<double> _rung = new();
    private static readonly ResetAtRestart _reset = new(_rung.Clear);

    /// <summary>The sound itself, or its version without a tone.</summary>
    internal static AudioPropertiesSO Choose(AudioPropertiesSO sound)
    {
        if (sound.Rings == 0) return sound;
        while (_rung.TryPeek(out var first) && first <= Time.RealSeconds - Minute) _rung.Dequeue();
        if (_rung.Count >= sound.Rings && AudioDatabase.GetAudioByAudioName("Knock_" + sound.DataName) is { } knock) return knock;
        _rung.Enqueue(Time.RealSeconds);
        return sound;
    }
}
