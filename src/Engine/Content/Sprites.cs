namespace Fernhallow.Engine;

/// <summary>
/// The drawn pictures by name: "lamp" is a whole drawing, "lamp/glass" one of its groups, which lies on the same canvas.
/// </summary>
public static class Sprites
{
    private static readonly Sprite _empty = new() { Name = "" };
    private static readonly Dictionary<string, IReadOnlyList<Sprite>> _parts = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(_parts.Clear);

    /// <summary>A picture that must be there. A missing one is an error in the log and draws nothing; so does a game without any
    /// content.</summary>
    public static Sprite Get(string name)
    {
        if (Find(name) is { } picture) return picture;
        if (Resources.HasSources) Log.Error($"There is no picture \"{name}\".");
        return _empty;
    }

    public static Sprite? Find(string name) => Resources.Load<Sprite>(name);

    /// <summary>All groups of a drawing, from the back to the front.</summary>
    public static IReadOnlyList<Sprite> Parts(string drawing)
    {
        if (_parts.TryGetValue(drawing, out var known)) return known;
        Sprite[] found = [.. Resources.LoadAll<Sprite>(drawing).OrderBy(static p => p.GroupIndex)];
        if (found.Length > 0) _parts[drawing] = found; // else it may still come
        return found;
    }
}
