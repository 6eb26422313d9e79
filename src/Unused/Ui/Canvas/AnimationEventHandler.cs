namespace Fernhallow;

/// <summary>An event that clips call by its name.</summary>
public sealed record NamedEvent(string eventName, Action? eventCall);

/// <summary>Binds what the clips of its object call to events, so that one object can be set up without code of its own.</summary>
public sealed class AnimationEventHandler : Component
{
    private Dictionary<string, Action?>? dictionaryEventNames;

    public Action? onStartAnimationEvent { get; set; }
    public Action? onFinishAnimationEvent { get; set; }

    /// <summary>Each name once.</summary>
    public NamedEvent[] eventNames { get; init; } = [];

    public void OnStartAnimation() => onStartAnimationEvent.Raise();

    public void OnFinishAnimation() => onFinishAnimationEvent.Raise();

    /// <exception cref="KeyNotFoundException">There is no such event.</exception>
    public void OnAnimationEventByName(string eventName)
    {
        dictionaryEventNames ??= eventNames.ToDictionary(static e => e.eventName, static e => e.eventCall);
        dictionaryEventNames[eventName].Raise();
    }

    protected override void OnCreated() => Owner.Get<Animator>()?.On(nameof(OnStartAnimation), OnStartAnimation)
        .On(nameof(OnFinishAnimation), OnFinishAnimation).On(nameof(OnAnimationEventByName), OnAnimationEventByName);
}
