namespace Fernhallow;

public enum RewardState
{
    /// <summary>Today's gift, which has not been taken yet.</summary>
    Selected,
    Claimed,
    NextDayReward,
}
