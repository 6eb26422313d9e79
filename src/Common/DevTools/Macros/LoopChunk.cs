namespace Fernhallow;

/// <summary>A part of a macro that can be played several times.</summary>
public sealed class LoopChunk
{
    /// <summary>The line that begins it.</summary>
    public int index { get; init; }

    /// <summary>How often it is still repeated.</summary>
    public int loops { get; set; }
    public int maxLoops { get; init; }

    /// <summary>Null behind the last mark.</summary>
    public IReadOnlyList<string>? actions { get; init; }
    public bool isLoop { get; init; }

    /// <summary>After it the first part comes again.</summary>
    public bool getBack { get; set; }

    internal int Length => actions?.Count ?? 0;

    public override string ToString() => $"index: {index}, actions: {string.Join(", ", actions ?? [])}";

    /// <summary>Cuts a macro at its lines with "While" and "End".</summary>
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
