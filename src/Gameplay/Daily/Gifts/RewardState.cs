namespace Fernhallow;

public enum RewardState
{
    /// <summary>Today's, not taken yet.</summary>
    Selected,
    Claimed,
    NextDayReward,
}
