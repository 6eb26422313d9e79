/*
 * Looks up rewards in a table that is read on first use and kept until a restart, and checks daily
 * limits against counts stored in the preferences.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>
/// The rewards of the built-in ad service, by the names of the placements. Each placement also has a limit of ads per day.
/// </summary>
internal static class Placements
{
    private static readonly ResetAtRestart _reset = new(() => _all = null);

    private static Dictionary<string, Placement>? _all;

    internal sealed record Placement(string Reward, int Amount, int PerDay);

    internal static Placement? Find(string name)
    {
        // Names are case-sensitive, and a duplicate name in the table throws here.
        _all ??= TableFile.Read("placements")
            .ToDictionary(static r => r.Text("name"),
                static r => new Placement(r.Text("reward"), r.Int("amount"), r.Int("perDay")), StringComparer.Ordinal);
        return _all.GetValueOrDefault(name);
    }

    /// <summary>
    /// An unknown placement has no limit. With PerDay 3, counts 0 to 2 pass and 3 doesn't.
    /// </summary>
    internal static bool IsUnderCap(string name) => Find(name) is not { } placement || CountWatchedToday(name) < placement.PerDay;

    internal static void Count(string name) => Preferences.Set(Key(name), $"{Today} {CountWatchedToday(name) + 1}");

    private static string Today => Time.Device.GetLocalNow().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    private static string Key(string name) => "Videos_" + name;

    /// <summary>
    /// Text from another day or in another form counts as 0, so the next Count overwrites it with
    /// 1.
    /// </summary>
    private static int CountWatchedToday(string name) =>
        Preferences.GetText(Key(name)).Split(' ') is [var day, var count]
            && day == Today && int.TryParse(count, CultureInfo.InvariantCulture, out var watched) ? watched : 0;
}
