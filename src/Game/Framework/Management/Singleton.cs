namespace Fernhallow.Framework;

/// <summary>A component of which there is one. It is found in the loaded scenes or, when missing, made on an object that survives scene
/// loads.</summary>
public abstract class Singleton<T> : Component where T : Component, new()
{
    protected static bool applicationIsQuitting;

    private static readonly Lock _lock = new();
    private static T? _instance;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _instance = null;
        applicationIsQuitting = false;
    });

    /// <summary>The one. While the game is quitting it is null, so last hooks test it with <c>Alive()</c>; everybody else can rely on
    /// it.</summary>
    public static T Instance
    {
        get
        {
            if (applicationIsQuitting)
            {
                SingleInstance.WarnOfQuit(typeof(T));
                return null!;
            }
            lock (_lock)
            {
                if (_instance.Alive()) return _instance;
                return _instance = SingleInstance.Find<T>() ?? SingleInstance.Create<T>("(singleton) " + typeof(T).FullName);
            }
        }
    }

    protected override void OnQuit() => applicationIsQuitting = true;
}
