namespace Fernhallow.Engine;

/// <summary>
/// Value of a property at a time of a clip. The ease belongs to the change from the previous key to this key. For sprites and labels,
/// <c>Word</c> holds the name.
/// </summary>
public readonly record struct ClipKey(float Time, Vector4 Value, Ease Ease = Ease.InOutSine, string? Word = null);

/// <summary>Changes of one property over the time of a clip.</summary>
/// <param name="Path">Names of the objects from the animator's object to the animated one, such as "Body/Arm". Empty for the animator's own
/// object.</param>
public sealed record ClipTrack(string Path, AnimatedProperty Property, IReadOnlyList<ClipKey> Keys);

/// <summary>Call of an operation at a time of a clip.</summary>
public readonly record struct ClipCall(float Time, string Operation, string Text = "");

/// <summary>Keyframe animation, read from a text with <see cref="AnimationMachine.Parse"/>.</summary>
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

    /// <summary>
    /// Copies the tracks and calls of another clip. A track that is added later replaces a copied track for the same property.
    /// </summary>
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
