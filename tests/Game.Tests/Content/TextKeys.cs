/*
 * Checks the text tables and the keys that the code uses. FindErrors first finds out which
 * languages count, then checks the language table and each row of texts, collecting the keys with
 * their places on the way. The keys from the code are compared last, because they need the
 * complete collection. Tokens extracts the placeholders of a text, IsKnown checks whether they
 * refer to something, and Family helps to tell keys from other literals.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Checks that the texts named in the code exist, and that they are complete in all languages.</summary>
public sealed partial class TextKeys : IContentCheck
{
    /// <summary>Texts in the code that look like keys but aren't.</summary>
    private static readonly string[] _noKeys = ["CCPA_OptOut", "LANGUAGE_CODE", "MENU_CLOSE", "MENU_OPEN"];

    public IEnumerable<string> FindErrors()
    {
        var rows = TextRows.All.ToArray();
        // A language counts only if more than half of the rows have a text in it: with 100 rows,
        // 51 are needed. A language that was just begun thus doesn't cause an error for each row.
        // The first one that counts is the reference for placeholders.
        string[] languages = [.. Localization.Instance.indexLanguage!.Language.Select(static l => l.languageHeader)
            .Where(l => rows.Count(r => r.Find(l) is { Length: > 0 }) > rows.Length / 2)];
        foreach (var row in CsvFile.Read(Path.Combine(GameContent.Folder, "texts", "_languages.csv")).Rows)
        {
            if (row.Text("languageDirection") is not (
                "ltr" or "rtl")) yield return $"{row.SourceLocation}: languageDirection: neither ltr nor rtl";
            foreach (var column in (string[])["fontTTF", "fontSdf"])
            {
                if (Resources.Load<FontAsset>(FontPath.OfFont(row.Text(column))) == null)
                    yield return $"{row.SourceLocation}: {column}: there is no such font";
            }
            foreach (var column in (string[])["languageCode", "languageHeader", "languageEnName", "languageOrig"])
            {
                if (row.Text(column).Length == 0) yield return $"{row.SourceLocation}: {column}: it is empty";
            }
        }
        var keys = new Dictionary<string, string>(StringComparer.Ordinal); // keys with their places
        foreach (var row in rows)
        {
            var key = row.Text("Key");
            // TryAdd keeps the first place of a key, so the error for a duplicate can name both
            // places.
            if (key.Length == 0) yield return $"{row.SourceLocation}: Key: it is empty";
            else if (!keys.TryAdd(key,
                row.SourceLocation)) yield return $"{row.SourceLocation}: there is a text \"{key}\" already, at {keys[key]}";
            var first = Tokens(row.Text(languages[0]));
            foreach (var language in languages)
            {
                if (row.Find(language) is not { Length: > 0 } text)
                {
                    yield return $"{row.SourceLocation}: {language}: \"{key}\" has no text, so the game can't offer the language";
                    // Without this, an empty text would also be reported for each missing
                    // placeholder.
                    continue;
                }
                if (text.Contains(
                    '\'')) yield return $"{row.SourceLocation}: {language}: the apostrophe must be curly (’)";
                // "coin|coins" contains two forms, and each must have all placeholders.
                foreach (var tokens in text.Split('|').Select(Tokens))
                {
                    // Sets are compared in both directions, so the order of placeholders and their
                    // repetition within a form don't matter.
                    foreach (var token in first.Except(tokens)) yield return $"{row.SourceLocation}: {language}: {token} is missing";
                    foreach (
                        var token in tokens.Except(first)) yield return $"{row.SourceLocation}: {language}: {languages[0]} has no {token}";
                }
            }
            foreach (var token in first.Where(static t => !IsKnown(t))) yield return $"{row.SourceLocation}: {token} is unknown";
        }
        // Texts that are passed to a label must exist. Other literals count as keys if they look like the existing ones.
        var shown = CodeText.All.Where(static t => t is { Type: "Ui", Member: "Key" } or { Member: "set_key" }
            or { Type: "Localization", Member: "Get" or "GetFormat" or "GetPlural" }).Select(static t => t.Text);
        // If "RESOURCE_WOOD" is a key, "RESOURCE_WOD" in the code counts as a mistyped key, while
        // a literal with an unknown first word is ignored.
        var families = keys.Keys.Select(Family).ToHashSet();
        // Names of sounds can look like keys, too, so those that the audio database knows are left
        // out.
        var chosen = CodeText.AllTexts().Where(w => Key().IsMatch(w) && families.Contains(Family(w))
            && !_noKeys.Contains(w) && AudioDatabase.GetAudioByAudioName(w) == null);
        foreach (var key in shown.Union(chosen).Where(k => !keys.ContainsKey(k)))
            yield return $"{SourceFiles.FindInCode(key)}: there is no text \"{key}\"";
    }

    /// <summary>
    /// The set holds each placeholder once, with its braces.
    /// </summary>
    private static HashSet<string> Tokens(string text) => [.. Token().Matches(text).Select(static m => m.Value)];

    /// <summary>
    /// The character after the brace decides: "{%NAME}" needs a text with the key NAME, and
    /// "{$a:b}" needs the saved variable b in the collection a. Anything else must be a number,
    /// such as "{0}" or "{$1}".
    /// </summary>
    private static bool IsKnown(string token) => token[1] switch
    {
        '%' => Localization.KeyExist(token[2..^1]),
        '$' when token.Contains(':') => token[2..^1].Split(':') is [var collection, var name]
            && SaveManager.GetPersistentVariableBase(collection, name) != null,
        _ => int.TryParse(token.Trim('{', '$', '}'), out _),
    };

    /// <summary>Returns the first word of a key, which names its window or subject.</summary>
    private static string Family(string key) => key.Split('_')[0];

    [GeneratedRegex(@"\{[^{}]*\}|[{}]")]
    private static partial Regex Token();

    /// <summary>
    /// Requires at least one underscore and a first word of letters only, so plain words never
    /// count as keys.
    /// </summary>
    [GeneratedRegex(@"^[A-Za-z]+(_[A-Za-z0-9]+)+$")]
    private static partial Regex Key();
}
