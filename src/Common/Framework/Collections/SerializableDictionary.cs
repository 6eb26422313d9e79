namespace Fernhallow;

/// <summary>A dictionary that can be stored in a record, as two lists of equal length.</summary>
public class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue>, IRecordHooks where TKey : notnull
{
    /// <summary>
    /// Keys of the stored record; entry i belongs to entry i of <see cref="values"/>. Both lists are filled only while a record is written
    /// or read.
    /// </summary>
    public List<TKey> keys = [];

    public List<TValue> values = [];

    public void OnBeforeSerialize()
    {
        keys.Clear();
        values.Clear();
        foreach (var (key, value) in this)
        {
            keys.Add(key);
            values.Add(value);
        }
    }

    public void OnAfterDeserialize()
    {
        Clear();
        if (keys.Count != values.Count) throw new InvalidOperationException("Serialized dictionary keys and values count mismatch.");
        // a duplicate key in a damaged file must not make the whole dictionary unreadable
        for (var i = 0; i < keys.Count; i++) TryAdd(keys[i], values[i]);
    }
}
