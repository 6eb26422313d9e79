using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>What a saved state says of itself, whatever its file is called.</summary>
/// <param name="Past">The moments that led to it, and itself as the last one. "12.3" is the third time that evening 12 was saved.</param>
/// <param name="Replaced">Those of villages that the player gave up for this one.</param>
/// <param name="Heard">What lay beside it, and the player had been told of.</param>
/// <param name="Knows">What this village itself had heard of that.</param>
/// <param name="Size">Of the village.</param>
/// <param name="IsOld">From a version that kept its village in a database.</param>
/// <param name="Counts">The very first ones did not count how often they had written.</param>
internal sealed record SavedEvening(
    string[] Past, string[] Replaced, string[] Heard, string[] Knows, int Size, bool IsOld = false, bool Counts = true)
{
    internal string Moment => Past[^1];

    internal string Evening => EveningOf(Moment);

    /// <summary>The last moment of another evening.</summary>
    internal string? Origin => Past.LastOrDefault(m => EveningOf(m) != Evening) ?? Replaced.LastOrDefault();

    /// <summary>What is in a database counts as older than all others.</summary>
    internal int Day => int.Parse(Evening.TrimEnd('b'), CultureInfo.InvariantCulture) - (IsOld ? 1000 : 0);

    internal IEnumerable<string> All => Past.Concat(Replaced);

    /// <summary>Whoever plays this one misses nothing of the other, or doesn't want it.</summary>
    internal bool Holds(SavedEvening other) => All.Contains(other.Moment);

    public bool Equals(SavedEvening? other) => other?.Moment == Moment;

    public override int GetHashCode() => Moment.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => Moment;

    internal static string EveningOf(string moment) => moment[..moment.IndexOf('.', StringComparison.Ordinal)];
}
