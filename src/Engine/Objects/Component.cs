namespace Fernhallow.Engine;

/// <summary>A piece of behaviour on a <see cref="SceneObject"/>. Override the hooks you need; set authored properties before the object
/// wakes up.</summary>
public abstract partial class Component
{
    private bool _enabled = true;
    private SceneObject? _owner;
    private List<Routine>? _routines;
    private CancellationTokenSource? _cancellation;

    public SceneObject Owner => _owner ?? throw new InvalidOperationException($"{GetType().FullName} is on no object yet.");

    public bool HasOwner => _owner != null;

    /// <summary>Its own switch. Hooks run only while it is on and the object is active in a scene.</summary>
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

    /// <summary>Enabled, and its object is active in a scene.</summary>
    public bool Running => IsOn && !Destroyed;

    public bool Destroyed { get; internal set; }

    /// <summary>Its object has woken up, and its last hook hasn't run.</summary>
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

    /// <summary>Once, when the object first becomes active in a scene; also for a disabled component.</summary>
    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    /// <summary>Once, before the first frame hook.</summary>
    protected virtual void OnStarted() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }
    /// <summary>Every 0.02 scaled seconds.</summary>
    protected virtual void OnFixedStep() { }
    protected virtual void OnDisabled() { }
    /// <summary>Once, at the end, if <see cref="OnCreated"/> had run.</summary>
    protected virtual void OnDestroyed() { }
    protected virtual void OnQuit() { }
    protected virtual void OnFocus(bool gained) { }
    protected virtual void OnPause(bool paused) { }

    /// <summary>Another component of this object that must be there.</summary>
    protected T Require<T>() where T : class =>
        Owner.Get<T>() ?? throw new InvalidOperationException($"\"{Owner.Name}\" lacks a {typeof(T).Name}, which {GetType().Name} needs.");

    /// <summary>Starts a routine; its first segment runs inside this call. It ends with this object's activity.</summary>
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

    /// <summary>Cancels work on other threads when the routines of this component end: it is asleep, destroyed, or they were
    /// stopped.</summary>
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
        var ending = _cancellation;
        _cancellation = null;
        try
        {
            ending?.Cancel();
        }
        catch (AggregateException fault)
        {
            Log.Failure(this, fault); // of who was told, not of who ends
        }
    }

    /// <summary>"object name (Full.Type.Name)", as it stands in the log.</summary>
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
