using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Replaces the tokens in a text with other texts, saved variables, global variables or numbered arguments.</summary>
internal static partial class TextTokens
{
    /// <summary>Limit for texts that contain themselves. Without it, replacing their tokens would never end.</summary>
    private const int MaxPasses = 32;

    /// <summary>Limit for texts that contain themselves twice. Their length doubles with each pass.</summary>
    private const int MaxLength = 10_000;

    private const string SubstituteVariableRegexString =
        @"(?:{%([^{}%\s]+)})|(?:{\$([a-f0-9]{8}(?:-[a-f0-9]{4}){3}-[a-f0-9]{12})}|"
        + @"(?:{\$(([^{:}\$\s]+):([^{:}\$\s]+)))})|(?:{\$(?!\d)([^{:}\$\s]+)})|(?:{\$(\d+)})";

    /// <param name="textOf">Returns the text of another key, or null if the key is unknown.</param>
    internal static string Fill(string input, Func<string, string?> textOf, IReadOnlyList<string> variables)
    {
        if (!input.Contains('{')) return input;
        var matches = Pattern().Matches(input);
        if (matches.Count == 0) return input;
        var filled = new StringBuilder(input, 1024);
        var resolved = false;
        for (var pass = 0; matches.Count > 0; pass++)
        {
            if (pass == MaxPasses || filled.Length > MaxLength)
            {
                Log.Warning($"The text refers to itself: {input}");
                break;
            }
            foreach (var match in matches.DistinctBy(static m => m.Value))
            {
                var value = ValueOf(match, textOf, variables);
                if (value != null) resolved = true;
                filled.Replace(match.Value, value ?? Unresolved(match));
            }
            matches = Pattern().Matches(filled.ToString());
        }
        return resolved ? filled.ToString() : input;
    }

    private static string? ValueOf(Match match, Func<string, string?> textOf, IReadOnlyList<string> variables)
    {
        if (match.Groups[1].Success) return textOf(match.Groups[1].Value);
        if (match.Groups[2].Success) return TokenValues.ById(match.Groups[2].Value);
        if (match.Groups[3].Success) return TokenValues.ByName(match.Groups[4].Value, match.Groups[5].Value);
        if (match.Groups[6].Success) return TokenValues.Global(match.Groups[6].Value);
        return int.TryParse(match.Groups[7].Value, CultureInfo.InvariantCulture, out var number) && number >= 1 && number <= variables.Count
            ? variables[number - 1]
            : null;
    }

    private static string Unresolved(Match match) => $"[{match.Value[1..^1]}]";

    [GeneratedRegex(SubstituteVariableRegexString)]
    private static partial Regex Pattern();
}
