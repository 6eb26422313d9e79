namespace Fernhallow.Engine;

/// <summary>State of an <see cref="AnimationMachine"/>, with the clip that it plays.</summary>
/// <param name="Next">State that follows at the end of the clip. Null if the state doesn't end by itself.</param>
/// <param name="Blend">Seconds in which the previous pose blends into the clip.</param>
/// <param name="Speed">Speed of the clip; 1 is the speed with which it was authored.</param>
public sealed record AnimationState(string Name, Clip Clip, string? Next = null, float Blend = 0, float Speed = 1);

/// <summary>
/// Transition between two states of an <see cref="AnimationMachine"/>. It starts with a trigger, or while a boolean has a value.
/// </summary>
/// <param name="From">State in which the transition can start. Null for any state.</param>
public sealed record AnimationTransition(string? From, string To, string Parameter, bool? Value = null);

/// <summary>States of an animation and the transitions between them. Any number of animators can share one machine.</summary>
public sealed partial class AnimationMachine
{
    private readonly Dictionary<string, AnimationState> _states = new(StringComparer.Ordinal);
    private readonly List<AnimationTransition> _transitions = [];
    private readonly List<Clip> _layers = [];

    /// <summary>State in which an animator starts. By default, this is the first state that was added.</summary>
    public string? Default { get; set; }

    public IReadOnlyCollection<AnimationState> States => _states.Values;

    public IReadOnlyList<AnimationTransition> Transitions => _transitions;

    /// <summary>
    /// Clips that loop in addition to the current state, such as blinking. They should animate only properties that no state animates.
    /// </summary>
    public IReadOnlyList<Clip> Layers => _layers;

    public AnimationState? Find(string name) => _states.GetValueOrDefault(name);

    public AnimationMachine State(string name, Clip clip, string? next = null, float blend = 0, float speed = 1)
    {
        _states[name] = new AnimationState(name, clip, next, blend, speed);
        Default ??= name;
        return this;
    }

    public AnimationMachine Layer(Clip clip)
    {
        _layers.Add(clip);
        return this;
    }

    public AnimationMachine Trigger(string trigger, string to, string? from = null)
    {
        _transitions.Add(new AnimationTransition(from, to, trigger));
        return this;
    }

    /// <summary>Adds a transition that starts while a boolean has this value.</summary>
    public AnimationMachine While(string boolean, bool value, string to, string? from = null)
    {
        _transitions.Add(new AnimationTransition(from, to, boolean, value));
        return this;
    }
}
