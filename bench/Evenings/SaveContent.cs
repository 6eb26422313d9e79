using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>What a saved state says of itself, whatever its file is called.</summary>
/// <param name="History">The moments that led to it, and itself as the last one. "12.3" is the third time that evening 12 was
/// saved.</param>
/// <param name="Replaced">Those of villages that the player gave up for this one.</param>
/// <param name="AnnouncedIds">What lay beside it, and the player had been told of.</param>
/// <param name="KnownIds">What this village itself had heard of that.</param>
/// <param name="Size">Of the village.</param>
/// <param name="IsOld">From a version that kept its village in a database.</param>
/// <param name="HasWriteCount">The very first ones did not count how often they had written.</param>
internal sealed record SaveContent(
    string[] History, string[] Replaced, string[] AnnouncedIds, string[] KnownIds, int Size, bool IsOld = false, bool HasWriteCount = true)
{
    internal string SaveId => History[^1];

    internal string Evening => EveningOf(SaveId);

    /// <summary>The last moment of another evening.</summary>
    internal string? Origin => History.LastOrDefault(m => EveningOf(m) != Evening) ?? Replaced.LastOrDefault();

    /// <summary>What is in a database counts as older than all others.</summary>
    internal int Day => int.Parse(Evening.TrimEnd('b'), CultureInfo.InvariantCulture) - (IsOld ? 1000 : 0);

    internal IEnumerable<string> All => History.Concat(Replaced);

    /// <summary>Whoever plays this one misses nothing of the other, or doesn't want it.</summary>
    internal bool Includes(SaveContent other) => All.Contains(other.SaveId);

    public bool Equals(SaveContent? other) => other?.SaveId == SaveId;

    public override int GetHashCode() => SaveId.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => SaveId;

    internal static string EveningOf(string saveId) => saveId[..saveId.IndexOf('.', StringComparison.Ordinal)];
}
