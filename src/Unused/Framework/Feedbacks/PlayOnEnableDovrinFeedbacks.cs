/*
 * Ties a feedback to the enabled time of the component: enabling plays the state called stateName,
 * disabling stops it, and both log an error instead of throwing if no feedback is assigned.
 */
namespace Fernhallow;

/// <summary>Plays a state of a feedback while this component is enabled.</summary>
public sealed class PlayOnEnableDovrinFeedbacks : Component
{
    public DovrinFeedbacks? dovrinFeedbacks { get; set; }
    public string stateName { get; set; } = "";

    protected override void OnEnabled() => Feedbacks()?.PlayState(stateName);

    protected override void OnDisabled() => Feedbacks()?.StopState();

    private DovrinFeedbacks? Feedbacks()
    {
        if (dovrinFeedbacks == null) Log.Error("PlayOnEnableDovrinFeedbacks: No se ha asignado DovrinFeedbacks.");
        return dovrinFeedbacks;
    }
}
