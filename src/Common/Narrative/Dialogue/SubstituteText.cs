/*
 * Resolves tokens in rounds: each round finds the distinct tokens in the current text, replaces
 * them through TextOf or ValueOf, and searches again, because an inserted text can contain tokens
 * itself. The loop ends when no token is left. A token without a value becomes a marker in square
 * brackets, which the pattern doesn't match, so it can't keep the loop running.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>
/// Replaces the tokens in the text of a dialogue: "{%KEY}" with a text from the tables, and "{$name}" with a variable of the flowchart.
/// </summary>
public static partial class SubstituteText
{
    public const string SubstituteVariableRegexString = @"(?:{%([^{}%\s]+)%?})|(?:{\$([^{}\$\s]+)})";

    /// <summary>Limit for texts that contain themselves. Without it, their tokens would be replaced for ever.</summary>
    private const int MaxRounds = 32;
    private const int UsualRounds = 5;
    private const int MaxLength = 4000;

    public static string SubstituteVariables(string input, Flowchart? flowchart)
    {
        if (!input.Contains('{')) return input;
        var text = new StringBuilder(input);
        var changed = false;
        for (var round = 0; Pattern().Matches(text.ToString()) is { Count: > 0 } found; round++)
        {
            // A text may take up to 32 rounds, but after five rounds a length above 4000
            // characters is enough to stop, before repeated insertions make it much longer.
            var isEndless = round >= MaxRounds || (round >= UsualRounds && text.Length > MaxLength);
            foreach (var marker in found.Select(static m => (m.Value, Key: m.Groups[1].Value, Variable: m.Groups[2].Value)).Distinct())
            {
                var value = isEndless ? null : marker.Key.Length > 0 ? TextOf(marker.Key) : ValueOf(marker.Variable, flowchart);
                changed = true;
                // Without a value, "{$gold}" becomes "[$gold]". In an endless text this happens to
                // all tokens found.
                text.Replace(marker.Value, value ?? $"[{marker.Value[1]}{marker.Key}{marker.Variable}]");
            }
            if (isEndless) Log.Warning($"The text refers to itself: {input}");
        }
        return changed ? text.ToString() : input;
    }

    private static string? TextOf(string key)
    {
        if (!Localization.HasInstance) Log.Info("No existe un archivo de configuracion de Verbanix!!!!!");
        return Localization.KeyExist(key) ? Localization.Get(key) : null;
    }

    private static string? ValueOf(string name, Flowchart? flowchart)
    {
        // A private variable of the flowchart comes first. A saved one is looked up only if the
        // name contains a lower-case GUID.
        if (flowchart?.Variables.Find(v => v is { Scope: VariableScope.Private } && v.Key == name) is { } variable) return variable.Text;
        if (SaveId().Match(name) is { Success: true } id && SaveManager.ExistPersistentVariable(Guid.Parse(id.Value)))
            return SaveManager.GetPersistentVariableBase(Guid.Parse(id.Value))!.Value;
        return null;
    }

    [GeneratedRegex(SubstituteVariableRegexString)]
    private static partial Regex Pattern();

    [GeneratedRegex("[a-f0-9]{8}(?:-[a-f0-9]{4}){3}-[a-f0-9]{12}")]
    private static partial Regex SaveId();
}
