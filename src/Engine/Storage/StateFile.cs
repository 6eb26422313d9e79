using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow.Engine;

/// <summary>
/// A state in its folder. Its name tells from which one its start went on, as in "2026-12-30 19.02.11 a3f9c2 000042 after 2026-12-29
/// 18.40.05 71b0aa 000017.save"; with "instead of", that game was replaced by another one.
/// </summary>
/// <param name="Name">Null while nobody can tell: it is one of the first versions, and can't be read now.</param>
/// <param name="Origin">Null for the first state of all.</param>
internal sealed partial record StateFile(string Path, StateName? Name, StateName? Origin = null, bool IsNewSave = false)
{
    internal const string Extension = ".save";

    private const string Start = @"[0-9]{4}-[0-9]{2}-[0-9]{2} [0-9]{2}\.[0-9]{2}\.[0-9]{2} [0-9a-f]{3}([0-9a-f]{3})?";
    private const string Count = "[0-9]{6,9}";
    private const string Old = @"preferences\.db [0-9a-f]{6}";

    /// <summary>Nothing was done to its name.</summary>
    internal bool IsOriginal => System.IO.Path.GetFileName(Path) == ToString();

    internal string DisplayName => $"{Name}";

    /// <summary>Also of a copy to which a file manager has given another name. Null when it is no state.</summary>
    internal static StateFile? At(string path)
    {
        var file = System.IO.Path.GetFileName(path);
        if (file.StartsWith('.') || Form().Match(file) is not { Success: true } form) return null; // a Mac hides notes of its own beside it
        var name = new StateName(form.Groups["start"].Value, NumberIn("count"));
        if (name.Time is not { Year: < 9999 }) return null; // nothing could come after it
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
