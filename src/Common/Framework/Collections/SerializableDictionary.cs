namespace Fernhallow;

/// <summary>A map that a record can hold: it is stored as two lists of equal length.</summary>
public class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue>, IRecordHooks where TKey : notnull
{
    /// <summary>Entry i belongs to entry i of <see cref="values"/>; both mean something only while a record is written or read.</summary>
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
        for (var i = 0; i < keys.Count; i++) TryAdd(keys[i], values[i]); // a key that a damaged file holds twice is no reason to lose all
    }
}
