namespace Fernhallow;

/// <summary>
/// Operations that dialogues can call by their names, such as "Class.Operation". Features register them here. A dialogue file can't call
/// anything else.
/// </summary>
public static class StoryOperations
{
    private static readonly Dictionary<string, Action<string>> _known = new(StringComparer.Ordinal);

    public static IReadOnlyCollection<string> Names => _known.Keys;

    /// <summary>Registers an operation. It is called on the only component of its type in the scene.</summary>
    public static void Add<T>(string operation, Action<T> call) where T : Component => Add<T>(operation, (found, _) => call(found));

    /// <inheritdoc cref="Add{T}(string, Action{T})"/>
    public static void Add<T>(string operation, Action<T, string> call) where T : Component =>
        _known[$"{typeof(T).Name}.{operation}"] = argument =>
    {
        if (Scenes.Find<T>(includeInactive: true) is { } found) call(found, argument);
        else Log.Error($"There's no object in the scene of the type {typeof(T).Name}");
    };

    public static bool Contains(string operation) => _known.ContainsKey(operation);

    public static void Call(string operation, string argument = "")
    {
        if (!_known.TryGetValue(operation, out var call)) Log.Error($"Dialogues may not call \"{operation}\".");
        else call(argument);
    }
}
