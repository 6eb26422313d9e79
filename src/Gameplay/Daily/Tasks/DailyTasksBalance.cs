namespace Fernhallow;

/// <summary>
/// Required amounts and rewards of a daily task, by the number of neighbours. The last value also applies to all larger villages.
/// </summary>
public sealed class DailyTasksBalance(
    string id, int[] minRequiredAmount, int[] maxRequiredAmount, int[] minReward, int[] maxReward, string[] rewardType) : DataAsset
{
    public string Id { get; } = id;

    /// <summary>
    /// Reads the table of daily tasks. The table has exact amounts, so minimum and maximum are equal. Tasks without amounts are left out.
    /// </summary>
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

/// <summary>Required amounts and rewards of all daily tasks.</summary>
internal sealed class DailyTasksTable : DataAsset
{
    private const string Path = "DailyTasksBalance";

    internal static DailyTasksTable Loaded => Resources.Load<DailyTasksTable>(Path)!;

    internal IReadOnlyList<DailyTasksBalance> All { get; } = DailyTasksBalance.Read();

    internal IReadOnlyDictionary<string, DailyTasksBalance> ById =>
        field ??= All.ToDictionary(static b => b.Id, StringComparer.Ordinal);

    internal static void Register() => Resources.Register(Path, static () => new DailyTasksTable());
}

/// <summary>Adds the amounts and rewards of daily tasks to <see cref="BalanceReferencesData"/>.</summary>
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
