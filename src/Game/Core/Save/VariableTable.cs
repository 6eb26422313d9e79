/*
 * Reads every CSV file of a folder into one SaveController, a row for each variable. Register only
 * hands Resources a function that does the reading. A row without a usable id or type is logged
 * and left out, so one bad line doesn't cost the rest of the table.
 */
using nietras.SeparatedValues;

namespace Fernhallow.Core;

/// <summary>Builds the table of saved variables from content/save-variables, one list a feature. An id in them never changes.</summary>
public static class VariableTable
{
    public static void Register(string folder) => Resources.Register("SaveManager/CollectionsNew", () => Read(folder));

    internal static SaveController Read(string folder)
    {
        var table = new SaveController { Name = "CollectionsNew" };
        // GetFiles promises no order; the ordinal sort gives the same table order on every
        // machine.
        foreach (var file in Directory.GetFiles(folder, "*.csv").Order(StringComparer.Ordinal))
        {
            // Unescape strips the quotes of a quoted field: "a,b" in quotes is read as a,b.
            using var reader = Sep.New(',').Reader(static o => o with { Unescape = true }).FromFile(file);
            foreach (var row in reader)
            {
                var id = row["id"].ToString();
                if (!Guid.TryParse(id, out _) || !Enum.TryParse<PersistentTypeData.TypeData>(row["type"].Span, out var type))
                {
                    Log.Error($"{file}({row.LineNumberFrom}): no id or no type: {row.ToString()}");
                    continue;
                }
                var variable = new VariableBase
                {
                    idVariable = id,
                    nameCollection = row["collection"].ToString(),
                    nameVariable = row["name"].ToString(),
                    idType = type,
                    defaultValue = row["default"].ToString(),
                    description = row["description"].ToString(),
                };
                // Only logged: the variable is still added with this default.
                if (!SavedText.Fits(variable.defaultValue, type)) Log.Error($"{file}({row.LineNumberFrom}): the default of {variable.FullPath} can't be read back");
                table.Variables.Add(variable);
                // Collections come from the rows themselves, in the order in which they are first
                // named.
                if (!table.Collections.CollectionExist(variable.nameCollection)) table.Collections.Collections.Add(new Collection(variable.nameCollection));
            }
        }
        return table;
    }
}
