using System.Security.Cryptography;
using System.Text;

namespace Fernhallow;

/// <summary>
/// Builds the table of saved variables from content/save-variables, which has one list for each feature. The ids in these lists must never
/// change.
/// </summary>
public static class VariableTable
{
    /// <summary>
    /// Functions that return additional variables, which other content defines. If content/save-variables contains the same variable, the
    /// definition there is used.
    /// </summary>
    public static Registry<Func<IEnumerable<VariableBase>>> Sources { get; } = [];

    /// <summary>Creates a variable for <see cref="Sources"/>. The id is calculated from the name, so the name must never change.</summary>
    public static VariableBase Define<T>(string collection, string name, T first) => new()
    {
        idVariable = new Guid(SHA256.HashData(Encoding.UTF8.GetBytes(collection + ":" + name)).AsSpan(0, 16)).ToString(),
        nameCollection = collection,
        nameVariable = name,
        idType = PersistentTypeData.GetEnumFromType(first),
        defaultValue = SavedText.Write(first),
    };

    public static void Register(string folder) => Resources.Register("SaveManager/CollectionsNew", () => ReadFolder(folder));

    internal static SaveController ReadFolder(string folder)
    {
        var table = new SaveController { Name = "CollectionsNew" };
        foreach (var file in Directory.GetFiles(folder, "*.csv").Order(StringComparer.Ordinal))
        {
            foreach (var row in CsvFile.Read(file).Rows)
            {
                var (id, kind) = (row.Text("id"), row.Text("type"));
                var isMoney = kind == "Money";
                if (!Guid.TryParse(id, out _) || !Enum.TryParse<PersistentTypeData.TypeData>(isMoney ? "Int" : kind, out var type))
                {
                    Log.Error($"{row.SourceLocation}: invalid id or type: \"{id}\", \"{kind}\"");
                    continue;
                }
                var variable = new VariableBase
                {
                    idVariable = id,
                    nameCollection = row.Text("collection"),
                    nameVariable = row.Text("name"),
                    idType = type,
                    isMoney = isMoney,
                    defaultValue = row.Text("default"),
                    description = row.Text("description"),
                };
                if (!SavedText.CanRead(variable.defaultValue, type))
                    Log.Error($"{row.SourceLocation}: the default of {variable.FullPath} doesn't fit its type");
                Add(variable);
            }
        }
        var known = table.Variables.Select(static v => v.FullPath).ToHashSet(StringComparer.Ordinal);
        foreach (var variable in Sources.SelectMany(static read => read()).Where(v => known.Add(v.FullPath))) Add(variable);
        return table;

        void Add(VariableBase variable)
        {
            table.Variables.Add(variable);
            if (!table.Collections.CollectionExist(variable.nameCollection))
                table.Collections.Collections.Add(new Collection(variable.nameCollection));
        }
    }
}
