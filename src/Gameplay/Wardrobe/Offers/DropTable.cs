namespace Fernhallow;

/// <summary>
/// Selects random entries according to their weights. Entries with <see cref="DropState.Always"/> are selected first, whatever their weight
/// is. All other entries need a weight above 0.
/// </summary>
/// <param name="count">Number of entries to select, if there are enough.</param>
public sealed class DropTable(int count)
{
    private readonly List<IDropTableEntry> _entries = [];

    /// <summary>Selects random entries from a pool, each of them at most once.</summary>
    /// <param name="excluded">Ids of the entries that must not be selected.</param>
    public static List<T> Draw<T>(IEnumerable<T> pool, int count, Func<T, double> weigh,
        IReadOnlyCollection<string>? excluded = null) where T : IDropTableEntry
    {
        var table = new DropTable(count);
        foreach (var entry in pool)
        {
            (entry.Drop.Unique, entry.Drop.Enabled) = (true, true);
            if (excluded?.Contains(entry.EntryId) != true) table.Add(entry, weigh(entry));
        }
        return [.. table.Draw().Cast<T>()];
    }

    public void Add(IDropTableEntry entry, double weight)
    {
        (entry.Weight, entry.Drop.Table) = (weight, this);
        _entries.Add(entry);
    }

    /// <summary>
    /// Selects random entries from the whole table. Entries that are not <see cref="DropState.Unique"/> can be selected several times.
    /// </summary>
    public List<IDropTableEntry> Draw()
    {
        foreach (var entry in _entries) entry.Drop.RaiseBefore(entry);
        var drawn = _entries.FindAll(static e => e.Drop is { Enabled: true, Always: true });
        foreach (var entry in drawn) entry.Drop.RaiseDrawn(entry);
        var left = _entries.FindAll(static e => e.Drop is { Enabled: true, Always: false });
        while (drawn.Count < count && Pick(left) is var at and >= 0)
        {
            var entry = left[at];
            drawn.Add(entry);
            entry.Drop.RaiseDrawn(entry);
            if (entry.Drop.Unique) left.RemoveAt(at);
        }
        foreach (var entry in _entries) entry.Drop.RaiseAfter(entry);
        return drawn;
    }

    /// <summary>
    /// Returns a line for the log with the type and weight of an entry, and with three flags: unique, always selected, and enabled.
    /// </summary>
    internal static string Describe(IDropTableEntry entry, int indentationlevel)
    {
        var (drop, indent) = (entry.Drop, new string(' ', 4 * indentationlevel));
        var flags = $"{Bit(drop.Unique)} {Bit(drop.Always)} {Bit(drop.Enabled)}";
        return $"{indent}{entry.GetType().Name} {entry.Weight.ToString(NumberText.Culture)} {flags}";

        static int Bit(bool flag) => flag ? 1 : 0;
    }

    private static int Pick(List<IDropTableEntry> entries)
    {
        var sum = entries.Sum(static e => e.Weight);
        if (sum <= 0) return -1;
        var value = Dice.Unit() * sum;
        var last = -1;
        for (var i = 0; i < entries.Count; i++)
        {
            if (entries[i].Weight <= 0) continue;
            last = i;
            if ((value -= entries[i].Weight) < 0) return i;
        }
        return last; // reached only because of rounding errors
    }
}
