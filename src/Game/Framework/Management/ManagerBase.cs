namespace Fernhallow.Framework;

/// <summary>A manager that is initialized once and later reports that it has finished loading.</summary>
public abstract class ManagerBase : Component
{
    public event Action? OnFinishLoading;

    public bool FinishedLoading { get; set; }

    public bool Initialized { get; set; }

    /// <summary>Starts the manager up. An override sets <see cref="FinishedLoading"/> when it is done, now or later.</summary>
    public virtual void Initialize() => Initialized = true;

    protected void RaiseFinishLoading() => OnFinishLoading.Raise();
}
