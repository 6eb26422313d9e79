namespace Fernhallow.Village;

/// <summary>Passes on what a building's animation tells at its moments.</summary>
public sealed class AnimatorEventsWrapper : Component
{
    public event Action? OnClaimReward;
    public event Action? OnFinishedRewardAnimation;

    public void ClaimReward() => OnClaimReward.Raise();

    public void FinishedRewardAnimation() => OnFinishedRewardAnimation.Raise();
}

/// <summary>Plays effects that an animation names.</summary>
public sealed class AnimationToFeedbacks : Component
{
    public IReadOnlyList<FeedbackPlayer> feedbacks { get; init; } = [];

    public void PlayFeedbacks(string feedback)
    {
        foreach (var player in feedbacks)
        {
            if (player.Owner.Name == feedback) player.Play();
        }
    }
}
