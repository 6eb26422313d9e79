namespace Fernhallow;

/// <summary>One gift and between which amounts it is drawn; the larger one is never reached unless both are the same.</summary>
public sealed record DailyReward(TaskRewardType type, int MinAmount, int MaxAmount);

/// <summary>One day of the week.</summary>
public sealed record TypeDailyRewardItem(Sprite? IconTask, DailyReward Reward);

/// <summary>Saved: what one day gives.</summary>
public struct DailyRewardStructSaveManager
{
    public string RewardType;
    public int Amount;

    public readonly TaskRewardType Type => Enum.TryParse<TaskRewardType>(RewardType, out var type) ? type : TaskRewardType.None;
}

/// <summary>The gifts of a week, one after another.</summary>
public sealed class DailyRewardData : DataAsset
{
    public const string Path = "Daily/DailyRewardData";

    public int HourToRefreshRewards { get; init; }
    public IReadOnlyList<TypeDailyRewardItem> DaysRewards { get; init; } = [];

    /// <summary>What an amount of 1 means for coins, by the number of neighbours: about a minute of their work.</summary>
    public IReadOnlyList<int> CoinsByNeighbours { get; init; } = [1];

    /// <summary>The box out of which clothes come.</summary>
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

/// <summary>Saved: which day it is, what the week gives, and when the next gift is due.</summary>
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
