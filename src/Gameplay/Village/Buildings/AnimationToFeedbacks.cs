namespace Fernhallow;

/// <summary>Plays effects that an animation requests by name.</summary>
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
