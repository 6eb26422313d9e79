namespace Fernhallow;

/// <summary>
/// One saved record. It is read once; from then on everybody who asks gets the same object, until it or another save is loaded.
/// What changed in it without <see cref="Change"/> is written when the game is paused or ends.
/// </summary>
/// <param name="id">As it stands in content/save-variables.</param>
/// <param name="createDefault">Makes the record of a save that has none yet.</param>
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

    /// <summary>Reads it again. What was not saved is forgotten, and whoever holds the old object changes nothing any more.</summary>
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

    /// <summary>Saves the record as it is now.</summary>
    public void Save() => Write(Value);

    private void Write(T record)
    {
        Variable.SetValue(record);
        SaveManager.SaveScritableFile.LiveRecords[_id] = record; // after the write, which takes a new text for somebody else's
    }
}
