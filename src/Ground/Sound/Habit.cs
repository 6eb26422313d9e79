namespace Fernhallow;

/// <summary>What is heard again and again becomes softer, until it has been away for a while: a busy village must not ring all
/// evening.</summary>
internal sealed class Habit
{
    private const double SecondsToForget = 20;
    private const double Tiring = 0.15;
    private const float Softest = 0.3f;

    private readonly Dictionary<SoundClip, (double Often, double Last)> _heard = []; // by the first take
    private readonly Dictionary<AudioPropertiesSO, double> _free = [];

    /// <summary>Whether a sound may be heard again already: of many coins in flight three are enough.</summary>
    internal bool Admits(AudioPropertiesSO sound, double now)
    {
        if (sound.Rest <= 0) return true;
        if (now < _free.GetValueOrDefault(sound)) return false;
        _free[sound] = now + sound.Rest;
        return true;
    }

    /// <summary>Notes that a sound begins, and tells how much of its loudness is left.</summary>
    internal float Hear(AudioPropertiesSO sound, double now)
    {
        if (sound.Habit <= 0) return 1;
        var (often, last) = _heard.GetValueOrDefault(sound.AudioClip!);
        often = often * Math.Exp((last - now) / SecondsToForget) + 1;
        _heard[sound.AudioClip!] = (often, now);
        return Math.Max(Softest, (float)(1 / (1 + Tiring * Math.Max(0, often - sound.Habit))));
    }
}
