namespace Fernhallow.Engine;

/// <summary>A value at a time of a clip. The ease shapes the way to it from the key before; words are names of pictures and
/// labels.</summary>
public readonly record struct ClipKey(float Time, Vector4 Value, Ease Ease = Ease.InOutSine, string? Word = null);

/// <summary>One changing property of the animated object or of one below it.</summary>
/// <param name="Path">Names from the animator's object downwards, "" for itself.</param>
public sealed record ClipTrack(string Path, AnimatedProperty Property, IReadOnlyList<ClipKey> Keys);

/// <summary>Calls an operation when the clip passes a time.</summary>
public readonly record struct ClipCall(float Time, string Operation, string Text = "");

/// <summary>Keyframed movement, authored as text (<see cref="AnimationMachine.Parse"/>).</summary>
public sealed class Clip(float seconds, bool loops = false)
{
    private readonly List<ClipTrack> _tracks = [];
    private readonly List<ClipCall> _calls = [];

    public float Seconds { get; } = MathF.Max(seconds, 0.0001f);

    public bool Loops { get; } = loops;

    public IReadOnlyList<ClipTrack> Tracks => _tracks;

    public IReadOnlyList<ClipCall> Calls => _calls;

    public Clip Track(string path, AnimatedProperty property, IEnumerable<ClipKey> keys)
    {
        _tracks.RemoveAll(t => t.Path == path && t.Property == property);
        _tracks.Add(new ClipTrack(path, property, keys.OrderBy(k => k.Time).ToArray()));
        return this;
    }

    /// <summary>Plays another clip's tracks and calls too. A track that follows takes the place of one for the same property.</summary>
    public Clip TakeOver(Clip other)
    {
        foreach (var track in other._tracks) Track(track.Path, track.Property, track.Keys);
        _calls.AddRange(other._calls);
        return this;
    }

    public Clip Call(float time, string operation, string text = "")
    {
        _calls.Add(new ClipCall(time, operation, text));
        return this;
    }
}
