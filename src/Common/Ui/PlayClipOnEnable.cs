namespace Fernhallow;

/// <summary>Plays a state of the animator on the same object, whenever the object becomes active.</summary>
public sealed class PlayClipOnEnable(string state) : Component
{
    protected override void OnEnabled() => Owner.Get<Animator>()!.Play(state);
}
