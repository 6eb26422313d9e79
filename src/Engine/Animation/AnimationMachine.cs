namespace Fernhallow.Engine;

/// <summary>A named state with its clip.</summary>
/// <param name="Next">The state that follows at the clip's end; null stays.</param>
/// <param name="Blend">Seconds in which the pose before it melts into the clip.</param>
/// <param name="Speed">1 plays the clip as it was authored.</param>
public sealed record AnimationState(string Name, Clip Clip, string? Next = null, float Blend = 0, float Speed = 1);

/// <summary>A way between two states, opened by a trigger, or by a boolean with a value.</summary>
/// <param name="From">Null: from any state.</param>
public sealed record AnimationTransition(string? From, string To, string Parameter, bool? Value = null);

/// <summary>States and the ways between them. One machine serves any number of animators.</summary>
public sealed partial class AnimationMachine
{
    private readonly Dictionary<string, AnimationState> _states = new(StringComparer.Ordinal);
    private readonly List<AnimationTransition> _transitions = [];
    private readonly List<Clip> _layers = [];

    /// <summary>The state it begins with: the first one unless told otherwise.</summary>
    public string? Default { get; set; }

    public IReadOnlyCollection<AnimationState> States => _states.Values;

    public IReadOnlyList<AnimationTransition> Transitions => _transitions;

    /// <summary>Clips that loop beside every state, such as blinking. They should move what no state moves.</summary>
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

    /// <summary>Goes to a state while a boolean has a value.</summary>
    public AnimationMachine While(string boolean, bool value, string to, string? from = null)
    {
        _transitions.Add(new AnimationTransition(from, to, boolean, value));
        return this;
    }
}
