namespace Fernhallow;

/// <summary>Lets its object's animator begin with a state of its choice whenever it is seen anew.</summary>
public sealed class PlayClipOnEnable(string state) : Component
{
    protected override void OnEnabled() => Owner.Get<Animator>()!.Play(state);
}
