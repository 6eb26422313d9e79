/*
 * Turns a folder of CSV files into one SaveController. Register hands Read over as a function
 * under a resource path, so the folder is read only when that function is called. A row with a
 * valid id and type becomes a VariableBase, and its collection joins the table with the first row
 * that names it. A row without them is logged and skipped, and the rest still load.
 */
namespace Fernhallow;

/// <summary>Builds the table of saved variables from content/save-variables, one list a feature. An id in them never changes.</summary>
public static class VariableTable
{
    public static void Register(string folder) => Resources.Register("SaveManager/CollectionsNew", () => Read(folder));

    internal static SaveController Read(string folder)
    {
        var table = new SaveController { Name = "CollectionsNew" };
        // Ordinal order fixes the order of variables and collections whatever order the file
        // system lists the files in.
        foreach (var file in Directory.GetFiles(folder, "*.csv").Order(StringComparer.Ordinal))
        {
            foreach (var row in CsvFile.Read(file).Rows)
            {
                var id = row.Text("id");
                if (!Guid.TryParse(id, out _) || !Enum.TryParse<PersistentTypeData.TypeData>(row.Text("type"), out var type))
                {
                    Log.Error($"{row.Place}: no id or no type: \"{id}\", \"{row.Text("type")}\"");
                    continue;
                }
                var variable = new VariableBase
                {
                    idVariable = id,
                    nameCollection = row.Text("collection"),
                    nameVariable = row.Text("name"),
                    idType = type,
                    defaultValue = row.Text("default"),
                    description = row.Text("description"),
                };
                // Only a log entry: the variable still joins the table with this default.
                if (!SavedText.Fits(variable.defaultValue, type))
                    Log.Error($"{row.Place}: the default of {variable.FullPath} can't be read back");
                table.Variables.Add(variable);
                if (!table.Collections.CollectionExist(variable.nameCollection))
                    table.Collections.Collections.Add(new Collection(variable.nameCollection));
            }
        }
        return table;
    }
}
