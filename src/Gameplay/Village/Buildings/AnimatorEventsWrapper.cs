namespace Fernhallow;

/// <summary>Passes on what a building's animation tells at its moments.</summary>
public sealed class AnimatorEventsWrapper : Component
{
    public event Action? OnClaimReward;
    public event Action? OnFinishedRewardAnimation;

    public void ClaimReward() => OnClaimReward.Raise();

    public void FinishedRewardAnimation() => OnFinishedRewardAnimation.Raise();
}
