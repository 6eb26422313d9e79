namespace Fernhallow;

/// <summary>A component of which there is one. It is found in the loaded scenes or, when missing, made on an object that survives scene
/// loads.</summary>
public abstract class Singleton<T> : Component where T : Component, new()
{
    /// <summary>The one. While the game is quitting it is null, so last hooks test it with <c>Alive()</c>; everybody else can rely on
    /// it.</summary>
    public static T Instance => SingleInstance<T>.Get(keeps: false);

    protected static bool applicationIsQuitting => SingleInstance<T>.IsQuitting;

    protected override void OnQuit() => SingleInstance<T>.IsQuitting = true;
}
