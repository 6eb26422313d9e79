using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>Content of a save. It identifies the save even if the file was renamed.</summary>
/// <param name="History">IDs of all earlier saves on which this one is based, and its own ID at the end. "12.3" is the third save of day
/// 12.</param>
/// <param name="Replaced">IDs of saves of other villages that the player has given up to play this one.</param>
/// <param name="AnnouncedIds">IDs of all saves about which the player was told while they were in the same folder.</param>
/// <param name="KnownIds">The IDs of <paramref name="AnnouncedIds"/> that this village has recorded.</param>
/// <param name="Size">Number of characters of the village's text.</param>
/// <param name="IsOld">Whether an old version wrote the save, into a database.</param>
/// <param name="HasWriteCount">Whether the save counts how often it was written. The very first versions didn't do that.</param>
internal sealed record SaveContent(
    string[] History, string[] Replaced, string[] AnnouncedIds, string[] KnownIds, int Size, bool IsOld = false, bool HasWriteCount = true)
{
    /// <summary>Mark in the IDs of saves from another computer, on which the player went on for a while during the evening.</summary>
    internal const char OtherComputer = 'a';

    /// <summary>Mark at the end of the IDs of saves that an idle game has written.</summary>
    internal const char Idle = 'i';

    internal string SaveId => History[^1];

    /// <summary>ID of the last save that contains something the player has done.</summary>
    internal string PlayedId => History.Last(static id => !id.EndsWith(Idle));

    internal string Evening => EveningOf(SaveId);

    /// <summary>
    /// ID of the last save before this day. On the first day of a village, the last save of the village that the player has given up to
    /// start this one. Null if there is none.
    /// </summary>
    internal string? Origin => History.LastOrDefault(m => EveningOf(m) != Evening) ?? Replaced.LastOrDefault();

    /// <summary>Number of the day on which the save was written. Saves in the old database format count as older than all others.</summary>
    internal int Day => int.Parse(Evening.TrimEnd(OtherComputer, 'b'), CultureInfo.InvariantCulture) - (IsOld ? 1000 : 0);

    /// <summary>Sorts the saves by time. The saves of one day are numbered over all computers.</summary>
    internal (int Day, int Number) Order => (Day, int.Parse(SaveId[(Evening.Length + 1)..].TrimEnd(Idle), CultureInfo.InvariantCulture));

    internal IEnumerable<string> All => History.Concat(Replaced);

    /// <summary>Whether this save continues the other one, or the player has given up the other one to play this village.</summary>
    internal bool Includes(SaveContent other) => All.Contains(other.SaveId);

    public bool Equals(SaveContent? other) => other?.SaveId == SaveId;

    public override int GetHashCode() => SaveId.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => SaveId;

    internal static string EveningOf(string saveId) => saveId[..saveId.IndexOf('.', StringComparison.Ordinal)];
}
