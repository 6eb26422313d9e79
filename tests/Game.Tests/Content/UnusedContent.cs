using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>
/// Checks that every drawing and every text is used by the code, a table, a clip or a dialogue. If the code composes a name, only its parts
/// can be compared, so a few unused files aren't found.
/// </summary>
public sealed partial class UnusedContent : IContentCheck
{
    private static readonly string[] _folders = ["tables", "data", "animations", "dialogues", "save-variables"];

    /// <summary>
    /// All texts in the code, without the part behind a slash: "box-gift/lid" becomes "box-gift", the name of the drawing. The program's
    /// icon is added, because no text names it.
    /// </summary>
    private readonly HashSet<string> _code = [.. CodeText.AllTexts().Select(static w => w.Split('/')[0]), "app-icon"];
    private readonly HashSet<string> _contentNames = [.. _folders.SelectMany(static f =>
        Directory.EnumerateFiles(Path.Combine(GameContent.Folder, f), "*", SearchOption.AllDirectories)).SelectMany(Named)];
    private readonly HashSet<string> _words;

    public UnusedContent()
    {
        var enums = GameSetup.Layers.SelectMany(static s => s.GetTypes()).Where(static t => t.IsEnum).SelectMany(Enum.GetNames);
        var animals = _contentNames.Where(static w => w.StartsWith("figure-", StringComparison.Ordinal))
            .Select(static w => w["figure-".Length..]);
        _words = new HashSet<string>([.. _code, .. _contentNames, .. enums, .. animals], StringComparer.OrdinalIgnoreCase);
    }

    public IEnumerable<string> FindErrors()
    {
        var drawings = new AtlasSource(Path.Combine(GameContent.Folder, "art"))
            .List("", typeof(Sprite)).Select(static n => n.Split('/')[0]).Distinct();
        foreach (var name in drawings.Where(n => !IsShown(n))) yield return $"{name}.svg: the game never shows it";
        var composed = Columns.Texts();
        string[] beginnings = [.. _code.Where(static w => w.Length > 2 && w.EndsWith('_'))];
        foreach (var row in TextRows.All)
        {
            var key = row.Text("Key");
            if (_code.Contains(key) || _contentNames.Contains(key) || composed.Contains(key)) continue;
            if (!beginnings.Any(b => key.StartsWith(b, StringComparison.Ordinal) && _words.Contains(key[b.Length..])))
                yield return $"{row.SourceLocation}: the game never uses the text \"{key}\"";
        }
    }

    private static IEnumerable<string> Named(string file)
    {
        var text = File.ReadAllText(file);
        // these lines name parts of a drawing, not drawings
        if (file.Contains("animations", StringComparison.Ordinal)) text = Track().Replace(text, "");
        return Name().Matches(text).Select(static m => m.Value);
    }

    private bool IsShown(string drawing)
    {
        // A single word such as "fence" has other meanings in tables.
        if (_code.Contains(drawing) || drawing.Contains('-') && _contentNames.Contains(drawing)) return true;
        if (drawing[^2] == '-' && _code.Contains(drawing[..^2])) return true; // one of several numbered drawings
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
