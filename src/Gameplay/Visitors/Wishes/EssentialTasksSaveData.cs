namespace Fernhallow;

/// <summary>Saved progress of the task to build a building that unlocks a feature, such as the clothes store.</summary>
public sealed class EssentialTaskSaveData
{
    [Saved] private string _id = "";
    [Saved] private bool _isTriggered;
    [Saved] private bool _isCompleted;

    public EssentialTaskSaveData() { }

    public EssentialTaskSaveData(string id) => _id = id;

    public string Id => _id;

    /// <summary>Whether a neighbour has asked for the building.</summary>
    public bool IsTriggered { get => _isTriggered; set => _isTriggered = value; }

    /// <summary>Whether the building or its construction site exists.</summary>
    public bool IsCompleted { get => _isCompleted; set => _isCompleted = value; }

    public bool CanBeTriggered() => !_isTriggered && !_isCompleted;
}

/// <summary>
/// Saved progress of all tasks to build a building that unlocks a feature. A task is added when its progress is read for the first time.
/// </summary>
public sealed class EssentialTasksSaveData
{
    public List<EssentialTaskSaveData> SavedEssentialTasks = [];

    private Dictionary<string, EssentialTaskSaveData>? _byId;

    /// <summary>Saved progress of each task, by the id of the building.</summary>
    public IReadOnlyDictionary<string, EssentialTaskSaveData> SavedEssentialTasksDict => _byId ??=
        SavedEssentialTasks.DistinctBy(static t => t.Id).ToDictionary(static t => t.Id, StringComparer.Ordinal);

    public bool ExistTaskSave(string id) => SavedEssentialTasksDict.ContainsKey(id);

    public EssentialTaskSaveData? GetTaskSave(string id) => SavedEssentialTasksDict.GetValueOrDefault(id);

    internal EssentialTaskSaveData Add(string id)
    {
        var made = new EssentialTaskSaveData(id);
        SavedEssentialTasks.Add(made);
        _byId = null;
        return made;
    }
}
