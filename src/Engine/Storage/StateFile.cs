using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow.Engine;

/// <summary>
/// File with a saved state. Its name also contains the state on which its run of the game is based, as in "2026-12-30 19.02.11 a3f9c2
/// 000042 after 2026-12-29 18.40.05 71b0aa 000017.save". The words "instead of" in place of "after" mean that the run has begun a new save,
/// to which the other state doesn't belong.
/// </summary>
/// <param name="Name">Null for a database of the first versions that can't be read at the moment.</param>
/// <param name="Origin">State on which this state is based. Null for the very first state.</param>
internal sealed partial record StateFile(string Path, StateName? Name, StateName? Origin = null, bool IsNewSave = false)
{
    internal const string Extension = ".save";

    private const string Start = @"[0-9]{4}-[0-9]{2}-[0-9]{2} [0-9]{2}\.[0-9]{2}\.[0-9]{2} [0-9a-f]{3}([0-9a-f]{3})?";
    private const string Count = "[0-9]{6,9}";
    private const string Old = @"preferences\.db [0-9a-f]{6}";

    /// <summary>Whether the file still has the name that the game has given it.</summary>
    internal bool IsOriginal => System.IO.Path.GetFileName(Path) == ToString();

    internal string DisplayName => $"{Name}";

    /// <summary>
    /// Returns the state file for a path, or null if the name is not that of a state. Copies that were renamed by a file manager are
    /// recognised, too.
    /// </summary>
    internal static StateFile? At(string path)
    {
        var file = System.IO.Path.GetFileName(path);
        // Hidden files that macOS adds are ignored. Their names begin with a dot.
        if (file.StartsWith('.') || Form().Match(file) is not { Success: true } form) return null;
        var name = new StateName(form.Groups["start"].Value, NumberIn("count"));
        if (name.Time is not { Year: < 9999 }) return null; // ignores names with the last possible year, because no later name could follow
        StateName? origin = form.Groups["origin"].Success ? new StateName(form.Groups["origin"].Value, NumberIn("last")) : null;
        return new StateFile(path, name, origin, form.Groups["how"].Value == "instead of");

        int NumberIn(string group) => int.TryParse(form.Groups[group].Value, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    public override string ToString() =>
    $"{Name}{(Origin == null ? "" : IsNewSave ? $" instead of {Origin}" : $" after {Origin}")}{Extension}";

    [GeneratedRegex(
        $"(?<start>{Start}) (?<count>{Count})( (?<how>after|instead of) ((?<origin>{Start}) (?<last>{Count})|(?<origin>{Old})))?")]
    private static partial Regex Form();
}
