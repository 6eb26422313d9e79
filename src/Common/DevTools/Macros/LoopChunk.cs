namespace Fernhallow;

/// <summary>A part of a macro that can be repeated.</summary>
public sealed class LoopChunk
{
    /// <summary>Index of the line at which the part begins.</summary>
    public int index { get; init; }

    /// <summary>Number of repetitions that are left.</summary>
    public int loops { get; set; }
    public int maxLoops { get; init; }

    /// <summary>Lines of the part. Null if the macro has no lines after its last "While" or "End".</summary>
    public IReadOnlyList<string>? actions { get; init; }
    public bool isLoop { get; init; }

    /// <summary>Whether the macro returns to its first part at the end of this part.</summary>
    public bool getBack { get; set; }

    internal int Length => actions?.Count ?? 0;

    public override string ToString() => $"index: {index}, actions: {string.Join(", ", actions ?? [])}";

    /// <summary>Splits a macro at its lines with "While" and "End".</summary>
    internal static List<LoopChunk> Cut(IReadOnlyList<string> lines)
    {
        int[] marks = [.. Enumerable.Range(0, lines.Count).Where(i => lines[i].Contains("While", StringComparison.Ordinal)
            || lines[i].Contains("End", StringComparison.Ordinal))];
        var chunks = new List<LoopChunk>();
        for (var i = 0; i < marks.Length; i++)
        {
            var (at, isLast) = (marks[i], i == marks.Length - 1);
            var times = lines[at].Split(' ') is [_, { Length: > 0 } count, ..] ? ReplayUtils.ParseInt(count) : 0;
            chunks.Add(new LoopChunk
            {
                index = at, loops = times, maxLoops = times, isLoop = !isLast && lines[at].Contains("While", StringComparison.Ordinal),
                actions = isLast ? null : marks[i + 1] > at + 1 ? [.. lines.Take(marks[i + 1]).Skip(at + 1)] : ["Wait 0"],
            });
        }
        if (marks.Length > 0 && marks[^1] < lines.Count - 1)
        {
            var after = marks[^1] + 1;
            chunks.Add(new LoopChunk { index = after, actions = [.. lines.Skip(after).TakeWhile(static l => l.Length > 0)] });
        }
        var plain = chunks.Zip(chunks.Skip(1)).FirstOrDefault(static p => !p.First.isLoop && !p.Second.isLoop);
        plain.Second?.getBack = true;
        return chunks;
    }
}
