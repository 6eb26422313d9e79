namespace Fernhallow;

/// <summary>
/// One saved record. It is read on first access, and all callers share the same object. A call of <see cref="Load"/> replaces this object,
/// and so does the loading of another save. Changes that are made without a call of <see cref="Change"/> or <see cref="Save"/> are saved
/// when the game is paused or ends.
/// </summary>
/// <param name="id">Id of the variable in content/save-variables.</param>
/// <param name="createDefault">Creates the record for a save that has none yet.</param>
public sealed class SavedRecord<T>(string id, Func<T> createDefault) where T : class
{
    private readonly Guid _id = Guid.Parse(id);

    public T Value
    {
        get => SaveManager.SaveScritableFile.LiveRecords.GetValueOrDefault(_id) as T ?? Load();
        set => Write(value);
    }

    private VariableBase Variable =>
        SaveManager.GetPersistentVariableBase(_id)
            ?? throw new KeyNotFoundException($"There is no saved variable {_id} for {typeof(T).Name}.");

    /// <summary>Reads the record again. Unsaved changes are lost, and later changes to the old object have no effect.</summary>
    public T Load()
    {
        if (Variable.GetValue<T>() is not { } stored) return Value = createDefault();
        SaveManager.SaveScritableFile.LiveRecords[_id] = stored;
        return stored;
    }

    /// <summary>Changes the record and saves it.</summary>
    public void Change(Action<T> change)
    {
        change(Value);
        Save();
    }

    /// <summary>Saves the current state of the record.</summary>
    public void Save() => Write(Value);

    private void Write(T record)
    {
        Variable.SetValue(record);
        SaveManager.SaveScritableFile.LiveRecords[_id] = record; // set after the write, because the write removes the shared object
    }
}
