namespace Fernhallow;

/// <summary>
/// Finds or creates the only instance of a component, for <see cref="Singleton{T}"/> and <see cref="GameManagerBase{T}"/>.
/// </summary>
internal static class SingleInstance<T> where T : Component, new()
{
    private static readonly Lock _lock = new();
    private static readonly ResetAtRestart _reset = new(static () => (_instance, IsQuitting) = (null, false));
    private static T? _instance;

    internal static bool IsQuitting { get; set; }

    /// <summary>Returns the only instance. If the loaded scenes have none, it is created on an object that survives scene loads.</summary>
    /// <param name="keeps">True if an instance that was found in a scene must survive scene loads, too. Its object is then named after the
    /// type.</param>
    internal static T Get(bool keeps)
    {
        if (IsQuitting)
        {
            Log.Warning($"[Singleton] Instance '{typeof(T).FullName}' already destroyed on application quit. "
                + "Won't create again - returning null.");
            return null!;
        }
        lock (_lock)
        {
            if (_instance.Alive()) return _instance;
            _instance = Find();
            if (_instance == null) return _instance = Create((keeps ? "" : "(singleton) ") + typeof(T).FullName);
            if (!keeps) return _instance;
            _instance.Owner.Name = typeof(T).FullName!;
            _instance.Owner.KeepAcrossScenes();
            return _instance;
        }
    }

    /// <summary>Returns the first active instance in the loaded scenes, or null. Logs an error if there are several.</summary>
    private static T? Find()
    {
        var all = Scenes.FindAll<T>();
        if (all.Count > 1)
        {
            Log.Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
                + "Reopening the scene might fix it.");
        }
        return all.Count > 0 ? all[0] : null;
    }

    private static T Create(string objectName)
    {
        var host = new SceneObject(objectName);
        var made = host.Add<T>();
        Scenes.Add(host);
        host.KeepAcrossScenes();
        return made;
    }
}
