namespace Fernhallow;

/// <summary>Plays melodic effects a little higher or lower, so that they are in the key of the music.</summary>
internal static class KeyMatcher
{
    private const float AudibleLoudness = 0.01f;

    /// <summary>Returns the factor for the pitch of a sound. It is 1 if the sound has no melody, or if no music is heard.</summary>
    internal static float PitchOf(AudioPropertiesSO sound) =>
        sound.KeyShifts.Count > 0 && FindMusic() is { Key: >= 0 and var key } ? MathF.Pow(2, (sound.KeyShifts[key] ?? 0) / 12f) : 1;

    private static AudioPropertiesSO? FindMusic()
    {
        var loudest = Sounds.Playing.Where(static s => s.Group == SoundGroup.Music && !s.IsPaused && s.Loudness > AudibleLoudness)
            .MaxBy(static s => s.Loudness);
        return loudest == null ? null : AudioDatabase.GetAllAudios().Find(a => a.Contains(loudest.Clip));
    }
}
