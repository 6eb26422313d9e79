namespace Fernhallow;

/// <summary>What is heard again and again becomes softer, until it has been away for a while: a busy village must not ring all
/// evening.</summary>
internal sealed class RepeatAttenuation
{
    private const double RecoverySeconds = 20;
    private const double VolumeStep = 0.15;
    private const float MinVolume = 0.3f;

    private readonly Dictionary<SoundClip, (double Often, double Last)> _heard = []; // by the first take
    private readonly Dictionary<AudioPropertiesSO, double> _cooldownEnds = [];

    /// <summary>Whether a sound may be heard again already: of many coins in flight three are enough.</summary>
    internal bool CanPlay(AudioPropertiesSO sound, double now)
    {
        if (sound.Cooldown <= 0) return true;
        if (now < _cooldownEnds.GetValueOrDefault(sound)) return false;
        _cooldownEnds[sound] = now + sound.Cooldown;
        return true;
    }

    /// <summary>Notes that a sound begins, and tells how much of its loudness is left.</summary>
    internal float RegisterPlay(AudioPropertiesSO sound, double now)
    {
        if (sound.FullVolumeRepeats <= 0) return 1;
        var (often, last) = _heard.GetValueOrDefault(sound.AudioClip!);
        often = often * Math.Exp((last - now) / RecoverySeconds) + 1;
        _heard[sound.AudioClip!] = (often, now);
        return Math.Max(MinVolume, (float)(1 / (1 + VolumeStep * Math.Max(0, often - sound.FullVolumeRepeats))));
    }
}
