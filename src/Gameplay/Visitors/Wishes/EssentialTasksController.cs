namespace Fernhallow;

/// <summary>
/// Decides for which building the neighbours ask next, and saves the progress. Each of these buildings unlocks a feature, such as the
/// clothes store.
/// </summary>
public sealed class EssentialTasksController : ManagerBase
{
    private readonly SavedRecord<EssentialTasksSaveData> _saved =
        new("2de3e545-ad1e-481d-89b2-ce0f758d2ed7", static () => DefaultEssentialTasksSave);

    public static EssentialTasksController Instance => Scenes.TheOrNew<EssentialTasksController>();

    /// <summary>New save data, without any progress.</summary>
    public static EssentialTasksSaveData DefaultEssentialTasksSave => new();

    public EssentialTasksData EssentialTasksData { get; set; } = Resources.Load<EssentialTasksData>(EssentialTasksData.Path)!;

    public string coldownTimeSaveKey { get; init; } = "Requests:EssentialTasksColdown";

    /// <summary>End of the cooldown. Before this date no neighbour asks for a building.</summary>
    public DateTime ColdownTime
    {
        get => SaveManager.GetPersistentVariable(coldownTimeSaveKey, DateTime.MinValue);
        set => SaveManager.SetPersistentVariable(coldownTimeSaveKey, value);
    }

    public EssentialTasksSaveData TempEssentialTasksSaveData { get => _saved.Value; set => _saved.Value = value; }

    public override void Initialize()
    {
        base.Initialize();
        LoadData();
        RaiseFinishLoading();
    }

    /// <summary>Whether the player has ever fulfilled a wish for a feature building.</summary>
    internal bool HasBuiltAny => Array.Exists(EssentialTasksData.EssentialTasks, t => GetEssentialTaskSaveData(t).IsCompleted);

    public void LoadData() => _saved.Load();

    public void SaveEssentialTasksData() => _saved.Save();

    /// <summary>
    /// Returns the first building of the list that has not been built. Null if the conditions for it aren't met yet; all later buildings
    /// have to wait, too.
    /// </summary>
    public EssentialTaskData? GetNextEssentialTask()
    {
        foreach (var task in EssentialTasksData.EssentialTasks)
        {
            if (!IsAvailableEssentialTask(task)) return null;
            if (!GetEssentialTaskSaveData(task).IsCompleted) return task;
        }
        return null;
    }

    public bool IsAvailableEssentialTask(EssentialTaskData task)
    {
        if (GameStates.Is(GameState.MainTutorial))
            return Refuse("Main tutorial has not finished.");
        if (MainSceneController.Instance.GetPlacedBuildingsCount() < task.minBuildings)
            return Refuse($"Not enough buildings placed. Required: {task.minBuildings}");
        if (GridAreas_StateController.Instance.UnlockedAreasCount < task.minUnlockedAreas)
            return Refuse($"Not enough unlocked areas. Required: {task.minUnlockedAreas}");
        LimitToLength();
        if (!TimeUtils.TimeHasPassed(ColdownTime)) return Refuse("Essential Task is on coldown.");
        if (task.constructionBuilding != null && ConstructionBuildingImplementation.IsConstructionBuildingActive) return false;
        if (task.Type >= EssentialTaskType.BuildClotheStore) return true;
        Log.Error("Essential Task Type not found: " + task.Type);
        return false;

        static bool Refuse(string reason)
        {
            Log.Warning(reason);
            return false;
        }
    }

    /// <summary>
    /// Returns the saved progress of the task to build a certain building. If the building exists, the task counts as completed, even if no
    /// neighbour has asked for it.
    /// </summary>
    public EssentialTaskSaveData GetEssentialTaskSaveData(EssentialTaskData task)
    {
        var record = TempEssentialTasksSaveData.GetTaskSave(task.Id) ?? TempEssentialTasksSaveData.Add(task.Id);
        if (IsBuilt(task)) record.IsTriggered = record.IsCompleted = true;
        return record;
    }

    public bool CanTriggerEssentialTask(EssentialTaskData? task) => task != null && GetEssentialTaskSaveData(task).CanBeTriggered();

    public void TriggerEssentialTask(EssentialTaskData task)
    {
        var record = GetEssentialTaskSaveData(task);
        if (record.IsTriggered) return;
        record.IsTriggered = true;
        SaveEssentialTasksData();
    }

    /// <param name="site">Position of the construction site, which the camera shows during the final dialogue.</param>
    public void CompleteEssentialTask(EssentialTaskData task, Vector2? site = null)
    {
        GetEssentialTaskSaveData(task).IsCompleted = true;
        if (task.endFlowchartPrefab.HasKey) ExecuteFinalFlowchart(task.endFlowchartPrefab, site);
        SaveEssentialTasksData();
        ColdownTime = VedadoTime.Now.AddSeconds(task.coldownSeconds);
    }

    public void ExecuteFinalFlowchart(TemplateReference flowchart, Vector2? site = null) => StoryMode.Enqueue(flowchart, site);

    /// <summary>
    /// Removes the dialogue about the beginning of the construction from the queue. Used when the building is already finished.
    /// </summary>
    internal void ForgetBeginning(ConstructionBuildingData site)
    {
        foreach (var task in EssentialTasksData.EssentialTasks.Where(t => t.constructionBuilding?.ID == site.ID))
            StoryMode.RemoveFromQueue(task.endFlowchartPrefab);
    }

    internal EssentialTaskData? FindTask(EssentialTaskType type) => Array.Find(EssentialTasksData.EssentialTasks, t => t.Type == type);

    /// <summary>
    /// Makes the saved progress match the village after the game has started. A task counts as triggered if a neighbour has this wish, and
    /// as completed if the building exists.
    /// </summary>
    internal void RepairTasks(IReadOnlyList<ForestCharacter> neighbours)
    {
        foreach (var task in EssentialTasksData.EssentialTasks)
        {
            var record = GetEssentialTaskSaveData(task);
            var isHeld = neighbours.Any(c => c.CurrentCharacterState == (int)task.Type);
            if (IsBuilt(task) || (!record.IsCompleted && record.IsTriggered == isHeld)) continue;
            Log.Info($"The wish {task.Id} {(isHeld ? "is marked as active" : "can appear again")}.");
            (record.IsTriggered, record.IsCompleted) = (isHeld, false);
            SaveEssentialTasksData();
        }
    }

    protected override void OnStarted() => Initialize();

    /// <summary>Whether the building or its construction site exists.</summary>
    private static bool IsBuilt(EssentialTaskData task)
    {
        return task.constructionBuilding is { } site && (Is(site.ID) || Is(site.BuildingToConstruct?.ID ?? ""));

        static bool Is(string id) => MainSceneController.Instance is { } town && town.GetPlacedBuildingsCountById(id) > 0;
    }

    // Corrects a cooldown that began while the system clock was ahead.
    private void LimitToLength()
    {
        var latest = NTimeManager.CurrentTime.AddSeconds(EssentialTasksData.EssentialTasks.Max(static t => t.coldownSeconds) + 1);
        if (ColdownTime > latest) ColdownTime = latest;
    }
}
