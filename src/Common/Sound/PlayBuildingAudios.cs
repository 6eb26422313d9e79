namespace Fernhallow;

/// <summary>Plays the continuous sounds of a workshop or of a small scene in the village.</summary>
public sealed class PlayBuildingAudios : Component
{
    private const float SecondsToCheck = 0.5f;

    private readonly Dictionary<string, SoundSource> _audioSourcesDict = [];

    public IReadOnlyList<string> _audioNames { get; set; } = [];

    public Transform? _targetTransform { get; set; }

    public Transform myParentTransform => _targetTransform ??= Owner.Transform;

    public void PlayAudios() => Run(Play());

    private IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(1);
        var place = myParentTransform.WorldPosition;
        foreach (var name in _audioNames)
        {
            if (name.Length == 0) continue;
            if (!_audioSourcesDict.TryGetValue(name, out var source))
                _audioSourcesDict[name] = source = WorldSound.Create("AudioBuilding", myParentTransform);
            if (WorldSound.Configure(source, name, loop: true) is not { } sound) continue;
            // The start depends on the position, so that two buildings of the same kind don't play in unison.
            source.PlaybackTime = Math.Abs(place.X * 2.3f + place.Y * 3.1f) % (source.Clip?.Seconds ?? 1);
            source.Play();
            if (sound.KeyShifts.Count > 0) Run(FollowMusic(source, sound));
        }
    }

    /// <summary>Keeps a melody in the key of the music. A new pitch waits until the loop begins again.</summary>
    private static IEnumerator<Wait> FollowMusic(SoundSource source, AudioPropertiesSO sound)
    {
        var last = float.PositiveInfinity;
        while (source.IsPlaying)
        {
            var now = source.PlaybackTime;
            if (now < last) source.Pitch = KeyMatcher.PitchOf(sound);
            last = now;
            yield return Wait.RealSeconds(SecondsToCheck);
        }
    }
}
