/*
 * Reads the tables of saved variables first, filling one set with ids and one with names, and then
 * compares the texts in CodeText.All with both sets. The first loop has to finish before the
 * second starts, because a use can refer to a row of any table. Errors are yielded along the way,
 * so a row with an unreadable id doesn't stop the check.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Checks that the ids and names of saved variables are unique, and that every variable that the code uses is in the tables.
/// </summary>
public sealed class SaveVariables : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        var ids = new HashSet<Guid>();
        var names = new HashSet<string>();
        foreach (var row in Directory.GetFiles(Path.Combine(GameContent.Folder, "save-variables"), "*.csv")
            .SelectMany(static f => CsvFile.Read(f).Rows))
        {
            if (!Guid.TryParse(row.Text("id"), out var own)) yield return $"{row.SourceLocation}: \"{row.Text("id")}\" is no id";
            else if (!ids.Add(own)) yield return $"{row.SourceLocation}: the id {row.Text("id")} is there already";
            if (!names.Add($"{row.Text("collection")}:{row.Text("name")}"))
                yield return $"{row.SourceLocation}: {row.Text("collection")}:{row.Text("name")} is there already";
        }
        foreach (var use in CodeText.All)
        {
            if (use.Type.StartsWith("PersistentVariable", StringComparison.Ordinal)
                && Guid.TryParse(use.Text, out var id) && !ids.Contains(id))
                yield return $"{use.Place}: there is no saved variable {id}";
            // The key has the form of the names set, such as Tutorial:KnowsTired. Uses that match
            // neither case get null and are skipped.
            var name = use switch
            {
                { Type: "SaveManager", Parameter: "variableName", Before: { } collection } => $"{collection}:{use.Text}",
                { Type: "PassingHint", Parameter: "readFlag" } => $"Tutorial:{use.Text}",
                _ => null,
            };
            if (name != null && !names.Contains(name)) yield return $"{use.Place}: there is no saved variable {name}";
        }
    }
}
