namespace Fernhallow.Engine;

/// <summary>Everything that can be asked for by path: templates, data assets, pictures. One instance a path until a restart.</summary>
public static class Resources
{
    private static readonly Dictionary<string, Func<object?>> _registered = new(StringComparer.Ordinal);
    private static readonly List<IResourceSource> _sources = [];
    private static readonly Dictionary<(string Path, Type Type), object> _loaded = [];

    private static readonly ResetAtRestart _reset = new(_loaded.Clear);

    /// <summary>Makes a template known under its path. Registrations outlive a restart.</summary>
    public static void Register(Template template) => _registered[template.Path] = () => template;

    /// <summary>Makes something known under a path; it is made at the first load after each restart. Null when it can't be made.</summary>
    public static void Register(string path, Func<object?> make) => _registered[path] = make;

    internal static bool HasSources => _sources.Count > 0;

    public static void AddSource(IResourceSource source) => _sources.Add(source);

    /// <summary>What lies under a path, or null when nothing does or it has another type.</summary>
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

    /// <summary>Everything of a type directly in a folder or below it, in ordinal order of the paths.</summary>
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
