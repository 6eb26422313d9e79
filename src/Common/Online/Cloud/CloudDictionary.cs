namespace Fernhallow;

/// <summary>A list of texts with their names, in the order in which they are uploaded.</summary>
public sealed class CloudDictionary
{
    public List<CloudKeyValue> keyValueList = [];

    public CloudDictionary() { }

    public CloudDictionary(IEnumerable<(string Key, string Value)> map) =>
        keyValueList = [.. map.Select(static e => new CloudKeyValue(e.Key, e.Value))];

    /// <exception cref="FormatException">The text is not valid JSON.</exception>
    public static CloudDictionary? FromJson(string json) => RecordJson.Read<CloudDictionary>(json);

    /// <summary>Returns the texts by name. If a name occurs several times, its first text counts.</summary>
    public Dictionary<string, string> ToDictionary()
    {
        var map = new Dictionary<string, string>(StringComparer.Ordinal);
        foreach (var entry in keyValueList) map.TryAdd(entry.Key, entry.Value);
        return map;
    }
}

public sealed class CloudKeyValue(string key, string value)
{
    public string Key = key;
    public string Value = value;

    public CloudKeyValue() : this("", "") { }
}
