namespace Fernhallow.Daily;

/// <summary>What any game with a gift a day has in common.</summary>
public abstract class DailyRewardsManager : Component
{
    public DailyRewardData DailyRewardsData { get; init; } = Resources.Load<DailyRewardData>(DailyRewardData.Path)!;

    public IReadOnlyList<TypeDailyRewardItem> Rewards => DailyRewardsData.DaysRewards;

    public abstract void Initialize();

    /// <param name="spotToSpawnRewards">From where it is seen flying.</param>
    public abstract void ClaimDailyReward(string spotToSpawnRewards);

    /// <inheritdoc cref="ClaimDailyReward"/>
    public abstract void ClaimDoubleReward(string spotToSpawnRewards);

    public abstract void SetTimerNextDailyReward();

    protected override void OnStarted() => Initialize();
}
