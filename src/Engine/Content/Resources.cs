namespace Fernhallow.Engine;

/// <summary>
/// Assets that can be loaded by path: templates, data assets and sprites. All loads of a path return the same object until the game
/// restarts.
/// </summary>
public static class Resources
{
    private static readonly Dictionary<string, Func<object?>> _registered = new(StringComparer.Ordinal);
    private static readonly List<IResourceSource> _sources = [];
    private static readonly Dictionary<(string Path, Type Type), object> _loaded = [];

    private static readonly ResetAtRestart _reset = new(_loaded.Clear);

    /// <summary>Registers a template under its path. Registrations stay when the game restarts.</summary>
    public static void Register(Template template) => _registered[template.Path] = () => template;

    /// <summary>
    /// Registers an asset under a path. The function creates the asset at the first load after each restart, and returns null if it can't.
    /// </summary>
    public static void Register(string path, Func<object?> make) => _registered[path] = make;

    internal static bool HasSources => _sources.Count > 0;

    public static void AddSource(IResourceSource source) => _sources.Add(source);

    /// <summary>Returns the asset under a path. Null if there is none, or if it has another type.</summary>
    public static T? Load<T>(string path) where T : class
    {
        if (_loaded.TryGetValue((path, typeof(T)), out var known)) return (T)known;
        object? found = null;
        if (_registered.TryGetValue(path, out var make))
        {
            if (!_loaded.TryGetValue((path, typeof(object)), out found) && (found = make()) != null)
                _loaded[(path, typeof(object))] = found;
        }
        if (found is not T)
        {
            found = null;
            foreach (var source in _sources)
            {
                found = source.Load(path, typeof(T));
                if (found != null) break;
            }
        }
        if (found is not T asset) return null;
        _loaded[(path, typeof(T))] = asset;
        return asset;
    }

    /// <summary>Returns all assets of a type in a folder and its subfolders, in ordinal order of their paths.</summary>
    public static IReadOnlyList<T> LoadAll<T>(string folder) where T : class
    {
        var prefix = folder.Length == 0 ? "" : folder + "/";
        var paths = new SortedSet<string>(
            _registered.Keys.Where(p => p.StartsWith(prefix, StringComparison.Ordinal)), StringComparer.Ordinal);
        foreach (var source in _sources) paths.UnionWith(source.List(folder, typeof(T)));
        var found = new List<T>();
        foreach (var path in paths)
        {
            if (Load<T>(path) is { } asset) found.Add(asset);
        }
        return found;
    }
}
