namespace Fernhallow;

/// <summary>
/// Base of components that exist once. The instance is found in the loaded scenes. If there is none, it is created on an object that
/// survives scene loads.
/// </summary>
public abstract class Singleton<T> : Component where T : Component, new()
{
    /// <summary>
    /// The only instance. Null only while the game quits, so hooks that run at that time must check it with <c>Alive()</c>.
    /// </summary>
    public static T Instance => SingleInstance<T>.Get(keeps: false);

    protected static bool applicationIsQuitting => SingleInstance<T>.IsQuitting;

    protected override void OnQuit() => SingleInstance<T>.IsQuitting = true;
}
