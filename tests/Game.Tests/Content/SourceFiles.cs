using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>
/// Finds the edited source files, so that errors link to them with file and line. The repository may be missing, as tests can also run
/// elsewhere with copies of all files that they need.
/// </summary>
internal static partial class SourceFiles
{
    private static readonly string _map = Path.Combine(GameContent.Folder, "map", "village.txt");

    private static readonly string? _root =
        SourceFile.Of(_map) is var map && map != _map ? Path.GetFullPath(Path.Combine(map, "../../..")) : null;

    /// <summary>Paths of all files by name. Names that occur more than once are left out.</summary>
    private static readonly Dictionary<string, string> _files = _root == null ? [] : ((string[])["content", "src"])
        .SelectMany(static f => Directory.EnumerateFiles(Path.Combine(_root, f), "*.*", SearchOption.AllDirectories))
        .Where(static f => !IsGenerated(f)).GroupBy(static f => Path.GetFileName(f)).Where(static g => g.Count() == 1)
        .ToDictionary(static g => g.Key, static g => g.First());

    /// <summary>Root folder of the repository. A test that needs it is skipped if the repository isn't there.</summary>
    public static string Root
    {
        get
        {
            Assert.SkipWhen(_root == null, "The repository isn't here.");
            return _root;
        }
    }

    /// <summary>Whether the build has generated a file.</summary>
    public static bool IsGenerated(string file) =>
        Path.GetRelativePath(_root!, file).Split(Path.DirectorySeparatorChar).Any(static f => f is "obj" or "bin");

    /// <summary>If the error begins with the name of a file, replaces the name with the complete path.</summary>
    public static string Link(string error) =>
        FileName().Match(error) is { Success: true, Value: var name } && _files.TryGetValue(name, out var path)
            ? path + error[name.Length..] : error;

    /// <summary>Returns the file and the line that begins with a text; only the file if there is no such line.</summary>
    public static string Line(string name, string beginning)
    {
        if (!_files.TryGetValue(name, out var path)) return name;
        var at = Array.FindIndex(File.ReadAllLines(path), l =>
            l.StartsWith(beginning, StringComparison.Ordinal) && (l.Length == beginning.Length || l[beginning.Length] is ' ' or ','));
        return at < 0 ? path : $"{path}({at + 1})";
    }

    /// <summary>Returns the place of a text in the code.</summary>
    public static string FindInCode(string text) => _files.Values.Where(static f => f.EndsWith(".cs", StringComparison.Ordinal))
        .Select(f => (File: f, Line: Array.FindIndex(File.ReadAllLines(f), l => l.Contains($"\"{text}\"", StringComparison.Ordinal))))
        .Where(static f => f.Line >= 0).Select(static f => $"{f.File}({f.Line + 1})").FirstOrDefault("src");

    /// <summary>Returns the place where a sound's score begins.</summary>
    public static string FindScore(string sound) => _files.Keys.Where(static n => n.EndsWith(".txt", StringComparison.Ordinal))
        .Select(n => Line(n, "sound " + sound.Replace("Knock_", ""))).FirstOrDefault(static p => p.EndsWith(')')) ?? "content/sounds";

    [GeneratedRegex(@"^[\w-]+\.\w+")]
    private static partial Regex FileName();
}
