namespace Fernhallow;

/// <summary>Names of the types of daily tasks.</summary>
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

/// <summary>All daily tasks of one type. They count the same event and share an icon.</summary>
public sealed record TypeDailyTasksItem(string type, Sprite? IconTask, IReadOnlyList<DailyTaskItemData> DailyTaskItemsData);

/// <summary>All daily tasks, and the possible rewards for completing all tasks of a day.</summary>
public sealed class DailyTasksData : DataAsset
{
    public const string Path = "Daily/DailyTasksData";

    public int HourToRefreshTasks { get; init; } = 6;
    public int MaxDailyTasks { get; init; } = 3;
    public required IReadOnlyList<TypeDailyTasksItem> TypeDailyTasks { get; init; }
    public IReadOnlyList<TaskReward> PossibleRewards { get; init; } =
        [new(TaskRewardType.Gems, 4), new(TaskRewardType.Gems, 6), new(TaskRewardType.Item, 1)];

    /// <summary>Id of the box that gives clothes.</summary>
    public string ClothesPool { get; init; } = "GiftBox";

    /// <summary>Largest number of tasks on one day. On the first day the notice board has all tasks of the type "Tutorials".</summary>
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

    /// <summary>Creates a task from a row of the table. If its type is unknown, an error is logged and null is returned.</summary>
    private static DailyTaskItemData? Make(TableRow row)
    {
        // Tasks of the first day have a type of their own, but count the same events as ordinary tasks. The column "like" names the
        // ordinary type.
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
