using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>
/// Copy of the game's tables with added or changed lines. Used to test additions to the game: every set-up reads this copy until
/// <see cref="Dispose"/>.
/// </summary>
internal sealed class AddedLines : IDisposable
{
    private readonly string _authored = TableFile.Folder;
    private bool _isOver;

    /// <param name="lines">Lines such as "tips: id,value,…": the table's name, a colon and the line. A line replaces the existing one with
    /// the same id.</param>
    internal AddedLines(params ReadOnlySpan<string> lines)
    {
        TableFile.Folder = Directory.CreateTempSubdirectory("fernhallow-tables-").FullName;
        foreach (var table in Directory.GetFiles(_authored)) File.Copy(table, Path.Combine(TableFile.Folder, Path.GetFileName(table)));
        foreach (var line in lines)
        {
            var (table, row) = (line[..line.IndexOf(':')], line[(line.IndexOf(':') + 1)..].TrimStart());
            var file = Path.Combine(TableFile.Folder, table + ".csv");
            var others = File.ReadAllLines(file).Where(l => !l.StartsWith(row[..(row.IndexOf(',') + 1)], StringComparison.Ordinal));
            File.WriteAllLines(file, others.Append(row));
        }
    }

    internal void Change(string table, string pattern, string to)
    {
        var file = Path.Combine(TableFile.Folder, table + ".csv");
        File.WriteAllText(file, Regex.Replace(File.ReadAllText(file), pattern, to));
    }

    /// <summary>Changes a number in the line that begins with an id.</summary>
    internal void Set(string table, string id, string column, int value)
    {
        var file = Path.Combine(TableFile.Folder, table + ".csv");
        var lines = File.ReadAllLines(file);
        var index = Array.IndexOf(lines.Select(static l => l.Split(',')).First(names => names.Contains(column)), column);
        var line = Array.FindIndex(lines, l => l.StartsWith(id + ",", StringComparison.Ordinal));
        var cells = lines[line].Split(',');
        cells[index] = value.ToString(NumberText.Culture);
        lines[line] = string.Join(',', cells);
        File.WriteAllLines(file, lines);
    }

    /// <summary>Deletes all lines of a table that follow the line with a given name.</summary>
    internal void EndWith(string table, string name)
    {
        var file = Path.Combine(TableFile.Folder, table + ".csv");
        var lines = File.ReadAllLines(file);
        File.WriteAllLines(file, lines[..(Array.FindIndex(lines, l => l.Split(',').Contains(name)) + 1)]);
    }

    /// <summary>Adds a dialogue that has the same texts as an existing one.</summary>
    internal void AddDialogue(string name, string existing) => Resources.Register($"{FlowchartFile.Folder}/{name}",
        () => _isOver ? null : Resources.Load<Template>($"{FlowchartFile.Folder}/{existing}"));

    public void Dispose()
    {
        _isOver = true;
        Directory.Delete(TableFile.Folder, recursive: true);
        TableFile.Folder = _authored;
    }
}
