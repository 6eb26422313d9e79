namespace Fernhallow;

/// <summary>Saved: all boxes of a store.</summary>
public abstract class BoxSaveDataContainer<TRecord> where TRecord : BoxSaveData
{
    private Dictionary<string, TRecord>? _byKey;

    /// <summary>What is saved, in the order in which the boxes first came.</summary>
    private protected abstract List<TRecord> Records { get; }

    internal IReadOnlyDictionary<string, TRecord> ByKey
    {
        get => _byKey ??= Records.DistinctBy(static r => r.Key).ToDictionary(static r => r.Key, StringComparer.Ordinal);
        set
        {
            TRecord[] copies = [.. value.Values.Select(static r => (TRecord)r.Copy())]; // the map may be the present one
            Records.Clear();
            Records.AddRange(copies);
            _byKey = null;
        }
    }

    /// <summary>Takes the place of the box's record, if it has one.</summary>
    internal void Put(TRecord record)
    {
        var at = Records.FindIndex(r => r.Key == record.Key);
        if (at < 0) Records.Add(record);
        else Records[at] = record;
        _byKey = null;
    }
}

/// <summary>Saved: all boxes of the clothes store.</summary>
public sealed class ClotheBoxSaveDataContainer : BoxSaveDataContainer<ClotheBoxSaveData>
{
    public List<ClotheBoxSaveData> clotheBoxDataList = [];

    /// <summary>By their keys. Another map puts copies of its records into the list.</summary>
    public IReadOnlyDictionary<string, ClotheBoxSaveData> ClotheBoxDataDict { get => ByKey; set => ByKey = value; }

    private protected override List<ClotheBoxSaveData> Records => clotheBoxDataList;
}

/// <summary>Saved: all boxes of the looks store.</summary>
public sealed class LooksBoxSaveDataContainer : BoxSaveDataContainer<LooksBoxSaveData>
{
    public List<LooksBoxSaveData> lookBoxDataList = [];

    /// <inheritdoc cref="ClotheBoxSaveDataContainer.ClotheBoxDataDict"/>
    public IReadOnlyDictionary<string, LooksBoxSaveData> LooksBoxDataDict { get => ByKey; set => ByKey = value; }

    private protected override List<LooksBoxSaveData> Records => lookBoxDataList;
}
