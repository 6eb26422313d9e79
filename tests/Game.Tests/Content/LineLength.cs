/*
 * Lists each line of more than 140 characters in the C# files under src, leaving out paths with an
 * obj folder.
 */
using System.Runtime.CompilerServices;

namespace Fernhallow.Tests;

/// <summary>Code is read more often than written: no line runs off the screen.</summary>
public sealed class LineLength : IContentCheck
{
    private const int Longest = 140;

    public IEnumerable<string> Faults()
    {
        var written = Directory.EnumerateFiles(Folder(), "*.cs", SearchOption.AllDirectories)
            .Where(static f => !f.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"));
        foreach (var file in written)
        {
            foreach (var (at, line) in File.ReadAllLines(file).Index())
            {
                if (line.Length > Longest) yield return $"{file}({at + 1}): {line.Length} characters, of {Longest} at most";
            }
        }
    }

    /// <summary>
    /// The compiler passes this file's own path; the first ".." drops the file name and the other
    /// three climb out of tests to src.
    /// </summary>
    private static string Folder([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(here, "../../../../src"));
}
