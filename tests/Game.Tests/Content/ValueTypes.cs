using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>
/// Checks values against the type of their column or field, such as "int 1..15?", "picture", "resources" or "words:HINT_*".
/// docs/adding-things.md explains these types.
/// </summary>
internal sealed partial class ValueTypes
{
    private readonly Dictionary<string, HashSet<string>> _known = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Func<string, bool>> _named;

    internal ValueTypes() => _named = new(StringComparer.Ordinal)
    {
        ["text"] = static _ => true,
        ["saved"] = static _ => true, // checked by SavedIds
        ["next"] = static _ => true, // the number of the line above plus 1, which Columns checks
        ["int"] = static v => int.TryParse(v, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _),
        ["float"] = static v => float.TryParse(v, NumberStyles.Float, CultureInfo.InvariantCulture, out var n) && float.IsFinite(n),
        ["bool"] = static v => v is "TRUE" or "FALSE",
        ["colour"] = static v => Colour().IsMatch(v),
        ["words"] = Localization.KeyExist,
        ["picture"] = static v => Sprites.Find(v) != null || Sprites.Parts(v).Count > 0,
        ["sound"] = static v => AudioDatabase.GetAudioByAudioName(v) != null,
        ["clip"] = v => Known("clip", static () => Resources.LoadAll<AnimationMachine>("Animations")
            .SelectMany(static m => m.States).Select(static s => s.Name)).Contains(v),
        ["dialogue"] = static v => Resources.Load<Template>($"{FlowchartFile.Folder}/{v}") != null,
        ["speaker"] = static v => Speakers.Find(v) != null,
        ["variable"] = static v => Guid.TryParse(v, out var id) && SaveManager.GetPersistentVariableBase(id) != null,
        ["data"] = static v => Resources.Load<DataAsset>(v) != null,
        ["window"] = v => Known("window", static () => CodeText.All
            .Where(static t => t is { Type: nameof(Ui), Member: nameof(Ui.WindowCanvas) }).Select(static t => t.Text)).Contains(v),
        ["code"] = v => Known("code", static () => CodeText.AllTexts().Concat(CodeText.Constants())).Contains(v),
    };

    /// <summary>Keys of all texts that were checked so far.</summary>
    internal HashSet<string> Texts { get; } = [];

    /// <summary>Checks a value. Returns its errors, or nothing.</summary>
    /// <param name="line">All values of the same line by the names of their columns; null outside of tables.</param>
    /// <param name="kind">Type of the column or field.</param>
    internal IEnumerable<string> FindErrors(string kind, string value, IReadOnlyDictionary<string, string>? line = null)
    {
        var parts = Parts().Match(kind).Groups;
        var (words, isList, end) = (parts[1].Value.Split(' '), parts[2].Length > 0, parts[3].Value);
        if (value.Length > 0)
            return (isList ? value.Split(' ') : [value]).SelectMany(v => words.Select(word => FindError(word, v)).OfType<string>());
        if (end.Length == 0) return ["it is empty"];
        return end[1..].Split('|', StringSplitOptions.RemoveEmptyEntries)
            .Where(w => line != null && (line.GetValueOrDefault(w) is { Length: > 0 } || line.Values.Contains(w)))
            .Select(static w => $"it is empty, but \"{w}\" needs a value here");
    }

    /// <summary>Returns the parts of a column type that are not names of known types.</summary>
    internal IEnumerable<string> Unknown(string kind) => Parts().Match(kind).Groups[1].Value.Split(' ').Where(word =>
        !word.Contains('|') && !IsRange(word) && word.Split(':')[0] is var name && name != "said"
        && !_named.ContainsKey(name) && !File.Exists(TablePath(name.Split('.')[0])) && Column(name).Count == 0);

    private string? FindError(string word, string value)
    {
        if (word.Split("..") is [var minimum, var maximum])
        {
            var number = Number(value);
            return number < Number(minimum) || number > Number(maximum) ? $"\"{value}\" is not within {word}" : null;
        }
        if (word.Contains('|'))
        {
            var fits = word.Split('|').Any(w => w == value || (!Unknown(w).Any() && FindError(w, value) == null));
            return fits ? null : $"\"{value}\" is none of {word.Replace("|", ", ")}";
        }
        var (name, pattern) = word.Split(':') is [var first, var second] ? (first, second) : (word, "*");
        if (name == "said") return IsInTexts(value, pattern) ? null : $"no text in {pattern} contains \"{value}\"";
        if (_named.TryGetValue(name, out var isKnown))
        {
            var composed = Compose(name, pattern, value);
            if (name == "words") Texts.Add(composed);
            if (isKnown(composed)) return null;
            return name is "int" or "float" or "bool" or "colour" ? $"\"{value}\" is no {name}"
                : $"there is no {(name == "words" ? "text" : name)} \"{composed}\"";
        }
        return Column(name).Contains(value) ? null : $"{name} has no \"{value}\"";
    }

    /// <summary>
    /// Inserts a value into a pattern such as "HINT_*", as the code does. If the pattern has only capital letters, the value gets capital
    /// letters, too. Names of sprites get small letters.
    /// </summary>
    internal static string Compose(string name, string pattern, string value) => pattern == "*" ? value
        : pattern.Replace("*", name == "picture" ? value.ToLowerInvariant()
            : pattern.Any(char.IsAsciiLetterLower) ? value : value.Replace('.', '_').ToUpperInvariant());

    /// <summary>Returns the allowed values: those of "table.column", of a table's key, or of "Type.Field" in all data assets.</summary>
    private HashSet<string> Column(string name) => Known(name, () =>
    {
        if (!File.Exists(TablePath(name.Split('.')[0]))) return DataValue.All.Where(v => v.Field == name).Select(static v => v.Text);
        var sheet = CSVDataProcessor.ProcessData(File.ReadAllText(TablePath(name.Split('.')[0])));
        var column = name.Contains('.') ? name[(name.IndexOf('.') + 1)..] : sheet.key!;
        return sheet.rows.Select(r => r.FirstValue(column)).OfType<string>();
    });

    private HashSet<string> Known(string name, Func<IEnumerable<string>> read)
    {
        if (!_known.TryGetValue(name, out var known)) _known[name] = known = [.. read()];
        return known;
    }

    /// <summary>
    /// Whether a text of the game contains the value as one word or as up to four words in a row. Players learn codes from these texts.
    /// </summary>
    private bool IsInTexts(string value, string language) => Known("said " + language, () => TextRows.All
        .SelectMany(r => Spoken(r.Text(language)))).Contains(value);

    private static IEnumerable<string> Spoken(string text)
    {
        var words = Word().Matches(text).Select(static m => SecretWordTable.Normalize(m.Value)).ToArray();
        for (var first = 0; first < words.Length; first++)
        {
            var together = "";
            for (var last = first; last < Math.Min(first + 4, words.Length); last++) yield return together += words[last];
        }
    }

    /// <summary>Whether a word is a range such as "1..15", or "1.." without an upper limit.</summary>
    private static bool IsRange(string word) =>
        word.Split("..") is [_, _] ends && Array.TrueForAll(ends, static e => e.Length == 0 || !double.IsNaN(Number(e)));

    private static double Number(string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : double.NaN;

    private static string TablePath(string table) => Path.Combine(TableFile.Folder, table + ".csv");

    /// <summary>Splits a column type into the names of value types, the "+" of a list, and a condition such as "?" or "!Task".</summary>
    [GeneratedRegex(@"^(.*?)(\+?)(\?|!.+)?$")]
    private static partial Regex Parts();

    [GeneratedRegex("^#([0-9A-Fa-f]{6}|[0-9A-Fa-f]{8})$")]
    private static partial Regex Colour();

    [GeneratedRegex(@"\p{L}+")]
    private static partial Regex Word();
}
