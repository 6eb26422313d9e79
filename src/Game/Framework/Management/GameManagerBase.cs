/*
 * Gives each manager type one shared instance and a start-up that waits for other managers.
 * Instance returns the remembered component, else finds one in the scenes, else creates it.
 * Initialize runs once and either finishes at once or starts a routine that initializes each
 * awaited manager and waits for its FinishedLoading before turning to the next.
 * OnFinishLoadingManagers then sets the flag and raises the event.
 */
namespace Fernhallow.Framework;

/// <summary>
/// A manager of which there is one and which always survives scene loads. It initializes the managers it depends on one after
/// another, and reports loaded when the last of them has.
/// </summary>
public abstract class GameManagerBase<T> : ManagerBase where T : Component, new()
{
    private const float SecondsBeforeNaming = 10;

    protected static bool applicationIsQuitting;

    /// <summary>
    /// Static fields of a generic class exist once per T, so each manager type has its own lock,
    /// instance and quit flag.
    /// </summary>
    private static readonly Lock _lock = new();
    private static T? _instance;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _instance = null;
        applicationIsQuitting = false;
    });

    /// <inheritdoc cref="Singleton{T}.Instance"/>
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
                var name = typeof(T).FullName!;
                _instance = SingleInstance.Find<T>();
                if (_instance == null) return _instance = SingleInstance.Create<T>(name);
                // A manager found in a scene still has to be named and kept across scenes; Create
                // has done both for a new one.
                _instance.Owner.Name = name;
                _instance.Owner.KeepAcrossScenes();
                return _instance;
            }
        }
    }

    /// <summary>Who has to be loaded before this one is, in order.</summary>
    public virtual IReadOnlyList<ManagerBase>? ManagersToWait => null;

    public override void Initialize()
    {
        if (Initialized) return;
        // Set before any waiting starts, so a second call, for instance from another manager that
        // waits for this one, does not start a second routine.
        Initialized = true;
        if (ManagersToWait is { Count: > 0 } managers) Run(WaitForManagersToLoad(managers));
        else OnFinishLoadingManagers();
    }

    public virtual void OnFinishLoadingManagers()
    {
        FinishedLoading = true;
        RaiseFinishLoading();
    }

    protected override void OnQuit() => applicationIsQuitting = true;

    private IEnumerator<Wait> WaitForManagersToLoad(IReadOnlyList<ManagerBase> managers)
    {
        foreach (var manager in managers)
        {
            if (manager.Alive()) yield return Wait.For(WaitForManagerToLoad(manager));
            else Log.Error($"{this} waits for a manager that is missing; it goes on without it.");
        }
        OnFinishLoadingManagers();
    }

    private IEnumerator<Wait> WaitForManagerToLoad(ManagerBase manager)
    {
        manager.Initialize();
        var complainAt = Time.RealSeconds + SecondsBeforeNaming;
        // Waits without limit. After 10 real seconds it warns once, and the infinite time keeps
        // the warning from coming again.
        while (!manager.FinishedLoading)
        {
            if (Time.RealSeconds >= complainAt)
            {
                Log.Warning($"{this} still waits for {manager}.");
                complainAt = double.PositiveInfinity;
            }
            yield return Wait.Frame;
        }
    }
}
