namespace Fernhallow;

/// <summary>Plays the continuous sounds of a workshop.</summary>
public sealed class PlayBuildingAudios : Component
{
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
            if (WorldSound.Configure(source, name, loop: true) == null) continue;
            // The start depends on the position, so that two buildings of the same kind don't play in unison.
            source.PlaybackTime = Math.Abs(place.X * 2.3f + place.Y * 3.1f) % (source.Clip?.Seconds ?? 1);
            source.Play();
        }
    }
}
