namespace Fernhallow;

/// <summary>Saved states of all boxes of a store.</summary>
public abstract class BoxSaveDataContainer<TRecord> where TRecord : BoxSaveData
{
    private Dictionary<string, TRecord>? _byKey;

    /// <summary>List that is saved, in the order in which the boxes were added.</summary>
    private protected abstract List<TRecord> Records { get; }

    internal IReadOnlyDictionary<string, TRecord> ByKey
    {
        get => _byKey ??= Records.DistinctBy(static r => r.Key).ToDictionary(static r => r.Key, StringComparer.Ordinal);
        set
        {
            // copied first, because the new value may be based on the list that is cleared next
            TRecord[] copies = [.. value.Values.Select(static r => (TRecord)r.Copy())];
            Records.Clear();
            Records.AddRange(copies);
            _byKey = null;
        }
    }

    /// <summary>Adds the state of a box, or replaces the previous one.</summary>
    internal void Put(TRecord record)
    {
        var at = Records.FindIndex(r => r.Key == record.Key);
        if (at < 0) Records.Add(record);
        else Records[at] = record;
        _byKey = null;
    }
}

/// <summary>Saved states of all boxes of the clothes store.</summary>
public sealed class ClotheBoxSaveDataContainer : BoxSaveDataContainer<ClotheBoxSaveData>
{
    public List<ClotheBoxSaveData> clotheBoxDataList = [];

    /// <summary>Saved states by the id of the box. A new value is copied into the saved list.</summary>
    public IReadOnlyDictionary<string, ClotheBoxSaveData> ClotheBoxDataDict { get => ByKey; set => ByKey = value; }

    private protected override List<ClotheBoxSaveData> Records => clotheBoxDataList;
}

/// <summary>Saved states of all boxes of the style store.</summary>
public sealed class LooksBoxSaveDataContainer : BoxSaveDataContainer<LooksBoxSaveData>
{
    public List<LooksBoxSaveData> lookBoxDataList = [];

    /// <inheritdoc cref="ClotheBoxSaveDataContainer.ClotheBoxDataDict"/>
    public IReadOnlyDictionary<string, LooksBoxSaveData> LooksBoxDataDict { get => ByKey; set => ByKey = value; }

    private protected override List<LooksBoxSaveData> Records => lookBoxDataList;
}
