namespace Fernhallow;

/// <summary>
/// Makes a sound quieter when it is repeated often. The sound recovers when it isn't played for a while. Otherwise a busy village would
/// soon be too loud.
/// </summary>
internal sealed class RepeatAttenuation
{
    private const double RecoverySeconds = 20;
    private const double VolumeStep = 0.15;
    private const float MinVolume = 0.3f;

    // the key is the sound's first recording, and stands for all its recordings
    private readonly Dictionary<SoundClip, (double Often, double Last)> _heard = [];
    private readonly Dictionary<AudioPropertiesSO, double> _cooldownEnds = [];

    /// <summary>
    /// Whether the cooldown of a sound is over. If it is, a new cooldown starts. For example, only a few of many flying coins are heard.
    /// </summary>
    internal bool CanPlay(AudioPropertiesSO sound, double now)
    {
        if (sound.Cooldown <= 0) return true;
        if (now < _cooldownEnds.GetValueOrDefault(sound)) return false;
        _cooldownEnds[sound] = now + sound.Cooldown;
        return true;
    }

    /// <summary>Registers that a sound is played.</summary>
    /// <returns>The factor for its volume, from 0 to 1.</returns>
    internal float RegisterPlay(AudioPropertiesSO sound, double now)
    {
        if (sound.FullVolumeRepeats <= 0) return 1;
        var (often, last) = _heard.GetValueOrDefault(sound.AudioClip!);
        often = often * Math.Exp((last - now) / RecoverySeconds) + 1;
        _heard[sound.AudioClip!] = (often, now);
        return Math.Max(MinVolume, (float)(1 / (1 + VolumeStep * Math.Max(0, often - sound.FullVolumeRepeats))));
    }
}
