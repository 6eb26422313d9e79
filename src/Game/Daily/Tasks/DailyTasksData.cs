/*
 * Turns the daily-tasks table into tasks grouped by kind, and holds the settings of a day. Read
 * groups the rows, Make builds a task from each, and EventOf supplies the functions that tie the
 * task to the game event it counts. The kind names join the table, the events and the unlocking,
 * so a new kind in the table needs a constant and a branch in EventOf.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Daily;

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

/// <summary>Tasks that count the same thing.</summary>
public sealed record TypeDailyTasksItem(string type, IReadOnlyList<DailyTaskItemData> DailyTaskItemsData);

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

    /// <summary>
    /// Rows keep their table order within a kind, and that order matters: the first task of a kind
    /// tells whether it is unlocked, and a day takes the first one not yet started.
    /// </summary>
    internal static DailyTasksData Read() => new()
    {
        TypeDailyTasks =
        [
            .. TableFile.Read("daily-tasks").GroupBy(static r => r.Text("kind")).Select(static kind =>
                new TypeDailyTasksItem(kind.Key, [.. kind.Select(Make)])),
        ],
    };

    private static DailyTaskItemData Make(TableRow row)
    {
        var (listen, forget) = EventOf(row.Text("kind"));
        return new DailyTaskItemData(row.Text("id"), row.Text("text"), Pictures.Get(row.Text("icon")), listen, forget);
    }

    /// <summary>
    /// An event can't be handed over as a value, so each kind gives two functions, one adding a
    /// handler and one removing it. Both must name the same event, or a task would go on hearing it
    /// after completion. An unknown kind throws while the table is being read.
    /// </summary>
    private static (Action<Action> Listen, Action<Action> Forget) EventOf(string kind) => kind switch
    {
        SnuvelDailyTaskTypes.DO_WORK =>
            (static a => CharacterRequest.OnRequestStart += a, static a => CharacterRequest.OnRequestStart -= a),
        SnuvelDailyTaskTypes.DO_RESTING =>
            (static a => CharacterRequest.OnRestRequest += a, static a => CharacterRequest.OnRestRequest -= a),
        SnuvelDailyTaskTypes.COLLECT_ACORNS => (static a => BackgroundCropBehavior.OnCropCollected += a,
            static a => BackgroundCropBehavior.OnCropCollected -= a),
        SnuvelDailyTaskTypes.CLAIM_VADO_REWARD =>
            (static a => VadoTreeBuilding.OnVadoClaimed += a, static a => VadoTreeBuilding.OnVadoClaimed -= a),
        SnuvelDailyTaskTypes.CHANGE_CLOTHES => (static a => CharacterClothesController.OnClothesChanged += a,
            static a => CharacterClothesController.OnClothesChanged -= a),
        SnuvelDailyTaskTypes.TAKE_PICTURES =>
            (static a => ScreenshotUI.OnScreenshotTaken += a, static a => ScreenshotUI.OnScreenshotTaken -= a),
        SnuvelDailyTaskTypes.TUTORIAL_TASKS => (static a => SnuvelDailyTaskManager.OnInitialized += a,
            static a => SnuvelDailyTaskManager.OnInitialized -= a),
        _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, null),
    };
}
