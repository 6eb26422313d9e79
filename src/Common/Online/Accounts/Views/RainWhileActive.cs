namespace Fernhallow;

/// <summary>Plays the balloon's clip "Rains" while this object is active.</summary>
internal sealed class RainWhileActive : Component
{
    internal required BalloonPanel Balloon { get; init; }

    protected override void OnEnabled() => Balloon.Play("Rains");

    protected override void OnDisabled() => Balloon.Play("Waits");
}
