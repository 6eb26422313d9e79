using System.Globalization;

namespace Fernhallow;

/// <summary>Hands out the small wishes: a picture, a stroke. One neighbour has each at a time, and then there is a pause.</summary>
public sealed class ExtraTasksController : Component
{
    private readonly SavedRecord<ExtraTaskSaveData> _saved = new("e3220002-ea4d-454a-aa80-4d8f000bfe2d", static () => DefaultSavedData);

    public static ExtraTasksController? Instance => Scenes.The<ExtraTasksController>();

    public ExtraTasksData _ExtraTasksData { get; init; } = Resources.Load<ExtraTasksData>(ExtraTasksData.Path)!;

    public string coldownTimeSaveKey { get; init; } = "Requests:ExtraTasksColdown";

    public DateTime ColdownTime
    {
        get => SaveManager.GetPersistentVariable(coldownTimeSaveKey, DateTime.MinValue);
        set => SaveManager.SetPersistentVariable(coldownTimeSaveKey, value);
    }

    /// <summary>Had a wish last, and leaves the next one to somebody else.</summary>
    internal string? LastWisher { get; set; }

    /// <summary>No wishes yet.</summary>
    public static ExtraTaskSaveData DefaultSavedData => new();

    public ExtraTaskSaveData extraTasksSaveData { get => _saved.Value; set => _saved.Value = value; }

    public void LoadData() => _saved.Load();

    public void SaveData() => _saved.Save();

    /// <summary>Wishes that the save doesn't know yet.</summary>
    public void CheckForNewExtraTasks()
    {
        var known = extraTasksSaveData.SavedExtraTasks;
        var before = known.Count;
        foreach (var id in _ExtraTasksData.ExtraTasks.Select(static t => t.Type.ToString()))
        {
            if (!known.Exists(t => t.ID == id)) known.Add(new ExtraTaskData(id));
        }
        if (known.Count > before) SaveData();
    }

    public bool IsExtraTaskAvailable()
    {
        if (MainSceneController.Instance is not { } town || town.PlacedBuildings.Count < _ExtraTasksData.MinBuildingsForExtraRequest)
            return false;
        // One that began while the clock was ahead must not last for days.
        var latest = NTimeManager.CurrentTime.AddSeconds(_ExtraTasksData.GeneralCooldownInSeconds + 1);
        if (ColdownTime > latest) ColdownTime = latest;
        return TimeUtils.TimeHasPassed(ColdownTime) && extraTasksSaveData.SavedExtraTasks.Exists(static t => !t.IsTaken);
    }

    /// <summary>Ask only while <see cref="IsExtraTaskAvailable"/> says so.</summary>
    public ExtraTaskType GiveExtraTask()
    {
        var given = Dice.Pick(extraTasksSaveData.SavedExtraTasks.FindAll(static t => !t.IsTaken));
        given.IsTaken = true;
        SaveData();
        ColdownTime = NTimeManager.CurrentTime.AddSeconds(_ExtraTasksData.GeneralCooldownInSeconds);
        return Enum.Parse<ExtraTaskType>(given.ID);
    }

    /// <summary>The wish was fulfilled; from now on its pause runs.</summary>
    public void StartExtraTask(ExtraTaskType type)
    {
        if (Find(type) is not { } task) return;
        var end = NTimeManager.CurrentTime.AddSeconds(_ExtraTasksData.GetExtraTaskCooldownByType(type));
        task.FinishTaskDate = NumberText.Of(end);
        SaveData();
        _ = new ExtraTaskTimer(end, type, OnExtraTaskTimerFinish);
    }

    public void OnExtraTaskTimerFinish(ExtraTaskTimer timer) => Free(Find(timer.TaskType));

    /// <summary>After a start: pauses go on, and wishes that nobody has any more are free.</summary>
    public void StartPendingExtraTasksTimers()
    {
        foreach (var task in extraTasksSaveData.SavedExtraTasks.ToArray())
        {
            if (!task.IsTaken || !Enum.TryParse<ExtraTaskType>(task.ID, out var type)) continue;
            if (CharactersManager.Instance?.IsCharacterAskingRequest(Enum.Parse<CharacterState>(task.ID)) == true) continue;
            if (!DateTime.TryParse(task.FinishTaskDate, CultureInfo.InvariantCulture, out var end)) end = DateTime.MinValue;
            _ = new ExtraTaskTimer(TimeUtils.Within(end, _ExtraTasksData.GetExtraTaskCooldownByType(type)), type, OnExtraTaskTimerFinish);
        }
    }

    public int GetNeededPetTimes() => _ExtraTasksData.NeededTimesToPet;

    public int GetCoinsForExtraTask() => _ExtraTasksData.CoinsToGive;

    public float GetProbabilityForExtraRequest() => _ExtraTasksData.ProbabilityToForExtraRequest;

    protected override void OnStarted()
    {
        LoadData();
        CheckForNewExtraTasks();
        Run(Resume());
    }

    private ExtraTaskData? Find(ExtraTaskType type) => extraTasksSaveData.SavedExtraTasks.Find(t => t.ID == type.ToString());

    private IEnumerator<Wait> Resume()
    {
        yield return Wait.Seconds(0.1f);
        StartPendingExtraTasksTimers();
    }

    private void Free(ExtraTaskData? task)
    {
        if (task == null) return;
        task.IsTaken = false;
        SaveData();
    }
}
