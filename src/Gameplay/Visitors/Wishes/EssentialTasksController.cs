namespace Fernhallow;

/// <summary>Decides which feature building is asked for next, one after another, and remembers who has got that far.</summary>
public sealed class EssentialTasksController : ManagerBase
{
    private readonly SavedRecord<EssentialTasksSaveData> _saved =
        new("2de3e545-ad1e-481d-89b2-ce0f758d2ed7", static () => DefaultEssentialTasksSave);

    public static EssentialTasksController Instance => Scenes.TheOrNew<EssentialTasksController>();

    /// <summary>Nobody has looked at any of them.</summary>
    public static EssentialTasksSaveData DefaultEssentialTasksSave => new();

    public EssentialTasksData EssentialTasksData { get; set; } = Resources.Load<EssentialTasksData>(EssentialTasksData.Path)!;

    public string coldownTimeSaveKey { get; init; } = "Requests:EssentialTasksColdown";

    /// <summary>Until then nobody asks.</summary>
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

    public void LoadData() => _saved.Load();

    public void SaveEssentialTasksData() => _saved.Save();

    /// <summary>The first that is not built. While it has to wait, those behind it wait, too.</summary>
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

    /// <summary>A building that stands already, however it came, needs nobody to ask for it.</summary>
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

    /// <param name="site">Where it is being built: that is seen above the words.</param>
    public void CompleteEssentialTask(EssentialTaskData task, Vector2? site = null)
    {
        GetEssentialTaskSaveData(task).IsCompleted = true;
        if (task.endFlowchartPrefab.HasKey) ExecuteFinalFlowchart(task.endFlowchartPrefab, site);
        SaveEssentialTasksData();
        ColdownTime = VedadoTime.Now.AddSeconds(task.coldownSeconds);
    }

    public void ExecuteFinalFlowchart(TemplateReference flowchart, Vector2? site = null) => StoryMode.Enqueue(flowchart, site);

    /// <summary>Nobody tells that something is being built when it is finished already.</summary>
    internal void ForgetBeginning(ConstructionBuildingData site)
    {
        foreach (var task in EssentialTasksData.EssentialTasks.Where(t => t.constructionBuilding?.ID == site.ID))
            StoryMode.RemoveFromQueue(task.endFlowchartPrefab);
    }

    internal EssentialTaskData? FindTask(EssentialTaskType type) => Array.Find(EssentialTasksData.EssentialTasks, t => t.Type == type);

    /// <summary>After a start a wish is taken exactly when somebody has it, and fulfilled when its building stands.</summary>
    internal void RepairTasks(IReadOnlyList<ForestCharacter> neighbours)
    {
        foreach (var task in EssentialTasksData.EssentialTasks)
        {
            var record = GetEssentialTaskSaveData(task);
            var isHeld = neighbours.Any(c => c.CurrentCharacterState == (int)task.Type);
            if (IsBuilt(task) || (!record.IsCompleted && record.IsTriggered == isHeld)) continue;
            Log.Info($"{task.Id} {(isHeld ? "is asked for" : "can be asked for again")}.");
            (record.IsTriggered, record.IsCompleted) = (isHeld, false);
            SaveEssentialTasksData();
        }
    }

    protected override void OnStarted() => Initialize();

    /// <summary>The building, or its site.</summary>
    private static bool IsBuilt(EssentialTaskData task)
    {
        return task.constructionBuilding is { } site && (Is(site.ID) || Is(site.BuildingToConstruct?.ID ?? ""));

        static bool Is(string id) => MainSceneController.Instance is { } town && town.GetPlacedBuildingsCountById(id) > 0;
    }

    // A pause that began while the clock was ahead.
    private void LimitToLength()
    {
        var latest = NTimeManager.CurrentTime.AddSeconds(EssentialTasksData.EssentialTasks.Max(static t => t.coldownSeconds) + 1);
        if (ColdownTime > latest) ColdownTime = latest;
    }
}
