namespace Fernhallow;

/// <summary>
/// Base of managers that exist once and survive scene loads. Such a manager initialises the managers that it needs, one after another. When
/// all of them have loaded, it reports that it has loaded, too.
/// </summary>
public abstract class GameManagerBase<T> : ManagerBase where T : Component, new()
{
    private const float SecondsBeforeReport = 10;

    /// <inheritdoc cref="Singleton{T}.Instance"/>
    public static T Instance => SingleInstance<T>.Get(keeps: true);

    protected static bool applicationIsQuitting => SingleInstance<T>.IsQuitting;

    /// <summary>Managers that must be loaded before this manager, in the order of the list.</summary>
    public virtual IReadOnlyList<ManagerBase>? ManagersToWait => null;

    public override void Initialize()
    {
        if (Initialized) return;
        Initialized = true;
        if (ManagersToWait is { Count: > 0 } managers) Run(WaitForManagersToLoad(managers));
        else OnFinishLoadingManagers();
    }

    public virtual void OnFinishLoadingManagers()
    {
        FinishedLoading = true;
        RaiseFinishLoading();
    }

    protected override void OnQuit() => SingleInstance<T>.IsQuitting = true;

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
        var complainAt = Time.RealSeconds + SecondsBeforeReport;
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
