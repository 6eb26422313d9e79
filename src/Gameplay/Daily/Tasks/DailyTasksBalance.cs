namespace Fernhallow;

/// <summary>How much a daily task asks for and gives, step by step; later steps repeat the last one.</summary>
public sealed class DailyTasksBalance(
    string id, int[] minRequiredAmount, int[] maxRequiredAmount, int[] minReward, int[] maxReward, string[] rewardType) : DataAsset
{
    public string Id { get; } = id;

    /// <summary>From the table of the tasks, where each amount is exact. A task without readable amounts has no balance.</summary>
    internal static IReadOnlyList<DailyTasksBalance> Read() =>
    [
        .. from row in TableFile.Read("daily-tasks")
           let amounts = row.Ints("amounts")
           let rewards = row.Ints("rewards")
           where amounts.Length > 0 && rewards.Length > 0
           select new DailyTasksBalance(row.Text("id"), amounts, amounts, rewards, rewards, [row.Text("currency")]),
    ];

    public (int Min, int Max) GetRequiredAmountRange(int index) => (At(minRequiredAmount, index), At(maxRequiredAmount, index));

    public (int Min, int Max) GetRewardRange(int index) => (At(minReward, index), At(maxReward, index));

    public string GetRewardType(int index) => At(rewardType, index) ?? "";

    private static T? At<T>(T[] steps, int index)
    {
        if (index >= 0) return steps[Math.Min(index, steps.Length - 1)];
        Log.Error("Index should not be negative");
        return default;
    }
}

/// <summary>The balance of all daily tasks.</summary>
internal sealed class DailyTasksTable : DataAsset
{
    private const string Path = "DailyTasksBalance";

    internal static DailyTasksTable Loaded => Resources.Load<DailyTasksTable>(Path)!;

    internal IReadOnlyList<DailyTasksBalance> All { get; } = DailyTasksBalance.Read();

    internal IReadOnlyDictionary<string, DailyTasksBalance> ById =>
        field ??= All.ToDictionary(static b => b.Id, StringComparer.Ordinal);

    internal static void Register() => Resources.Register(Path, static () => new DailyTasksTable());
}

/// <summary>The daily tasks' part of the tuning numbers.</summary>
public static class DailyTasksBalanceExtensions
{
    extension(BalanceReferencesData _)
    {
        public IReadOnlyList<DailyTasksBalance> DailyTasksBalanceList => DailyTasksTable.Loaded.All;

        public IReadOnlyDictionary<string, DailyTasksBalance> DailyTasksBalanceDict => DailyTasksTable.Loaded.ById;
    }

    extension(BalanceManager manager)
    {
        public DailyTasksBalance? GetDailyTaskBalance(string id) =>
            manager.BalanceReferencesData.DailyTasksBalanceDict.GetValueOrDefault(id);
    }
}
