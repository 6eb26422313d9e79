namespace Fernhallow.Engine;

/// <summary>
/// The drawn pictures by name: "lamp" is a whole drawing, "lamp/glass" one of its groups, which lies on the same canvas.
/// </summary>
public static class Pictures
{
    private static readonly Picture _nothing = new() { Name = "" };
    private static readonly Dictionary<string, IReadOnlyList<Picture>> _parts = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(_parts.Clear);

    /// <summary>A picture that must be there. A missing one is an error in the log and draws nothing; so does a game without any
    /// content.</summary>
    public static Picture Get(string name)
    {
        if (Find(name) is { } picture) return picture;
        if (Resources.HasSources) Log.Error($"There is no picture \"{name}\".");
        return _nothing;
    }

    public static Picture? Find(string name) => Resources.Load<Picture>(name);

    /// <summary>All groups of a drawing, from the back to the front.</summary>
    public static IReadOnlyList<Picture> Parts(string drawing)
    {
        if (_parts.TryGetValue(drawing, out var known)) return known;
        Picture[] found = [.. Resources.LoadAll<Picture>(drawing).OrderBy(static p => p.Part)];
        if (found.Length > 0) _parts[drawing] = found; // else it may still come
        return found;
    }
}
