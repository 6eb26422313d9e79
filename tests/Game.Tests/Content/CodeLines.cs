using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Code is read more often than written: no line runs off the screen, and whoever reads the engine needs to know no
/// game.</summary>
public sealed partial class CodeLines : IContentCheck
{
    private const int Longest = 140;

    public IEnumerable<string> FindErrors()
    {
        var folder = Path.Combine(SourceFiles.Root, "src");
        foreach (var file in Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories)
            .Where(static f => !SourceFiles.IsMade(f)))
        {
            var isEngine = file.StartsWith(Path.Combine(folder, "Engine"), StringComparison.Ordinal);
            foreach (var (at, line) in File.ReadAllLines(file).Index())
            {
                if (line.Length > Longest) yield return $"{file}({at + 1}): {line.Length} characters, of {Longest} at most";
                if (isEngine && OfTheGame().Match(line) is { Success: true } word)
                    yield return $"{file}({at + 1}): the engine knows no \"{word}\"; the game keeps it, or hands it in";
            }
        }
    }

    [GeneratedRegex(@"village|buildings|forest|visitor|fernhallow(?!\.Engine\b)", RegexOptions.IgnoreCase)]
    private static partial Regex OfTheGame();
}
