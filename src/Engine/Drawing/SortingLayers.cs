namespace Fernhallow.Engine;

/// <summary>The names that decide first what is drawn over what. An id is the place in the table, from the back to the front.</summary>
public static class SortingLayers
{
    public const string Default = "Default";

    private static string[] _names = [Default];

    public static IReadOnlyList<string> Names => _names;

    internal static int DefaultId { get; private set; }

    /// <summary>Sets the whole table, from the back to the front. It belongs to the start of the game, before anything is
    /// composed.</summary>
    public static void Define(params string[] backToFront)
    {
        _names = backToFront.Contains(Default) ? backToFront : [Default, .. backToFront];
        DefaultId = Array.IndexOf(_names, Default);
    }

    /// <summary>The place of a layer; an unknown name counts as the default layer, and the log says so.</summary>
    public static int Id(string name)
    {
        var id = Array.IndexOf(_names, name);
        if (id >= 0) return id;
        Log.Warning($"There is no sorting layer \"{name}\".");
        return DefaultId;
    }

    public static string Name(int id) => id >= 0 && id < _names.Length ? _names[id] : Default;
}
