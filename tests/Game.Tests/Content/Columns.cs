using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>Every cell of every table is what the first line of the table says about its column.</summary>
public sealed class Columns : IContentCheck
{
    private readonly ValueTypes _kinds = new();

    /// <summary>By a word in the code, or by the name of a member that takes what stands there.</summary>
    private readonly HashSet<string> _asked = new(CodeText.AllTexts().Concat(GameSetup.Layers.SelectMany(static s => s.GetTypes())
        .SelectMany(static t => t.GetMembers()).Select(static m => m.Name)), StringComparer.OrdinalIgnoreCase);

    /// <summary>The keys of all texts that tables ask for, some of them put together from ids.</summary>
    internal static HashSet<string> Texts()
    {
        var columns = new Columns();
        _ = columns.FindErrors().Count();
        return columns._kinds.Texts;
    }

    public IEnumerable<string> FindErrors() =>
        Directory.GetFiles(TableFile.Folder, "*.csv").SelectMany(FindErrors);

    /// <summary>Line by line, as the rows of a table may go on over several, and each is told with its own.</summary>
    private IEnumerable<string> FindErrors(string file)
    {
        string[][] lines = [.. File.ReadAllLines(file).Select(static l => l.Split(','))];
        var (types, names, keys) = (lines[0], lines[1], new HashSet<string>());
        var key = Array.FindIndex(types, static t => t.Contains("key", StringComparison.Ordinal));
        string[] unknown = [.. types.SelectMany(t => _kinds.Unknown(t.Replace("key:", "")))];
        foreach (var word in unknown) yield return $"{SourceFile.Of(file)}(1): \"{word}\" says nothing about a column";
        foreach (var name in names.Where(n => !_asked.Contains(n)))
            yield return $"{SourceFile.Of(file)}(2): nobody asks for the column \"{name}\"";
        if (types.Length != names.Length) yield return $"{SourceFile.Of(file)}(2): {names.Length} names stand below {types.Length} types";
        if (unknown.Length > 0 || types.Length != names.Length) yield break;
        var last = new int?[names.Length];
        foreach (var (at, cells) in lines.Index().Skip(2).Where(static l => l.Item.Any(static c => c.Length > 0)))
        {
            var place = $"{SourceFile.Of(file)}({at + 1})";
            if (cells.Length > names.Length)
                yield return $"{place}: it has {cells.Length} cells, and the table {names.Length} columns; a comma always ends a cell";
            var line = names.Index().ToDictionary(static n => n.Item, n => cells.ElementAtOrDefault(n.Index) ?? "");
            // A line without a key goes on with the lists of the one above.
            var goesOn = key < 0 ? at > 2
                : cells[key].Length == 0 && names.Index().All(n => line[n.Item].Length == 0 || types[n.Index].Contains('+'));
            if (key >= 0 && !goesOn && !keys.Add(cells[key])) yield return $"{place}: {names[key]}: \"{cells[key]}\" is there already";
            foreach (var least in names.Where(static n => n.StartsWith("min", StringComparison.Ordinal)))
            {
                if (line.TryGetValue("max" + least[3..], out var most) && Number(line[least]) > Number(most))
                    yield return $"{place}: {least}: \"{line[least]}\" is more than max{least[3..]}, \"{most}\"";
            }
            foreach (var (column, name) in names.Index().Where(n => !goesOn || line[n.Item].Length > 0))
            {
                foreach (var fault in _kinds.FindErrors(types[column].Replace("key:", ""), line[name], line))
                    yield return $"{place}: {name}: {fault}";
                if (!types[column].EndsWith(" next", StringComparison.Ordinal)) continue;
                if (last[column] is { } before && line[name] != $"{before + 1}")
                    yield return $"{place}: {name}: behind {before} comes {before + 1}";
                last[column] = int.TryParse(line[name], CultureInfo.InvariantCulture, out var number) ? number : null;
            }
        }
    }

    private static float? Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
