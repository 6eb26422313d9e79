namespace Fernhallow.Engine;

/// <summary>Calls anything, for example a sound.</summary>
public sealed class CallStep(Action act) : FeedbackStep
{
    protected override void OnPlay() => act();
}
