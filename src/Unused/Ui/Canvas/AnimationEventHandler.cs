namespace Fernhallow;

/// <summary>An event that animation clips call by its name.</summary>
public sealed record NamedEvent(string eventName, Action? eventCall);

/// <summary>Connects the calls in an object's animation clips to events, so that the object needs no code of its own.</summary>
public sealed class AnimationEventHandler : Component
{
    private Dictionary<string, Action?>? dictionaryEventNames;

    public Action? onStartAnimationEvent { get; set; }
    public Action? onFinishAnimationEvent { get; set; }

    /// <summary>Events for <see cref="OnAnimationEventByName"/>. Each name can be used only once.</summary>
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
