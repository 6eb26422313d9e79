namespace Fernhallow.Engine;

/// <summary>
/// Named layers, by which renderers are sorted before anything else. The id of a layer is its position in the list, from back to front.
/// </summary>
public static class SortingLayers
{
    public const string Default = "Default";

    private static string[] _names = [Default];

    public static IReadOnlyList<string> Names => _names;

    internal static int DefaultId { get; private set; }

    /// <summary>Sets all layers, from back to front. Call this at the start of the game, before any object is created.</summary>
    public static void Define(params string[] backToFront)
    {
        _names = backToFront.Contains(Default) ? backToFront : [Default, .. backToFront];
        DefaultId = Array.IndexOf(_names, Default);
    }

    /// <summary>Returns the id of a layer. For an unknown name, logs a warning and returns the default layer.</summary>
    public static int Id(string name)
    {
        var id = Array.IndexOf(_names, name);
        if (id >= 0) return id;
        Log.Warning($"There is no sorting layer \"{name}\".");
        return DefaultId;
    }

    public static string Name(int id) => id >= 0 && id < _names.Length ? _names[id] : Default;
}
