namespace Fernhallow.Engine;

/// <summary>
/// Plays an <see cref="AnimationMachine"/> on its object and the object's descendants. Calls with unknown names and calls on an inactive
/// object are ignored. An object that becomes inactive loses the current state, unless <see cref="KeepsState"/> is set.
/// </summary>
public sealed class Animator : Component
{
    private readonly HashSet<string> _triggers = new(StringComparer.Ordinal);
    private readonly Dictionary<string, bool> _booleans = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Action<string>> _operations = new(StringComparer.Ordinal);
    private readonly Dictionary<Clip, ClipBinding?[]> _bindings = [];
    private AnimationState? _state;

    // A float would be too coarse after some days: an animation would stop.
    private double _time;
    private double _began;
    private double _layerTime;

    /// <summary>Raised after a state was entered, with the state's name.</summary>
    public event Action<string>? StateEntered;

    /// <summary>Raised when a state is left, with the state's name. Not raised when the object becomes inactive.</summary>
    public event Action<string>? StateLeft;

    /// <summary>
    /// Raised when a clip calls an operation for which no action was registered with <see cref="On(string, Action)"/>. Receives the name of
    /// the operation and its text.
    /// </summary>
    public event Action<string, string>? OperationCalled;

    public AnimationMachine? Machine
    {
        get;
        set
        {
            field = value;
            _bindings.Clear();
            if (Running) Begin();
        }
    }

    public bool KeepsState { get; set; }

    /// <summary>State in which the animation begins. Null for <see cref="AnimationMachine.Default"/>.</summary>
    public string? FirstState { get; init; }

    public float Speed { get; set; } = 1;

    /// <summary>Whether the animation continues while <see cref="Time.Scale"/> is 0.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Seconds by which looping clips are shifted, so that several equal objects don't move in step.</summary>
    public float Offset { get; set; }

    public string CurrentState => _state?.Name ?? "";

    /// <summary>
    /// Progress in the current clip. 1 is the end of the clip. Loops count on: 2.5 is the middle of the third repetition.
    /// </summary>
    public float NormalizedTime => _state == null ? 0 : (float)(_time / _state.Clip.Seconds);

    /// <summary>Plays a state from its start, even if it is the current state.</summary>
    public void Play(string state)
    {
        if (Running && Machine?.Find(state) is { } found) Enter(found);
    }

    /// <summary>Continues the current state at another time of its clip, in seconds.</summary>
    public void ContinueAt(float seconds)
    {
        _began += seconds - _time; // a blend that is still running goes on
        _time = seconds;
    }

    /// <summary>
    /// Sets a trigger. If the current state has a transition for this trigger, the transition starts now. Otherwise, the trigger stays set
    /// until a state with such a transition is entered.
    /// </summary>
    public void SetTrigger(string trigger)
    {
        if (!Running || !HasState(trigger)) return;
        _triggers.Add(trigger);
        FollowTransition();
    }

    public void SetBool(string name, bool value)
    {
        if (!Running || !HasState(name)) return;
        _booleans[name] = value;
        FollowTransition();
    }

    /// <summary>Registers the action for an operation that clips call.</summary>
    public Animator On(string operation, Action action) => On(operation, _ => action());

    /// <inheritdoc cref="On(string, Action)"/>
    public Animator On(string operation, Action<string> action)
    {
        _operations[operation] = action;
        return this;
    }

    internal void Step()
    {
        if (_state is not { } state) return;
        var passed = (Unscaled ? Time.UnscaledDelta : Time.Delta) * Speed;
        var before = _time;
        _time += passed * state.Speed;
        _layerTime += passed;
        ShowLayers();
        Show(state);
        Call(state, before, _time);
        if (_state != state || _time < before) return; // an operation of the clip has started another state
        if (!state.Clip.Loops && _time >= state.Clip.Seconds && state.Next is { } next) Play(next);
    }

    /// <summary>
    /// Enters the default state before other components are enabled, so that their <see cref="Component.OnEnabled"/> can already play
    /// another state.
    /// </summary>
    internal override void CallEnabled()
    {
        Animations.Add(this);
        if (_state == null || !KeepsState) Begin();
        base.CallEnabled();
    }

    internal override void CallDisabled()
    {
        Animations.Remove(this);
        if (!KeepsState)
        {
            _state = null;
            _triggers.Clear();
            _booleans.Clear();
        }
        base.CallDisabled();
    }

    private void Begin()
    {
        _state = null;
        if ((FirstState ?? Machine?.Default) is { } name && Machine?.Find(name) is { } state) Enter(state);
    }

    private void Enter(AnimationState state)
    {
        var left = _state;
        _state = state;
        _time = state.Clip.Loops ? Offset % state.Clip.Seconds : 0;
        _began = _time;
        if (left != null)
        {
            for (var i = 0; i < left.Clip.Tracks.Count; i++) Binding(left.Clip, i)?.Restore();
            StateLeft.Raise(left.Name);
        }
        if (_state != state) return;
        if (state.Blend > 0)
        {
            for (var i = 0; i < state.Clip.Tracks.Count; i++)
            {
                Binding(state.Clip, i)?.SetBlendStart(left == null ? null : FindBindingFor(left.Clip, state.Clip.Tracks[i]));
            }
        }
        Show(state);
        StateEntered.Raise(state.Name);
        if (_state == state) FollowTransition();
    }

    /// <summary>
    /// Returns the binding in a clip that animates the same property of the same object as a track. Null if there is none.
    /// </summary>
    private ClipBinding? FindBindingFor(Clip clip, ClipTrack track)
    {
        if (!_bindings.TryGetValue(clip, out var bound)) return null;
        foreach (var binding in bound)
        {
            if (binding?.AnimatesSameAs(track) == true) return binding;
        }
        return null;
    }

    /// <summary>Starts the first transition whose condition is met.</summary>
    private void FollowTransition()
    {
        if (Machine == null || _state == null) return;
        foreach (var transition in Machine.Transitions)
        {
            if (transition.From != null && transition.From != _state.Name) continue;
            if (transition.Value is { } value)
            {
                if (transition.To == _state.Name || _booleans.GetValueOrDefault(transition.Parameter) != value) continue;
            }
            else if (!_triggers.Remove(transition.Parameter))
            {
                continue;
            }
            Play(transition.To);
            return;
        }
    }

    private void Show(AnimationState state)
    {
        var clip = state.Clip;
        var at = (float)(clip.Loops ? _time % clip.Seconds : Math.Min(_time, clip.Seconds));
        var blend = state.Blend > 0 ? MathF.Min(1, (float)(_time - _began) / state.Blend) : 1;
        for (var i = 0; i < clip.Tracks.Count; i++) Binding(clip, i)?.Apply(at, blend);
    }

    private void ShowLayers()
    {
        for (var layer = 0; layer < Machine?.Layers.Count; layer++)
        {
            var clip = Machine.Layers[layer];
            var at = (float)((_layerTime + Offset) % clip.Seconds);
            for (var i = 0; i < clip.Tracks.Count; i++) Binding(clip, i)?.Apply(at, 1);
        }
    }

    private void Call(AnimationState state, double from, double to)
    {
        var clip = state.Clip;
        if (clip.Calls.Count == 0) return;
        var rounds = clip.Loops ? (int)(to / clip.Seconds) - (int)(from / clip.Seconds) : 0;
        for (var round = 0; round <= rounds; round++)
        {
            var start = clip.Loops ? ((int)(from / clip.Seconds) + round) * (double)clip.Seconds : 0;
            for (var i = 0; i < clip.Calls.Count; i++)
            {
                var call = clip.Calls[i];
                var at = start + call.Time;
                if (at < from || at >= to) continue;
                if (_operations.TryGetValue(call.Operation, out var act)) act(call.Text);
                else OperationCalled.Raise(call.Operation, call.Text);
                if (_state != state) return;
            }
        }
    }

    private bool HasState(string name)
    {
        if (Machine == null) return false;
        foreach (var transition in Machine.Transitions)
        {
            if (transition.Parameter == name) return true;
        }
        return false;
    }

    /// <summary>Returns the binding of a track to the object that it animates. Null while this object doesn't exist.</summary>
    private ClipBinding? Binding(Clip clip, int track)
    {
        if (!_bindings.TryGetValue(clip, out var bound) || bound.Length != clip.Tracks.Count)
        {
            _bindings[clip] = bound = new ClipBinding?[clip.Tracks.Count];
        }
        if (bound[track] is { } known && known.Target.Alive()) return known;
        var path = clip.Tracks[track].Path;
        var target = path.Length == 0 ? Owner : Owner.Child(path);
        return target == null ? null : bound[track] = new ClipBinding(clip.Tracks[track], target);
    }
}
