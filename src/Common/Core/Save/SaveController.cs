namespace Fernhallow;

/// <summary>The table of all saved variables, together with the player's values.</summary>
public sealed class SaveController : DataAsset
{
    /// <summary>Milliseconds from the last change until the values are saved.</summary>
    public const int saveVarTimer = 3000;

    /// <summary>
    /// Longest delay from a change until it is saved. A crash can lose the last ten seconds, because writing to the disk takes some time,
    /// too.
    /// </summary>
    private static readonly TimeSpan _maxDelay = TimeSpan.FromSeconds(9);

    private static ITimer? aTimer;
    private static bool dirty;
    private static long _dirtySince;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        aTimer?.Dispose();
        aTimer = null;
        dirty = false;
        _dirtySince = default;
    });

    private readonly Dictionary<Guid, int> UserValuesCollectionID = [];
    private readonly Dictionary<Guid, int> VariablesId = [];
    private readonly Dictionary<string, int> VariablesStringId = new(StringComparer.Ordinal);

    public List<UserVariableBase> UserValuesCollection { get; private set; } = [];

    public List<VariableBase> Variables { get; } = [];

    public CollectionController Collections { get; } = new();

    /// <summary>The records that are in use. All users of a record share one object.</summary>
    internal Dictionary<Guid, object> LiveRecords { get; } = [];

    /// <summary>Whether a value has changed since the last save.</summary>
    public static bool IsDirty => dirty;

    public void SetVariableValue(Guid idVariable, string? value)
    {
        LiveRecords.Remove(idVariable); // so that the next access reads the new text
        if (UserValuesCollectionID.TryGetValue(idVariable, out var at)) UserValuesCollection[at].value = value;
        else
        {
            UserValuesCollectionID[idVariable] = UserValuesCollection.Count;
            UserValuesCollection.Add(new UserVariableBase(idVariable.ToString(), value));
        }
        SaveSoon();
    }

    public string? GetVariableValue(Guid idVariable) =>
        UserValuesCollectionID.TryGetValue(idVariable, out var at) ? UserValuesCollection[at].value : null;

    public VariableBase? GetVariable(Guid PersistentVariableID) =>
        VariablesId.TryGetValue(PersistentVariableID, out var at) ? Variables[at] : null;

    /// <param name="PersistentVariableID">The id exactly as written in the table.</param>
    public VariableBase? GetVariable(string PersistentVariableID) =>
        VariablesStringId.TryGetValue(PersistentVariableID, out var at) ? Variables[at] : null;

    public bool ExistVariable(Guid index) => VariablesId.ContainsKey(index);

    public bool ExistVariable(string index) => VariablesStringId.ContainsKey(index);

    public Guid GetVariableID(string collectionName, string variableName) =>
        Collections.GetCollection(collectionName)?.GetVariableID(variableName) ?? Guid.Empty;

    public List<VariableBase> VariablesFromOwner(VarOwner owner) => Variables.FindAll(v => v.owner == owner);

    public List<Guid> VariablesIDFromOwner(VarOwner owner) => [.. VariablesFromOwner(owner).Select(static v => v.IdVariable)];

    public static void StopSaveTimer()
    {
        dirty = false;
        aTimer?.Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    internal void Index()
    {
        Collections.ClearNames();
        VariablesId.Clear();
        VariablesStringId.Clear();
        foreach (var (i, collection) in Collections.Collections.Index())
        {
            collection.Clear();
            Collections.ReindexColection(collection, i);
        }
        foreach (var (i, variable) in Variables.Index())
        {
            VariablesId.TryAdd(variable.IdVariable, i);
            VariablesStringId.TryAdd(variable.idVariable, i);
            Collections.GetCollection(variable.nameCollection)?.AddVarID(variable);
        }
    }

    internal void ReplaceValues(List<UserVariableBase> values)
    {
        UserValuesCollection = values;
        UserValuesCollectionID.Clear();
        LiveRecords.Clear();
        foreach (var (i, value) in values.Index()) UserValuesCollectionID.Add(value.IdVariable, i);
    }

    /// <summary>Saves all records that were changed without a call of <see cref="SavedRecord{T}.Save"/>.</summary>
    internal void WriteLiveRecords()
    {
        foreach (var (id, record) in LiveRecords.ToArray())
        {
            var text = RecordJson.Write(record);
            if (text == GetVariableValue(id)) continue;
            GetVariable(id)!.Value = text;
            LiveRecords[id] = record;
        }
    }

    // The timer runs on another thread, so it only asks the main thread to save.
    private static void OnTimedEvent(object? _) => MainThread.Post(static () =>
    {
        if (dirty) Preferences.FlushInBackground();
    });

    private static void SaveSoon()
    {
        var now = Time.Device.GetTimestamp(); // a timestamp, because the device's clock can be set back
        if (!dirty) _dirtySince = now;
        dirty = true;
        // Every change restarts the delay, but the total delay never exceeds the maximum.
        var left = _maxDelay - Time.Device.GetElapsedTime(_dirtySince, now);
        var wait = TimeSpan.FromMilliseconds(saveVarTimer);
        if (left < wait) wait = left > TimeSpan.Zero ? left : TimeSpan.Zero;
        aTimer ??= Time.Device.CreateTimer(OnTimedEvent, null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        aTimer.Change(wait, Timeout.InfiniteTimeSpan);
    }
}
