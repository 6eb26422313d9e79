namespace Fernhallow.Tests;

/// <summary>Every text that code or a table names is there, in both languages.</summary>
public sealed class TextKeys : IContentCheck
{
    public IEnumerable<string> Faults()
    {
        var rows = Directory.GetFiles(Path.Combine(GameContent.Folder, "texts"), "*.csv")
            .Where(static f => !Path.GetFileName(f).StartsWith('_'))
            .SelectMany(static f => CsvFile.Read(f).Rows).ToLookup(static r => r.Text("Key"), StringComparer.Ordinal);
        foreach (var same in rows.Where(static r => r.Key.Length > 0 && r.Count() > 1))
            yield return $"{same.Last().Place}: there is a text \"{same.Key}\" already, at {same.First().Place}";
        var keys = rows.ToDictionary(static r => r.Key, static r => r.First(), StringComparer.Ordinal);
        foreach (var row in keys.Values)
        {
            foreach (var language in (string[])["English", "Spanish"])
            {
                if (row.Text(language).Length == 0) yield return $"{row.Place}: \"{row.Text("Key")}\" has no {language} text";
                if (row.Text(language).Contains('\'')) yield return $"{row.Place}: a typewriter's apostrophe stands among curly ones";
            }
        }
        foreach (var use in CodeText.All)
        {
            if (use is { Type: "Ui", Member: "Key" } or { Type: "Localization", Member: "Get" or "GetFormat" or "GetCounted" } or { Member: "set_key" }
                    or { Type: "PassingHint", Parameter: "key" or "first" or "again" }
                && !keys.ContainsKey(use.Text))
                yield return $"{use.Place}: there is no text \"{use.Text}\"";
        }
        foreach (var row in TableFile.Read("characters"))
        {
            foreach (var column in (string[])["nameKey", "birthKey", "descriptionKey"])
            {
                if (!keys.ContainsKey(row.Text(column))) yield return $"{row.Place}: there is no text \"{row.Text(column)}\"";
            }
        }
        foreach (var table in WardrobeRules.Tables)
        {
            foreach (var row in TableFile.Read(table))
            {
                if (!keys.ContainsKey(row.Text("nameKey"))) yield return $"{row.Place}: there is no text \"{row.Text("nameKey")}\"";
            }
        }
        foreach (var find in TableFile.Read("area-finds"))
        {
            if (!keys.ContainsKey("Hint_" + find.Text("area"))) yield return $"{find.Place}: there is no text \"Hint_{find.Text("area")}\"";
        }
        foreach (var building in AssetReferencesData.Instance!.IndexedAssetsById.Values.OfType<BuildingData>())
        {
            if (!keys.ContainsKey(building.BuildingName))
                yield return $"{Sources.Line("buildings.csv", building.ID)}: there is no text \"{building.BuildingName}\"";
            if (building.BuildingResourceData is { } resource && !keys.ContainsKey(resource.ResourceNameKey))
                yield return $"{Sources.Line("resources.csv", resource.Id)}: there is no text \"{resource.ResourceNameKey}\"";
        }
    }
}
