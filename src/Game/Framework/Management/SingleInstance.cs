namespace Fernhallow.Framework;

/// <summary>Finds the one component of a type, or makes it: what <see cref="Singleton{T}"/> and <see cref="GameManagerBase{T}"/>
/// share.</summary>
internal static class SingleInstance
{
    /// <summary>The first active one in the loaded scenes, or none. More than one is reported.</summary>
    internal static T? Find<T>() where T : Component
    {
        var all = Scenes.FindAll<T>();
        if (all.Count > 1)
        {
            Log.Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
                + "Reopening the scene might fix it.");
        }
        return all.Count > 0 ? all[0] : null;
    }

    /// <summary>Makes one on an object of its own, which survives scene loads.</summary>
    internal static T Create<T>(string objectName) where T : Component, new()
    {
        var host = new SceneObject(objectName);
        var made = host.Add<T>();
        Scenes.Add(host);
        host.KeepAcrossScenes();
        return made;
    }

    internal static void WarnOfQuit(Type type) => Log.Warning(
        $"[Singleton] Instance '{type.FullName}' already destroyed on application quit. Won't create again - returning null.");
}
