using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Gives small wishes to neighbours: a photo, or to be petted. Each wish belongs to one neighbour at a time. After a cooldown it can be
/// given again.
/// </summary>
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

    /// <summary>Id of the neighbour that had the last small wish. The next one goes to another neighbour.</summary>
    internal string? LastWisher { get; set; }

    /// <summary>New save data, without any wishes.</summary>
    public static ExtraTaskSaveData DefaultSavedData => new();

    public ExtraTaskSaveData extraTasksSaveData { get => _saved.Value; set => _saved.Value = value; }

    public void LoadData() => _saved.Load();

    public void SaveData() => _saved.Save();

    /// <summary>Adds wishes that are missing in the save.</summary>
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
        // Corrects a cooldown that began while the system clock was ahead.
        var latest = NTimeManager.CurrentTime.AddSeconds(_ExtraTasksData.GeneralCooldownInSeconds + 1);
        if (ColdownTime > latest) ColdownTime = latest;
        return TimeUtils.TimeHasPassed(ColdownTime) && extraTasksSaveData.SavedExtraTasks.Exists(static t => !t.IsTaken);
    }

    /// <summary>
    /// Selects a random small wish that no neighbour has. Call this method only if <see cref="IsExtraTaskAvailable"/> returns true.
    /// </summary>
    public ExtraTaskType GiveExtraTask()
    {
        var given = Dice.Pick(extraTasksSaveData.SavedExtraTasks.FindAll(static t => !t.IsTaken));
        given.IsTaken = true;
        SaveData();
        ColdownTime = NTimeManager.CurrentTime.AddSeconds(_ExtraTasksData.GeneralCooldownInSeconds);
        return Enum.Parse<ExtraTaskType>(given.ID);
    }

    /// <summary>Starts the cooldown of a small wish that was fulfilled or given up.</summary>
    public void StartExtraTask(ExtraTaskType type)
    {
        if (Find(type) is not { } task) return;
        var end = NTimeManager.CurrentTime.AddSeconds(_ExtraTasksData.GetExtraTaskCooldownByType(type));
        task.FinishTaskDate = NumberText.Of(end);
        SaveData();
        _ = new ExtraTaskTimer(end, type, OnExtraTaskTimerFinish);
    }

    public void OnExtraTaskTimerFinish(ExtraTaskTimer timer) => Free(Find(timer.TaskType));

    /// <summary>Continues the cooldowns after the game has started. They also run for wishes that no neighbour has any more.</summary>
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
