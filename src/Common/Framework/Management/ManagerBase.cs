namespace Fernhallow;

/// <summary>A manager that is initialised once and reports later that it has finished loading.</summary>
public abstract class ManagerBase : Component
{
    /// <inheritdoc cref="Loaded"/>
    public event Action? OnFinishLoading { add => Loaded.Occurred += value; remove => Loaded.Occurred -= value; }

    /// <summary>Raised when the manager can be used.</summary>
    public ReadyEvent Loaded { get; } = new();

    public bool FinishedLoading { get => Loaded.IsReady; set => Loaded.IsReady = value; }

    public bool Initialized { get; set; }

    /// <summary>Starts the manager. An override sets <see cref="FinishedLoading"/> when it has finished, immediately or later.</summary>
    public virtual void Initialize() => Initialized = true;

    protected void RaiseFinishLoading() => Loaded.Raise();
}
