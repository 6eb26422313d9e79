using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>The authored tables with a few lines more, as whoever adds something to the game writes them. They hold from the next
/// set-up on.</summary>
internal sealed class AddedLines : IDisposable
{
    private readonly string _authored = TableFile.Folder;
    private bool _isOver;

    /// <param name="lines">Each begins with the name of its table and a colon, and takes the place of the one with its id.</param>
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

    /// <summary>Writes another number into the line that begins with an id.</summary>
    internal void Set(string table, string id, string column, int value)
    {
        var file = Path.Combine(TableFile.Folder, table + ".csv");
        var lines = File.ReadAllLines(file);
        var at = Array.IndexOf(lines.Select(static l => l.Split(',')).First(names => names.Contains(column)), column);
        var line = Array.FindIndex(lines, l => l.StartsWith(id + ",", StringComparison.Ordinal));
        var cells = lines[line].Split(',');
        cells[at] = value.ToString(NumberText.Culture);
        lines[line] = string.Join(',', cells);
        File.WriteAllLines(file, lines);
    }

    /// <summary>Leaves out what was added to a table behind a line.</summary>
    internal void EndWith(string table, string name)
    {
        var file = Path.Combine(TableFile.Folder, table + ".csv");
        var lines = File.ReadAllLines(file);
        File.WriteAllLines(file, lines[..(Array.FindIndex(lines, l => l.Split(',').Contains(name)) + 1)]);
    }

    /// <summary>A new dialogue with the words of another one.</summary>
    internal void AddDialogue(string name, string like) => Resources.Register($"{FlowchartFile.Folder}/{name}",
        () => _isOver ? null : Resources.Load<Template>($"{FlowchartFile.Folder}/{like}"));

    public void Dispose()
    {
        _isOver = true;
        Directory.Delete(TableFile.Folder, recursive: true);
        TableFile.Folder = _authored;
    }
}
