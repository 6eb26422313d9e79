namespace Fernhallow;

/// <summary>What any game with a gift a day has in common.</summary>
public abstract class DailyRewardsManager : Component
{
    /// <summary>Today's gift is there to be taken.</summary>
    public event Action? ReadyToClaimTodaysReward;

    public DailyRewardData DailyRewardsData { get; init; } = Resources.Load<DailyRewardData>(DailyRewardData.Path)!;

    public IReadOnlyList<TypeDailyRewardItem> Rewards => DailyRewardsData.DaysRewards;

    public abstract void Initialize();

    /// <param name="spotToSpawnRewards">From where it is seen flying.</param>
    public abstract void ClaimDailyReward(string spotToSpawnRewards);

    /// <inheritdoc cref="ClaimDailyReward"/>
    public abstract void ClaimDoubleReward(string spotToSpawnRewards);

    public abstract void SetTimerNextDailyReward();

    /// <param name="particleSpotID">From where it is seen flying.</param>
    public abstract void GiveCurrencyRewards(TaskRewardType rewardType, int amount, string particleSpotID);

    /// <summary>A gift was taken, once or twofold.</summary>
    public virtual void OnClaimedReward(TypeDailyRewardItem reward) { }

    protected void RaiseReadyToClaim() => ReadyToClaimTodaysReward.Raise();

    protected override void OnStarted() => Initialize();
}
