namespace Fernhallow;

/// <summary>The kinds of tasks by name.</summary>
public static class SnuvelDailyTaskTypes
{
    public const string DO_RESTING = "Resting";
    public const string DO_WORK = "Work";
    public const string COLLECT_ACORNS = "CollectAcorns";
    public const string CLAIM_VADO_REWARD = "ClaimVadoReward";
    public const string CHANGE_CLOTHES = "ChangeClothes";
    public const string TAKE_PICTURES = "TakePictures";
    public const string TUTORIAL_TASKS = "Tutorials";
}

/// <summary>Tasks that count the same thing, with the picture that all of them show.</summary>
public sealed record TypeDailyTasksItem(string type, Sprite? IconTask, IReadOnlyList<DailyTaskItemData> DailyTaskItemsData);

/// <summary>All tasks, and what the last one of a day brings.</summary>
public sealed class DailyTasksData : DataAsset
{
    public const string Path = "Daily/DailyTasksData";

    public int HourToRefreshTasks { get; init; } = 6;
    public int MaxDailyTasks { get; init; } = 3;
    public required IReadOnlyList<TypeDailyTasksItem> TypeDailyTasks { get; init; }
    public IReadOnlyList<TaskReward> PossibleRewards { get; init; } =
        [new(TaskRewardType.Gems, 4), new(TaskRewardType.Gems, 6), new(TaskRewardType.Item, 1)];

    /// <summary>The box out of which clothes come.</summary>
    public string ClothesPool { get; init; } = "GiftBox";

    /// <summary>The first day has all tasks of its kind.</summary>
    internal int MostTasks => Math.Max(MaxDailyTasks, TypeDailyTasks
        .Where(static k => k.type == SnuvelDailyTaskTypes.TUTORIAL_TASKS).Sum(static k => k.DailyTaskItemsData.Count));

    internal static DailyTasksData Read() => new()
    {
        TypeDailyTasks =
        [
            .. from kind in TableFile.Read("daily-tasks").GroupBy(static r => r.Text("kind"))
               let tasks = kind.Select(Make).OfType<DailyTaskItemData>().ToArray()
               where tasks.Length > 0
               select new TypeDailyTasksItem(kind.Key, tasks[0].IconTask, tasks),
        ],
    };

    /// <summary>Null, and an error in the log, for one of a kind that there is not.</summary>
    private static DailyTaskItemData? Make(TableRow row)
    {
        // The notes of the first day count what others count, too.
        DailyTaskItemData? task = (row.Text("like") is { Length: > 0 } other ? other : row.Text("kind")) switch
        {
            SnuvelDailyTaskTypes.DO_WORK => Read<DoWorkDailyTask>(row),
            SnuvelDailyTaskTypes.DO_RESTING => Read<DoRestDailyTask>(row),
            SnuvelDailyTaskTypes.COLLECT_ACORNS => Read<TakeGroundAcornsDailyTask>(row),
            SnuvelDailyTaskTypes.CLAIM_VADO_REWARD => Read<ClaimVadoDailyTask>(row),
            SnuvelDailyTaskTypes.CHANGE_CLOTHES => Read<ChangeClothesDailyTask>(row),
            SnuvelDailyTaskTypes.TAKE_PICTURES => Read<TakePhotosDailyTask>(row),
            SnuvelDailyTaskTypes.TUTORIAL_TASKS => Read<PlaceBuildingTask>(row),
            _ => null,
        };
        if (task == null) Log.Error($"{row.SourceLocation}: there are no daily tasks of the kind \"{row.Text("kind")}\".");
        task?.SetIconTask(Sprites.Get(row.Text("icon")));
        return task;
    }

    private static T Read<T>(TableRow row) where T : DailyTaskItemData, new() =>
        new() { ID = row.Text("id"), LocalizationKey = row.Text("text"), Description = row.Text("counts") };
}
