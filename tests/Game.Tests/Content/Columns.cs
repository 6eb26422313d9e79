using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>Checks every cell of every table against the type of its column, which the table's first line defines.</summary>
public sealed class Columns : IContentCheck
{
    private readonly ValueTypes _kinds = new();

    /// <summary>Column names that the code uses, either as a text or as the name of a member.</summary>
    private readonly HashSet<string> _usedNames = new(CodeText.AllTexts().Concat(GameSetup.Layers.SelectMany(static s => s.GetTypes())
        .SelectMany(static t => t.GetMembers()).Select(static m => m.Name)), StringComparer.OrdinalIgnoreCase);

    /// <summary>Returns the keys of all texts that tables refer to. Some of them are composed from ids.</summary>
    internal static HashSet<string> Texts()
    {
        var columns = new Columns();
        _ = columns.FindErrors().Count();
        return columns._kinds.Texts;
    }

    public IEnumerable<string> FindErrors() =>
        Directory.GetFiles(TableFile.Folder, "*.csv").SelectMany(FindErrors);

    /// <summary>Checks a table line by line, so that each error has the number of its own line. A row can have several lines.</summary>
    private IEnumerable<string> FindErrors(string file)
    {
        string[][] lines = [.. File.ReadAllLines(file).Select(static l => l.Split(','))];
        var (types, names, keys) = (lines[0], lines[1], new HashSet<string>());
        var key = Array.FindIndex(types, static t => t.Contains("key", StringComparison.Ordinal));
        string[] unknown = [.. types.SelectMany(t => _kinds.Unknown(t.Replace("key:", "")))];
        foreach (var word in unknown) yield return $"{SourceFile.Of(file)}(1): \"{word}\" is not a column type";
        foreach (var name in names.Where(n => !_usedNames.Contains(n)))
            yield return $"{SourceFile.Of(file)}(2): the code never reads the column \"{name}\"";
        if (types.Length != names.Length) yield return $"{SourceFile.Of(file)}(2): it has {types.Length} types, but {names.Length} names";
        if (unknown.Length > 0 || types.Length != names.Length) yield break;
        var last = new int?[names.Length];
        foreach (var (at, cells) in lines.Index().Skip(2).Where(static l => l.Item.Any(static c => c.Length > 0)))
        {
            var place = $"{SourceFile.Of(file)}({at + 1})";
            if (cells.Length > names.Length)
                yield return $"{place}: it has {cells.Length} cells, and the table {names.Length} columns; a comma always ends a cell";
            var line = names.Index().ToDictionary(static n => n.Item, n => cells.ElementAtOrDefault(n.Index) ?? "");
            // A line without a key continues the lists of the line above.
            var isContinuation = key < 0 ? at > 2
                : cells[key].Length == 0 && names.Index().All(n => line[n.Item].Length == 0 || types[n.Index].Contains('+'));
            if (key >= 0 && !isContinuation
                && !keys.Add(cells[key])) yield return $"{place}: {names[key]}: \"{cells[key]}\" is there already";
            foreach (var minColumn in names.Where(static n => n.StartsWith("min", StringComparison.Ordinal)))
            {
                if (line.TryGetValue("max" + minColumn[3..], out var maximum) && Number(line[minColumn]) > Number(maximum))
                    yield return $"{place}: {minColumn}: \"{line[minColumn]}\" is more than max{minColumn[3..]}, \"{maximum}\"";
            }
            foreach (var (column, name) in names.Index().Where(n => !isContinuation || line[n.Item].Length > 0))
            {
                foreach (var error in _kinds.FindErrors(types[column].Replace("key:", ""), line[name], line))
                    yield return $"{place}: {name}: {error}";
                if (!types[column].EndsWith(" next", StringComparison.Ordinal)) continue;
                if (last[column] is { } before && line[name] != $"{before + 1}")
                    yield return $"{place}: {name}: the number after {before} must be {before + 1}";
                last[column] = int.TryParse(line[name], CultureInfo.InvariantCulture, out var number) ? number : null;
            }
        }
    }

    private static float? Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
