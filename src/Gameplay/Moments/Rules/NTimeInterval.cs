namespace Fernhallow;

/// <summary>
/// Times of day at which an activity may appear. The day is divided into numbered blocks of equal length. Without any block, the activity
/// never appears.
/// </summary>
public sealed class NTimeInterval
{
    public NTimeInterval() { }

    public NTimeInterval(IEnumerable<NTimeIntervalElement> intervals) => this.intervals = [.. intervals];

    public List<NTimeIntervalElement> intervals { get; } = [];

    public bool TimeInRange(DateTime dateTime)
    {
        var config = NTimeManager.Config;
        return BlockInRange((int)dateTime.TimeOfDay.TotalSeconds / config.blockDuration % config.dayDuration);
    }

    public bool BlockInRange(int blockIndex) => intervals.Exists(i => i.HasBlockInRange(blockIndex));

    /// <summary>Returns the blocks of all ranges. A block that belongs to two ranges is listed twice.</summary>
    public List<int> GetAllBlocks() => [.. intervals.SelectMany(static i => i.GetBlocks())];

    /// <summary>Adds or removes one block, and combines adjacent blocks into ranges again.</summary>
    public void SetBlockState(int blockIndex, bool state)
    {
        var blocks = GetAllBlocks();
        if (state) blocks.Add(blockIndex);
        else blocks.Remove(blockIndex);
        blocks.Sort();
        intervals.Clear();
        for (int first = 0, i = 0; i < blocks.Count; i++)
        {
            if (i + 1 < blocks.Count && blocks[i + 1] == blocks[i] + 1) continue;
            intervals.Add(new NTimeIntervalElement(new IntRange(blocks[first], blocks[i])));
            first = i + 1;
        }
    }
}

/// <summary>Range of successive time blocks of a day, including the last one.</summary>
public sealed class NTimeIntervalElement
{
    private readonly IntRange executionRange;
    private readonly List<eDayPeriods> belongPeriods;

    public NTimeIntervalElement(IntRange executionRange)
    {
        this.executionRange = executionRange;
        belongPeriods = [.. GetBlocks().Select(NTimeManager.Config.GetPeriobByBlockIndex).Distinct()];
    }

    public IntRange ExecutionRange => executionRange;

    /// <summary>Periods of the day that the range touches.</summary>
    public IReadOnlyList<eDayPeriods> BelogPeriods => belongPeriods;

    public bool HasBlockInRange(int blockIndex) => executionRange.InRange(blockIndex);

    public IEnumerable<int> GetBlocks() => Enumerable.Range(executionRange.start, Math.Max(0, executionRange.Lenght + 1));

    public override string ToString() =>
        $"{string.Join(", ", belongPeriods)}: {executionRange.Lenght} ({executionRange.start}-{executionRange.end})";
}
