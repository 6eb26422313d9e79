namespace Fernhallow;

/// <summary>
/// What dialogues may call by name, "Class.Operation". Only what a feature has put here can be called, whatever a file says.
/// </summary>
public static class StoryOperations
{
    private static readonly Dictionary<string, Action<string>> _known = new(StringComparer.Ordinal);

    public static IReadOnlyCollection<string> Names => _known.Keys;

    /// <summary>Offers an operation of the one component of its kind in the scene.</summary>
    public static void Add<T>(string operation, Action<T> call) where T : Component => Add<T>(operation, (found, _) => call(found));

    /// <inheritdoc cref="Add{T}(string, Action{T})"/>
    public static void Add<T>(string operation, Action<T, string> call) where T : Component =>
        _known[$"{typeof(T).Name}.{operation}"] = argument =>
    {
        if (Scenes.Find<T>(includeInactive: true) is { } found) call(found, argument);
        else Log.Error($"There's no object in the scene of the type {typeof(T).Name}");
    };

    public static bool Knows(string operation) => _known.ContainsKey(operation);

    public static void Call(string operation, string argument = "")
    {
        if (!_known.TryGetValue(operation, out var call)) Log.Error($"Dialogues may not call \"{operation}\".");
        else call(argument);
    }
}
