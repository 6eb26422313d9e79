using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Name of a saved state: the run of the game that has saved it, as in "2026-12-30 19.02.11 a3f9c2", and the number of saves in this run.
/// If the game stays open overnight, each day counts as a run of its own. Databases of the first versions are named after their content and
/// have no number.
/// </summary>
internal readonly record struct StateName(string Start, int Count) : IComparable<StateName>
{
    private const string TimeForm = "yyyy-MM-dd HH.mm.ss";

    /// <summary>Time at which the run began. Null for the first versions, which are older than all others.</summary>
    internal DateTime? Time => Start.Length > TimeForm.Length
        && DateTime.TryParseExact(Start[..TimeForm.Length], TimeForm, CultureInfo.InvariantCulture, default, out var time) ? time : null;

    /// <summary>Returns the name of a new run. It is later than all given names, even if the clock is wrong.</summary>
    internal static StateName Next(IEnumerable<StateName> earlier)
    {
        var (last, now) = (earlier.Max(static n => n.Time), Engine.Time.Device.GetLocalNow().DateTime);
        var next = last >= now.AddSeconds(-1) ? last.Value.AddSeconds(1) : now;
        return new StateName($"{next.ToString(TimeForm, CultureInfo.InvariantCulture)} {Guid.NewGuid().ToString("N")[..6]}", 0);
    }

    /// <summary>Compares two names by time. The first versions have no time, so they keep their order.</summary>
    public int CompareTo(StateName other)
    {
        if (Time == null || other.Time == null) return Nullable.Compare(Time, other.Time);
        var order = string.CompareOrdinal(Start, other.Start);
        return order == 0 ? Count.CompareTo(other.Count) : order;
    }

    public override string ToString() => Time == null ? Start : string.Create(CultureInfo.InvariantCulture, $"{Start} {Count:000000}");
}
