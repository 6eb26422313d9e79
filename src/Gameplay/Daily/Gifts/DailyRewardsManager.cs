namespace Fernhallow;

/// <summary>Base class for the management of daily gifts.</summary>
public abstract class DailyRewardsManager : Component
{
    /// <summary>Raised when today's gift can be taken.</summary>
    public event Action? ReadyToClaimTodaysReward;

    public DailyRewardData DailyRewardsData { get; init; } = Resources.Load<DailyRewardData>(DailyRewardData.Path)!;

    public IReadOnlyList<TypeDailyRewardItem> Rewards => DailyRewardsData.DaysRewards;

    public abstract void Initialize();

    /// <param name="spotToSpawnRewards">Id of the place on the screen from which the reward flies.</param>
    public abstract void ClaimDailyReward(string spotToSpawnRewards);

    /// <summary>Gives today's gift twice.</summary>
    /// <param name="spotToSpawnRewards">Id of the place on the screen from which the reward flies.</param>
    public abstract void ClaimDoubleReward(string spotToSpawnRewards);

    public abstract void SetTimerNextDailyReward();

    /// <param name="particleSpotID">Id of the place on the screen from which the reward flies.</param>
    public abstract void GiveCurrencyRewards(TaskRewardType rewardType, int amount, string particleSpotID);

    /// <summary>Called when the player has taken a gift, whether it was doubled or not.</summary>
    public virtual void OnClaimedReward(TypeDailyRewardItem reward) { }

    protected void RaiseReadyToClaim() => ReadyToClaimTodaysReward.Raise();

    protected override void OnStarted() => Initialize();
}
