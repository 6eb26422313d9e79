namespace Fernhallow;

/// <summary>What is saved of a scene until the next hour: whom stories have called, and what was used up.</summary>
public sealed class NSceneRuntimeData
{
    /// <summary>The saved variable. A scene without one forgets everything.</summary>
    public string guid { get; init; } = "";

    public Guid Guid => guid.Length == 0 ? Guid.Empty : Guid.Parse(guid);

    /// <summary>Called into the next loads of the scene.</summary>
    public IReadOnlyList<int> OverwrittenActivities
    {
        get => Data.overwrittenActivities;
        set => Change(d => d.overwrittenActivities = [.. value]);
    }

    /// <summary>Called into the running scene; they are there again when it is entered next.</summary>
    public IReadOnlyList<int> OverwrittenActivitiesWithoutRandom
    {
        get => Data.overwrittenActivitiesWithoutRandom;
        set => Change(d => d.overwrittenActivitiesWithoutRandom = [.. value]);
    }

    /// <summary>Raised because their appear dates have changed.</summary>
    public IReadOnlyList<int> PriorityActivities { get => Data.priorityActivities; set => Change(d => d.priorityActivities = [.. value]); }

    /// <summary>Where the dice stood when the scene was drawn.</summary>
    public int SeedStepSinceLastLoad { get => Data.seedStepSinceLastLoad; set => Change(d => d.seedStepSinceLastLoad = value); }

    public IReadOnlyList<int> UsedItems { get => Data.usedItems; set => Change(d => d.usedItems = [.. value]); }

    public bool HasOverwrittenActivities => OverwrittenActivities.Count > 0;
    public bool HasOverwrittenActivitiesWithoutRandom => OverwrittenActivitiesWithoutRandom.Count > 0;
    public bool HasPriorityActivities => PriorityActivities.Count > 0;
    public bool HasUsedItems => UsedItems.Count > 0;

    /// <summary>Read anew each time: another save may have been loaded.</summary>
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

    /// <summary>A new hour has begun. Activities stay raised until somebody has noticed them, unless forced.</summary>
    public void ResetData(bool forceReset) => Change(data =>
    {
        data.overwrittenActivities = [];
        data.overwrittenActivitiesWithoutRandom = [];
        data.priorityActivities.RemoveAll(id => forceReset || !NActivitiesAppearDates.GetRecentlyChangedState(id));
        data.usedItems = [];
        data.seedStepSinceLastLoad = 0;
    });

    /// <summary>Each id takes one entry away.</summary>
    private static List<int> Without(IEnumerable<int> list, IReadOnlyList<int> ids)
    {
        var left = list.ToList();
        foreach (var id in ids) left.Remove(id);
        return left;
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
