namespace Fernhallow;

/// <summary>Finds the one component of a type, or makes it: what <see cref="Singleton{T}"/> and <see cref="GameManagerBase{T}"/>
/// share.</summary>
internal static class SingleInstance<T> where T : Component, new()
{
    private static readonly Lock _lock = new();
    private static readonly ResetAtRestart _reset = new(static () => (_instance, IsQuitting) = (null, false));
    private static T? _instance;

    internal static bool IsQuitting { get; set; }

    /// <param name="keeps">One that is found survives scene loads, on an object that bears its name.</param>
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

    /// <summary>The first active one in the loaded scenes, or none. More than one is reported.</summary>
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
