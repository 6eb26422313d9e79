/*
 * Reads the source files below "src" line by line, leaving out generated ones, and applies the
 * limit of length to all of them and the ban on game words to those of the engine. It works on
 * plain text, so comments and strings count as well.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Checks that no line of the code is too long, and that the engine contains no words of the game.</summary>
public sealed partial class CodeLines : IContentCheck
{
    private const int MaxLength = 140;

    public IEnumerable<string> FindErrors()
    {
        var folder = Path.Combine(SourceFiles.Root, "src");
        foreach (var file in Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories)
            .Where(static f => !SourceFiles.IsGenerated(f)))
        {
            var isEngine = file.StartsWith(Path.Combine(folder, "Engine"), StringComparison.Ordinal);
            foreach (var (at, line) in File.ReadAllLines(file).Index())
            {
                if (line.Length > MaxLength) yield return $"{file}({at + 1}): {line.Length} characters, of {MaxLength} at most";
                // Match returns the first hit, so a line with several such words gives one error.
                if (isEngine && GameWord().Match(line) is { Success: true } word)
                    yield return $"{file}({at + 1}): the engine must not contain the word \"{word}\", which belongs to the game";
            }
        }
    }

    /// <summary>
    /// Finds the words inside longer ones, too, such as "Villagers". The lookahead permits
    /// "Fernhallow.Engine" but not "Fernhallow.Tests".
    /// </summary>
    [GeneratedRegex(@"village|buildings|forest|visitor|fernhallow(?!\.Engine\b)", RegexOptions.IgnoreCase)]
    private static partial Regex GameWord();
}
