namespace Fernhallow.Engine;

/// <summary>Sprites by name: "lamp" is a whole drawing, and "lamp/glass" is one of its groups, which has the same size and pivot.</summary>
public static class Sprites
{
    private static readonly Sprite _empty = new() { Name = "" };
    private static readonly Dictionary<string, IReadOnlyList<Sprite>> _parts = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(_parts.Clear);

    /// <summary>
    /// Returns a sprite that must exist. If it is missing, an error is logged and an empty sprite is returned. Without any content, as in
    /// some tests, no error is logged.
    /// </summary>
    public static Sprite Get(string name)
    {
        if (Find(name) is { } picture) return picture;
        if (Resources.HasSources) Log.Error($"There is no sprite \"{name}\".");
        return _empty;
    }

    public static Sprite? Find(string name) => Resources.Load<Sprite>(name);

    /// <summary>Returns all groups of a drawing, from the back to the front.</summary>
    public static IReadOnlyList<Sprite> Parts(string drawing)
    {
        if (_parts.TryGetValue(drawing, out var known)) return known;
        Sprite[] found = [.. Resources.LoadAll<Sprite>(drawing).OrderBy(static p => p.GroupIndex)];
        if (found.Length > 0) _parts[drawing] = found; // an empty result isn't cached, because the sprites may be added later
        return found;
    }
}
