using System.Runtime.CompilerServices;

namespace Fernhallow.Game.Tests;

/// <summary>Whoever adds a window reads others first, so these stay easy to read: one part a line, and no line that runs off the screen.</summary>
public sealed class WindowCode : IContentCheck
{
    private const int Longest = 140;

    private static readonly string _kit = Path.Combine("Scenes", "Kit");

    public IEnumerable<string> Faults()
    {
        foreach (var file in Directory.EnumerateFiles(Folder(), "*.cs", SearchOption.AllDirectories))
        {
            var lines = File.ReadAllLines(file);
            var isRead = file.Contains(_kit, StringComparison.Ordinal)
                || Array.Exists(lines, static l => l.Contains("Ui.Window(") || l.Contains("Ui.Hold("));
            if (!isRead) continue;
            foreach (var (at, line) in lines.Index())
            {
                if (line.Length > Longest) yield return $"{file}({at + 1}): {line.Length} characters, of {Longest} at most";
            }
        }
    }

    private static string Folder([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(here, "../../../../src/Game"));
}
