namespace Fernhallow;

/// <summary>
/// Saved data of a scene that is valid until the next hour: the activities that dialogues have added, and the items that were used up.
/// </summary>
public sealed class NSceneRuntimeData
{
    /// <summary>Id of the saved variable. If it is empty, nothing is saved.</summary>
    public string guid { get; init; } = "";

    public Guid Guid => guid.Length == 0 ? Guid.Empty : Guid.Parse(guid);

    /// <summary>
    /// Activities that dialogues have added to the scene. They are shown whenever the scene is loaded, until the next hour begins.
    /// </summary>
    public IReadOnlyList<int> OverwrittenActivities
    {
        get => Data.overwrittenActivities;
        set => Change(d => d.overwrittenActivities = [.. value]);
    }

    /// <summary>
    /// Activities that dialogues have added while the scene was running. When the player enters the scene again, other activities make room
    /// for them.
    /// </summary>
    public IReadOnlyList<int> OverwrittenActivitiesWithoutRandom
    {
        get => Data.overwrittenActivitiesWithoutRandom;
        set => Change(d => d.overwrittenActivitiesWithoutRandom = [.. value]);
    }

    /// <summary>Activities that have priority because their appear dates have changed.</summary>
    public IReadOnlyList<int> PriorityActivities { get => Data.priorityActivities; set => Change(d => d.priorityActivities = [.. value]); }

    /// <summary>Position of the random number generator when the activities were selected.</summary>
    public int SeedStepSinceLastLoad { get => Data.seedStepSinceLastLoad; set => Change(d => d.seedStepSinceLastLoad = value); }

    public IReadOnlyList<int> UsedItems { get => Data.usedItems; set => Change(d => d.usedItems = [.. value]); }

    public bool HasOverwrittenActivities => OverwrittenActivities.Count > 0;
    public bool HasOverwrittenActivitiesWithoutRandom => OverwrittenActivitiesWithoutRandom.Count > 0;
    public bool HasPriorityActivities => PriorityActivities.Count > 0;
    public bool HasUsedItems => UsedItems.Count > 0;

    /// <summary>The saved values. They are read for each access, because another save may have been loaded.</summary>
    private SavedData Data => (Guid == Guid.Empty ? null : SaveManager.GetPersistentVariable<SavedData>(Guid)) ?? new SavedData();

    public void InsertOverwrittenActivities(IReadOnlyList<int>? ids)
    {
        if (ids != null) OverwrittenActivities = [.. ids, .. OverwrittenActivities];
    }

    public bool RemoveOverwrittenActivities(IReadOnlyList<int> ids)
    {
        if (HasOverwrittenActivities) OverwrittenActivities = Without(OverwrittenActivities, ids);
        return false;
    }

    public void InsertPriorityActivities(IReadOnlyList<int>? ids)
    {
        if (ids != null) PriorityActivities = [.. ids, .. PriorityActivities];
    }

    public bool RemovePriorityActivities(IReadOnlyList<int> ids)
    {
        if (HasPriorityActivities) PriorityActivities = Without(PriorityActivities, ids);
        return false;
    }

    public void ClearActivitiesData() => OverwrittenActivities = OverwrittenActivitiesWithoutRandom = PriorityActivities = [];

    public void AddUsedItem(int itemId) => UsedItems = [.. UsedItems, itemId];

    /// <summary>Deletes the data of the last hour. Activities with priority keep their priority until the player has seen them.</summary>
    /// <param name="forceReset">Whether all activities lose their priority.</param>
    public void ResetData(bool forceReset) => Change(data =>
    {
        data.overwrittenActivities = [];
        data.overwrittenActivitiesWithoutRandom = [];
        data.priorityActivities.RemoveAll(id => forceReset || !NActivitiesAppearDates.GetRecentlyChangedState(id));
        data.usedItems = [];
        data.seedStepSinceLastLoad = 0;
    });

    /// <summary>Returns a list without the given ids. Each id removes only one entry.</summary>
    private static List<int> Without(IEnumerable<int> list, IReadOnlyList<int> ids)
    {
        var result = list.ToList();
        foreach (var id in ids) result.Remove(id);
        return result;
    }

    private void Change(Action<SavedData> change)
    {
        var data = Data;
        change(data);
        SaveManager.SetPersistentVariable(Guid, data);
    }

    private sealed class SavedData
    {
        public List<int> overwrittenActivities = [];
        public List<int> overwrittenActivitiesWithoutRandom = [];
        public List<int> priorityActivities = [];
        public int seedStepSinceLastLoad;
        public List<int> usedItems = [];
    }
}
