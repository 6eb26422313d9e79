namespace Fernhallow;

/// <summary>Turns the events of a building's animation into C# events.</summary>
public sealed class AnimatorEventsWrapper : Component
{
    public event Action? OnClaimReward;
    public event Action? OnFinishedRewardAnimation;

    public void ClaimReward() => OnClaimReward.Raise();

    public void FinishedRewardAnimation() => OnFinishedRewardAnimation.Raise();
}
