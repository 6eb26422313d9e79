using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow.Engine;

/// <summary>
/// What a state is called: when the game was started, three signs that tell two such starts apart, and how often it has saved since, as in
/// "2026-12-30 19.02.11 a3f 000042". All but the number is its run. Names sort by time.
/// </summary>
internal static partial class StateName
{
    internal const string Ending = ".save";

    private const string TimeForm = "yyyy-MM-dd HH.mm.ss";

    /// <summary>Also that of a copy to which a file manager has given another one.</summary>
    internal static string Of(string file) => IsState(file) ? Form().Match(Path.GetFileName(file)).Value : OldPreferences.NameOf(file);

    internal static bool IsState(string file) => file.EndsWith(Ending, StringComparison.Ordinal)
        && Form().Match(Path.GetFileName(file)) is { Success: true } name && TimeOf(name.Value) != null;

    internal static string RunOf(string name) => name[..name.LastIndexOf(' ')];

    /// <summary>A run that sorts behind all these, whatever the clock says.</summary>
    internal static string NewRun(IEnumerable<string> earlier)
    {
        var (last, now) = (earlier.Max(TimeOf), Time.Device.GetLocalNow().DateTime);
        var next = last >= now.AddSeconds(-1) ? last.Value.AddSeconds(1) : now;
        return $"{next.ToString(TimeForm, CultureInfo.InvariantCulture)} {Guid.NewGuid().ToString("N")[..3]}";
    }

    private static DateTime? TimeOf(string name) => name.Length > TimeForm.Length
        && DateTime.TryParseExact(name[..TimeForm.Length], TimeForm, CultureInfo.InvariantCulture, default, out var time)
        && time < DateTime.MaxValue.Date ? time : null;

    [GeneratedRegex(@"[0-9]{4}-[0-9]{2}-[0-9]{2} [0-9]{2}\.[0-9]{2}\.[0-9]{2} [0-9a-f]{3} [0-9]{6}")]
    private static partial Regex Form();
}
