namespace Fernhallow;

/// <summary>Lets it rain on the balloon while its object is active.</summary>
internal sealed class RainWhileActive : Component
{
    internal required BalloonPanel Balloon { get; init; }

    protected override void OnEnabled() => Balloon.Play("Rains");

    protected override void OnDisabled() => Balloon.Play("Waits");
}
