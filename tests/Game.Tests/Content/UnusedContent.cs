using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>
/// Every drawing and every text is there for somebody: code, a table, a clip or a dialogue names it, or code puts its name together. Of
/// such a name only the pieces can be checked, so now and then one slips through.
/// </summary>
public sealed partial class UnusedContent : IContentCheck
{
    private static readonly string[] _users = ["tables", "data", "animations", "dialogues", "save-variables"];

    /// <summary>Texts of the code; of "box-gift/lid" the drawing. The window's icon is named by the program itself.</summary>
    private readonly HashSet<string> _code = [.. CodeText.AllTexts().Select(static w => w.Split('/')[0]), "app-icon"];
    private readonly HashSet<string> _written = [.. _users.SelectMany(static f =>
        Directory.EnumerateFiles(Path.Combine(GameContent.Folder, f), "*", SearchOption.AllDirectories)).SelectMany(Named)];
    private readonly HashSet<string> _words;

    public UnusedContent()
    {
        var enums = GameSetup.Layers.SelectMany(static s => s.GetTypes()).Where(static t => t.IsEnum).SelectMany(Enum.GetNames);
        var animals = _written.Where(static w => w.StartsWith("figure-", StringComparison.Ordinal))
            .Select(static w => w["figure-".Length..]);
        _words = new HashSet<string>([.. _code, .. _written, .. enums, .. animals], StringComparer.OrdinalIgnoreCase);
    }

    public IEnumerable<string> FindErrors()
    {
        var drawings = new AtlasSource(Path.Combine(GameContent.Folder, "art"))
            .List("", typeof(Sprite)).Select(static n => n.Split('/')[0]).Distinct();
        foreach (var name in drawings.Where(n => !IsShown(n))) yield return $"{name}.svg: nobody shows it";
        var composed = Columns.Texts();
        string[] beginnings = [.. _code.Where(static w => w.Length > 2 && w.EndsWith('_'))];
        foreach (var row in TextRows.All)
        {
            var key = row.Text("Key");
            if (_code.Contains(key) || _written.Contains(key) || composed.Contains(key)) continue;
            if (!beginnings.Any(b => key.StartsWith(b, StringComparison.Ordinal) && _words.Contains(key[b.Length..])))
                yield return $"{row.SourceLocation}: nobody says \"{key}\"";
        }
    }

    private static IEnumerable<string> Named(string file)
    {
        var text = File.ReadAllText(file);
        if (file.Contains("animations", StringComparison.Ordinal)) text = Track().Replace(text, ""); // names parts, no drawings
        return Name().Matches(text).Select(static m => m.Value);
    }

    private bool IsShown(string drawing)
    {
        // A single word such as "fence" means something else in a table.
        if (_code.Contains(drawing) || drawing.Contains('-') && _written.Contains(drawing)) return true;
        if (drawing[^2] == '-' && _code.Contains(drawing[..^2])) return true; // one of several
        foreach (var word in _code.Where(static w => w.Length > 2 && w.Contains('-')))
        {
            if (word[0] == '-' && drawing.EndsWith(word, StringComparison.Ordinal) && IsShown(drawing[..^word.Length])) return true;
            if (word[^1] != '-' || !drawing.StartsWith(word, StringComparison.Ordinal)) continue;
            var rest = drawing[word.Length..];
            if (word != "icon-" ? AreWords(rest) : rest.Contains('-') && (IsShown(rest) || AreWords(rest))) return true;
        }
        return false;
    }

    private bool AreWords(string rest) =>
        _words.Contains(rest) || rest.Split('-', 2) is [var first, var second]
            && _words.Contains(first) && (second.Length == 1 || _words.Contains(second));

    [GeneratedRegex(@"(?m)^  \S+")]
    private static partial Regex Track();

    [GeneratedRegex(@"[\w-]+")]
    private static partial Regex Name();
}
