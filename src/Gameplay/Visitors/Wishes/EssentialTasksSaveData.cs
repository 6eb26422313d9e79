namespace Fernhallow;

/// <summary>Saved: how far one feature building is.</summary>
public sealed class EssentialTaskSaveData
{
    [Saved] private string _id = "";
    [Saved] private bool _isTriggered;
    [Saved] private bool _isCompleted;

    public EssentialTaskSaveData() { }

    public EssentialTaskSaveData(string id) => _id = id;

    public string Id => _id;

    /// <summary>Somebody has asked for it.</summary>
    public bool IsTriggered { get => _isTriggered; set => _isTriggered = value; }

    /// <summary>It is being built, or stands.</summary>
    public bool IsCompleted { get => _isCompleted; set => _isCompleted = value; }

    public bool CanBeTriggered() => !_isTriggered && !_isCompleted;
}

/// <summary>Saved: the feature buildings that anybody has looked at.</summary>
public sealed class EssentialTasksSaveData
{
    public List<EssentialTaskSaveData> SavedEssentialTasks = [];

    private Dictionary<string, EssentialTaskSaveData>? _byId;

    /// <summary>By their ids.</summary>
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
