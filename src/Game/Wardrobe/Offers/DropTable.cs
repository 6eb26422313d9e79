namespace Fernhallow.Wardrobe;

/// <summary>Draws by lot, each thing once: the heavier the likelier, what weighs nothing never.</summary>
public static class DropTable
{
    /// <param name="excluded">Ids that take no part.</param>
    public static List<T> Draw<T>(IEnumerable<T> pool, int count, Func<T, double> weigh,
        IReadOnlyCollection<string>? excluded = null) where T : IDropTableEntry
    {
        var left = new List<T>();
        foreach (var entry in pool)
        {
            if (excluded?.Contains(entry.EntryId) == true) continue;
            entry.Weight = weigh(entry);
            left.Add(entry);
        }
        var drawn = new List<T>();
        while (drawn.Count < count && Pick(left) is var at and >= 0)
        {
            drawn.Add(left[at]);
            left.RemoveAt(at);
        }
        return drawn;
    }

    private static int Pick<T>(List<T> entries) where T : IDropTableEntry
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
        return last; // the very end of the last one
    }
}
