namespace Fernhallow.Engine;

/// <summary>
/// Plays a state machine of clips on its object and those below. What is asked of it while its object is inactive, and whatever the machine
/// does not know, is ignored. Switching the object off forgets the state, unless <see cref="KeepsState"/> is set.
/// </summary>
public sealed class Animator : Component
{
    private readonly HashSet<string> _triggers = new(StringComparer.Ordinal);
    private readonly Dictionary<string, bool> _booleans = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Action<string>> _operations = new(StringComparer.Ordinal);
    private readonly Dictionary<Clip, ClipBinding?[]> _bindings = [];
    private AnimationState? _state;
    private float _time;
    private float _began;
    private float _layerTime;

    /// <summary>After a state was entered, with its name.</summary>
    public event Action<string>? StateEntered;

    /// <summary>When a state is left, with its name; not when the object is switched off.</summary>
    public event Action<string>? StateLeft;

    /// <summary>A clip called an operation that <see cref="On(string, Action)"/> doesn't know: its name and text.</summary>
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

    public float Speed { get; set; } = 1;

    /// <summary>Goes on while time is frozen.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Seconds by which looping clips begin later, so that twins don't move in step.</summary>
    public float Offset { get; set; }

    public string CurrentState => _state?.Name ?? "";

    /// <summary>1 at the end of the clip, then on: 2.5 is the middle of a loop's third round.</summary>
    public float NormalizedTime => _state == null ? 0 : _time / _state.Clip.Seconds;

    /// <summary>Plays a state from its start, also the one that plays already.</summary>
    public void Play(string state)
    {
        if (Running && Machine?.Find(state) is { } found) Enter(found);
    }

    /// <summary>Takes the way that the trigger opens, now or as soon as a state with such a way plays.</summary>
    public void SetTrigger(string trigger)
    {
        if (!Running || !Knows(trigger)) return;
        _triggers.Add(trigger);
        FollowTransition();
    }

    public void SetBool(string name, bool value)
    {
        if (!Running || !Knows(name)) return;
        _booleans[name] = value;
        FollowTransition();
    }

    /// <summary>Names an operation that clips may call.</summary>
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
        if (_state != state || _time < before) return; // an operation chose another state
        if (!state.Clip.Loops && _time >= state.Clip.Seconds && state.Next is { } next) Play(next);
    }

    /// <summary>Wakes up before its object's components hear of it, so that they may ask for a state at once.</summary>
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
        if (Machine?.Default is { } name && Machine.Find(name) is { } state) Enter(state);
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

    /// <summary>What a clip shows of the property that a track of another one changes.</summary>
    private ClipBinding? FindBindingFor(Clip clip, ClipTrack track)
    {
        if (!_bindings.TryGetValue(clip, out var bound)) return null;
        foreach (var binding in bound)
        {
            if (binding?.AnimatesSameAs(track) == true) return binding;
        }
        return null;
    }

    /// <summary>Takes the first open way out of the present state.</summary>
    private void FollowTransition()
    {
        if (Machine == null || _state == null) return;
        foreach (var way in Machine.Transitions)
        {
            if (way.From != null && way.From != _state.Name) continue;
            if (way.Value is { } value)
            {
                if (way.To == _state.Name || _booleans.GetValueOrDefault(way.Parameter) != value) continue;
            }
            else if (!_triggers.Remove(way.Parameter))
            {
                continue;
            }
            Play(way.To);
            return;
        }
    }

    private void Show(AnimationState state)
    {
        var clip = state.Clip;
        var at = clip.Loops ? _time % clip.Seconds : MathF.Min(_time, clip.Seconds);
        var blend = state.Blend > 0 ? MathF.Min(1, (_time - _began) / state.Blend) : 1;
        for (var i = 0; i < clip.Tracks.Count; i++) Binding(clip, i)?.Apply(at, blend);
    }

    private void ShowLayers()
    {
        for (var layer = 0; layer < Machine?.Layers.Count; layer++)
        {
            var clip = Machine.Layers[layer];
            var at = (_layerTime + Offset) % clip.Seconds;
            for (var i = 0; i < clip.Tracks.Count; i++) Binding(clip, i)?.Apply(at, 1);
        }
    }

    private void Call(AnimationState state, float from, float to)
    {
        var clip = state.Clip;
        if (clip.Calls.Count == 0) return;
        var rounds = clip.Loops ? (int)(to / clip.Seconds) - (int)(from / clip.Seconds) : 0;
        for (var round = 0; round <= rounds; round++)
        {
            var start = clip.Loops ? ((int)(from / clip.Seconds) + round) * clip.Seconds : 0;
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

    private bool Knows(string name)
    {
        if (Machine == null) return false;
        foreach (var way in Machine.Transitions)
        {
            if (way.Parameter == name) return true;
        }
        return false;
    }

    /// <summary>A track on its object; null while there is no such object.</summary>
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
