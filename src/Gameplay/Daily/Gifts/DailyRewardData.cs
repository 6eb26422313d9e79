namespace Fernhallow;

/// <summary>Type of a gift, and the range of its random amount. The maximum itself is excluded, unless both values are equal.</summary>
public sealed record DailyReward(TaskRewardType type, int MinAmount, int MaxAmount);

/// <summary>Gift of one day, with its icon.</summary>
public sealed record TypeDailyRewardItem(Sprite? IconTask, DailyReward Reward);

/// <summary>Saved gift of one day.</summary>
public struct DailyRewardStructSaveManager
{
    public string RewardType;
    public int Amount;

    public readonly TaskRewardType Type => Enum.TryParse<TaskRewardType>(RewardType, out var type) ? type : TaskRewardType.None;
}

/// <summary>Settings of the daily gifts for a whole week.</summary>
public sealed class DailyRewardData : DataAsset
{
    public const string Path = "Daily/DailyRewardData";

    public int HourToRefreshRewards { get; init; }
    public IReadOnlyList<TypeDailyRewardItem> DaysRewards { get; init; } = [];

    /// <summary>
    /// Number of coins in one unit of a gift. The index is the number of neighbours. One unit is about as much as the neighbours earn in a
    /// minute.
    /// </summary>
    public IReadOnlyList<int> CoinsByNeighbours { get; init; } = [1];

    /// <summary>Id of the box that gives clothes.</summary>
    [Holds("wardrobe-boxes")]
    public string ClotheBox { get; init; } = "";

    public DailyRewardStructSaveManager CreateRewardStruct(int dayIndex)
    {
        var (type, min, max) = DaysRewards[dayIndex].Reward;
        var unit = type != TaskRewardType.Coins ? 1
            : CoinsByNeighbours[Math.Min(CharactersManager.Instance?.CurrentCharactersNumber() ?? 0, CoinsByNeighbours.Count - 1)];
        return new DailyRewardStructSaveManager { RewardType = type.ToString(), Amount = Dice.Int(min, max) * unit };
    }
}

/// <summary>Saved state of the daily gifts: the current day, the gifts of the week, and the date of the next gift.</summary>
public sealed class DailyRewardSaveData
{
    public string KEY = "";
    public int CurrentDay;
    public bool HasClaimedToday;
    public List<DailyRewardStructSaveManager> RewardsForTheWeek = [];
    public string NextDailyRewardRefreshDate = "";

    public DateTime NextDailyRewardRefreshTime =>
        NumberText.TryReadDate(NextDailyRewardRefreshDate, out var date) ? date : Time.Device.GetLocalNow().DateTime;
}
