namespace Fernhallow;

/// <summary>Plays melodic effects a little higher or lower, so that they are in the key of the music.</summary>
internal static class KeyMatcher
{
    private const float AudibleLoudness = 0.01f;

    /// <summary>Returns the factor for the pitch of a sound. It is 1 if the sound has no melody, or if no music is heard.</summary>
    internal static float PitchOf(AudioPropertiesSO sound)
    {
        if (sound.KeyShifts.Count == 0 || FindMusic() is not { } music) return 1;
        var key = AudioDatabase.GetAllAudios().Find(a => a.Contains(music.Clip))?.Key ?? -1;
        return key < 0 ? 1 : MathF.Pow(2, (sound.KeyShifts[key] ?? 0) / 12f);
    }

    /// <summary>Returns the music that is heard now. While one piece fades into another, this is the louder one.</summary>
    internal static SoundSource? FindMusic() =>
        Sounds.Playing.Where(static s => s.Group == SoundGroup.Music && !s.IsPaused && s.Loudness > AudibleLoudness)
            .MaxBy(static s => s.Loudness);
}
