namespace Fernhallow.Daily;

public enum TasksStatus
{
    Unavailable,
    NotStarted,
    InProgress,
    ReadyToClaim,
    Completed,
}

/// <summary>The tasks of the day.</summary>
[Seam("the tasks themselves")]
public sealed class SnuvelDailyTaskManager : ManagerBase
{
    private static readonly ResetAtRestart _reset = new(() => _instance = null);

    private static SnuvelDailyTaskManager? _instance;

    public static SnuvelDailyTaskManager Instance
    {
        get
        {
            if (_instance.Alive()) return _instance;
            _instance = Scenes.Find<SnuvelDailyTaskManager>();
            if (_instance == null) Scenes.Add(new SceneObject(nameof(SnuvelDailyTaskManager)) { Components = { (_instance = new SnuvelDailyTaskManager()) } });
            return _instance;
        }
    }

    protected override void OnCreated() => Initialized = FinishedLoading = true;
}
