using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>The files that are edited, as far as the repository is there: tests may also run far from it, with copies of all that they
/// need. What is wrong is told with such a file and its line, so that links of editors and terminals open it.</summary>
internal static partial class SourceFiles
{
    private static readonly string _map = Path.Combine(GameContent.Folder, "map", "village.txt");

    private static readonly string? _root =
        SourceFile.Of(_map) is var map && map != _map ? Path.GetFullPath(Path.Combine(map, "../../..")) : null;

    /// <summary>Every file by its name, unless others are called the same.</summary>
    private static readonly Dictionary<string, string> _files = _root == null ? [] : ((string[])["content", "src"])
        .SelectMany(static f => Directory.EnumerateFiles(Path.Combine(_root, f), "*.*", SearchOption.AllDirectories))
        .Where(static f => !IsMade(f)).GroupBy(static f => Path.GetFileName(f)).Where(static g => g.Count() == 1)
        .ToDictionary(static g => g.Key, static g => g.First());

    /// <summary>Who asks for it looks at what no copy has. Without it there is nothing to be found out, and the test is skipped.</summary>
    public static string Root
    {
        get
        {
            Assert.SkipWhen(_root == null, "The repository isn't here.");
            return _root;
        }
    }

    /// <summary>Made by the build.</summary>
    public static bool IsMade(string file) =>
        Path.GetRelativePath(_root!, file).Split(Path.DirectorySeparatorChar).Any(static f => f is "obj" or "bin");

    /// <summary>A fault that begins with a file's name gets its whole path.</summary>
    public static string Link(string error) =>
        FileName().Match(error) is { Success: true, Value: var name } && _files.TryGetValue(name, out var path)
            ? path + error[name.Length..] : error;

    /// <summary>File and line, by what the line begins with; the file alone where no line does.</summary>
    public static string Line(string name, string beginning)
    {
        if (!_files.TryGetValue(name, out var path)) return name;
        var at = Array.FindIndex(File.ReadAllLines(path), l =>
            l.StartsWith(beginning, StringComparison.Ordinal) && (l.Length == beginning.Length || l[beginning.Length] is ' ' or ','));
        return at < 0 ? path : $"{path}({at + 1})";
    }

    /// <summary>Where a text stands in the code, whatever is done with it there.</summary>
    public static string FindInCode(string text) => _files.Values.Where(static f => f.EndsWith(".cs", StringComparison.Ordinal))
        .Select(f => (File: f, Line: Array.FindIndex(File.ReadAllLines(f), l => l.Contains($"\"{text}\"", StringComparison.Ordinal))))
        .Where(static f => f.Line >= 0).Select(static f => $"{f.File}({f.Line + 1})").FirstOrDefault("src");

    /// <summary>Where a sound's score begins.</summary>
    public static string FindScore(string sound) => _files.Keys.Where(static n => n.EndsWith(".txt", StringComparison.Ordinal))
        .Select(n => Line(n, "sound " + sound.Replace("Knock_", ""))).FirstOrDefault(static p => p.EndsWith(')')) ?? "content/sounds";

    [GeneratedRegex(@"^[\w-]+\.\w+")]
    private static partial Regex FileName();
}
