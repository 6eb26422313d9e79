using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>The authored tables with a few lines more, as whoever adds something to the game writes them. They hold from the next
/// set-up on.</summary>
internal sealed class AddedLines : IDisposable
{
    private readonly string _authored = TableFile.Folder;
    private bool _isOver;

    /// <param name="lines">Each begins with the name of its table and a colon.</param>
    internal AddedLines(params ReadOnlySpan<string> lines)
    {
        TableFile.Folder = Directory.CreateTempSubdirectory("fernhallow-tables-").FullName;
        foreach (var table in Directory.GetFiles(_authored)) File.Copy(table, Path.Combine(TableFile.Folder, Path.GetFileName(table)));
        foreach (var line in lines)
        {
            var (table, row) = (line[..line.IndexOf(':')], line[(line.IndexOf(':') + 1)..]);
            File.AppendAllText(Path.Combine(TableFile.Folder, table + ".csv"), row.TrimStart() + "\n");
        }
    }

    internal void Change(string table, string pattern, string to)
    {
        var file = Path.Combine(TableFile.Folder, table + ".csv");
        File.WriteAllText(file, Regex.Replace(File.ReadAllText(file), pattern, to));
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
