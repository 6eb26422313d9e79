using System.Text.Json;

namespace Fernhallow;

/// <summary>Table of all saved variables, in the first save format. Saves in this format have the same structure.</summary>
public sealed class OldSave : DataAsset
{
    public Database? DataBase { get; set; }

    public sealed class Database
    {
        public List<string> m_keys { get; set; } = [];
        public List<MValue> m_values { get; set; } = [];
    }

    public sealed class MValue
    {
        public Collection? Collection { get; set; }
    }

    public sealed class Collection
    {
        public List<string> m_keys { get; set; } = [];
        public List<MValue2> m_values { get; set; } = [];
    }

    public sealed class MValue2
    {
        public int Type { get; set; }

        /// <summary>The default value in the table, or the saved value in a save.</summary>
        public string? defaultData { get; set; }

        /// <summary>Id of the variable. Set in the table of variables, but null in a save.</summary>
        public string? idData { get; set; }
    }
}

/// <summary>Copies the values of a save in the first format to the current save.</summary>
public static class OldSaveParser
{
    private static readonly JsonSerializerOptions _options = new() { PropertyNameCaseInsensitive = true };

    /// <exception cref="JsonException">The document can't be read.</exception>
    public static void OnParse(string JSON, OldSave OldSaveCollection)
    {
        var document = JsonSerializer.Deserialize<OldSave>(JSON, _options)?.DataBase ?? new OldSave.Database();
        foreach (var (i, collection) in document.m_keys.Index())
        {
            if (i >= document.m_values.Count || document.m_values[i].Collection is not { } values) continue;
            var known = FindValue(OldSaveCollection.DataBase?.m_keys, OldSaveCollection.DataBase?.m_values, collection)?.Collection;
            foreach (var (j, variable) in values.m_keys.Index())
            {
                if (j >= values.m_values.Count) continue;
                if (known == null) Log.Info(DescribeMissing("Collection", collection, variable));
                else if (FindValue(known.m_keys, known.m_values, variable) is not { } entry) Log.Info(
                    DescribeMissing("Variable", collection, variable));
                else if (Guid.TryParse(entry.idData, out var id) && SaveManager.SaveScritableFile.ExistVariable(id))
                {
                    SaveManager.SaveScritableFile.SetVariableValue(id, values.m_values[j].defaultData);
                }
            }
        }
    }

    private static T? FindValue<T>(List<string>? keys, List<T>? values, string key) where T : class
    {
        var at = keys?.IndexOf(key) ?? -1;
        return at >= 0 && at < values!.Count ? values[at] : null;
    }

    private static string DescribeMissing(string kind, string collection, string variable) =>
        $"The {kind} \"{collection}:{variable}\" don't exist in NewCollection File (Or not parse Guid assigned)";
}
