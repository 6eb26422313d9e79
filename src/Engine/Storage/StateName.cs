using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>What a state is called: its start, as in "2026-12-30 19.02.11 a3f9c2", and how often that had saved. One of the first versions
/// is called by what is in it, and has no number.</summary>
internal readonly record struct StateName(string Start, int Count) : IComparable<StateName>
{
    private const string TimeForm = "yyyy-MM-dd HH.mm.ss";

    /// <summary>Null for the first versions, which are older than all others.</summary>
    internal DateTime? Time => Start.Length > TimeForm.Length
        && DateTime.TryParseExact(Start[..TimeForm.Length], TimeForm, CultureInfo.InvariantCulture, default, out var time) ? time : null;

    /// <summary>A start that sorts behind all these, whatever the clock says.</summary>
    internal static StateName Next(IEnumerable<StateName> earlier)
    {
        var (last, now) = (earlier.Max(static n => n.Time), Engine.Time.Device.GetLocalNow().DateTime);
        var next = last >= now.AddSeconds(-1) ? last.Value.AddSeconds(1) : now;
        return new StateName($"{next.ToString(TimeForm, CultureInfo.InvariantCulture)} {Guid.NewGuid().ToString("N")[..6]}", 0);
    }

    /// <summary>By time. Those of the first versions stay as they lie there.</summary>
    public int CompareTo(StateName other)
    {
        if (Time == null || other.Time == null) return Nullable.Compare(Time, other.Time);
        var order = string.CompareOrdinal(Start, other.Start);
        return order == 0 ? Count.CompareTo(other.Count) : order;
    }

    public override string ToString() => Time == null ? Start : string.Create(CultureInfo.InvariantCulture, $"{Start} {Count:000000}");
}
