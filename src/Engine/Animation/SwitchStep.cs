/*
 * Sets the target's active state at once when played, and to the opposite of On when reset.
 */
namespace Fernhallow.Engine;

/// <summary>Switches an object on or off.</summary>
public sealed class SwitchStep : FeedbackStep
{
    public required SceneObject Target { get; set; }

    public bool On { get; set; } = true;

    protected override void OnPlay() => Target.Active = On;

    protected override void OnReset() => Target.Active = !On;
}
