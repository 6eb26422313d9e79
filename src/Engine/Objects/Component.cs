namespace Fernhallow.Engine;

/// <summary>
/// Piece of behaviour on a <see cref="SceneObject"/>. Derived classes override the hooks they need. Set the properties before the object
/// becomes active.
/// </summary>
public abstract partial class Component
{
    private bool _enabled = true;
    private SceneObject? _owner;
    private List<Routine>? _routines;
    private CancellationTokenSource? _cancellation;

    public SceneObject Owner => _owner ?? throw new InvalidOperationException($"{GetType().FullName} belongs to no scene object yet.");

    public bool HasOwner => _owner != null;

    /// <summary>Whether the component itself is switched on. Its hooks run only if the object is active in a scene, too.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value) return;
            _enabled = value;
            if (_owner is { ActiveInScene: true } && WasCreated) LifeCycle.UpdateEnabled(this);
        }
    }

    /// <summary>Whether the component is enabled and its object is active in a scene.</summary>
    public bool Running => IsOn && !Destroyed;

    public bool Destroyed { get; internal set; }

    /// <summary>
    /// Whether the component is in the <see cref="ComponentRegistry"/>: from the first activation of its object until its destruction.
    /// </summary>
    internal bool IsRegistered { get; set; }
    internal bool WasCreated { get; set; }
    internal bool IsOn { get; set; }
    internal bool WasStarted { get; set; }
    internal bool AwaitsStart { get; set; }

    internal void Attach(SceneObject owner)
    {
        if (_owner != null) throw new InvalidOperationException($"{GetType().FullName} is already on \"{_owner.Name}\".");
        _owner = owner;
    }

    /// <summary>Called once, when the object first becomes active in a scene, even if the component is disabled.</summary>
    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    /// <summary>Called once, before the first <see cref="OnFrame"/>.</summary>
    protected virtual void OnStarted() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }
    /// <summary>Called every 0.02 seconds of scaled time.</summary>
    protected virtual void OnFixedStep() { }
    protected virtual void OnDisabled() { }
    /// <summary>Called once, when the component is destroyed. Skipped if <see cref="OnCreated"/> was never called.</summary>
    protected virtual void OnDestroyed() { }
    protected virtual void OnQuit() { }
    protected virtual void OnFocus(bool gained) { }
    protected virtual void OnPause(bool paused) { }

    /// <summary>Returns another component of the same object. Throws if there is none.</summary>
    protected T Require<T>() where T : class =>
        Owner.Get<T>() ?? throw new InvalidOperationException($"\"{Owner.Name}\" lacks a {typeof(T).Name}, which {GetType().Name} needs.");

    /// <summary>
    /// Starts a routine and runs it until its first wait. The routine stops when the object becomes inactive or is destroyed.
    /// </summary>
    public Routine Run(IEnumerator<Wait> steps)
    {
        var routine = new Routine(this, steps);
        if (_owner is not { ActiveInScene: true } || Destroyed)
        {
            Log.Error($"Routine {steps.GetType().Name} can't start: {this} is not active.");
            routine.Stop();
            return routine;
        }
        _routines ??= [];
        _routines.RemoveAll(static r => !r.Running);
        _routines.Add(routine);
        routine.Begin();
        return routine;
    }

    /// <summary>
    /// Token for work on other threads. It is cancelled when the component's routines end: the object becomes inactive, the component is
    /// destroyed, or <see cref="StopRoutines"/> is called.
    /// </summary>
    protected CancellationToken CancellationToken =>
        Destroyed ? new CancellationToken(canceled: true) : (_cancellation ??= new CancellationTokenSource()).Token;

    public void StopRoutines()
    {
        CancelWork();
        if (_routines == null) return;
        var running = _routines;
        _routines = null;
        foreach (var routine in running) routine.Stop();
    }

    private void CancelWork()
    {
        var cancellation = _cancellation;
        _cancellation = null;
        try
        {
            cancellation?.Cancel();
        }
        catch (AggregateException exception)
        {
            Log.Failure(this, exception); // thrown by a callback of the cancelled work
        }
    }

    /// <summary>Returns "object name (Full.Type.Name)", the form that the log uses.</summary>
    public override string ToString() => $"{_owner?.Name} ({GetType().FullName})";

    internal void CallCreated() => OnCreated();
    internal virtual void CallEnabled() => OnEnabled();
    internal void CallStarted() => OnStarted();
    internal void CallFrame() => OnFrame();
    internal void CallLateFrame() => OnLateFrame();
    internal void CallFixedStep() => OnFixedStep();
    internal virtual void CallDisabled() => OnDisabled();
    internal void CallDestroyed() => OnDestroyed();
    internal void CallQuit() => OnQuit();
    internal void CallFocus(bool gained) => OnFocus(gained);
    internal void CallPause(bool paused) => OnPause(paused);
}
