namespace Fernhallow.Tools;

/// <summary>
/// Queue of scores that have to be rendered, the longest first. Scores that are rendered at the same time share a limited amount of memory.
/// </summary>
public sealed class ScoreQueue(IEnumerable<Score> scores, long maxBytes)
{
    private readonly List<Score> _waiting = [.. scores.OrderByDescending(static s => s.MemoryBytes)];
    private readonly Dictionary<Score, long> _reservedBytes = [];

    /// <summary>Waits until there is enough memory for another score, and returns that score. Null when the queue is empty.</summary>
    public Score? Next()
    {
        lock (_waiting)
        {
            while (_waiting.Count > 0)
            {
                var free = maxBytes - _reservedBytes.Values.Sum();
                // a score that needs more than the whole memory is rendered alone
                var next = _reservedBytes.Count == 0 ? 0 : _waiting.FindIndex(s => s.MemoryBytes <= free);
                if (next >= 0)
                {
                    var score = _waiting[next];
                    _waiting.RemoveAt(next);
                    _reservedBytes[score] = score.MemoryBytes;
                    return score;
                }
                Monitor.Wait(_waiting);
            }
            return null;
        }
    }

    /// <summary>Reduces the reserved memory to a third, because a rendered score only has to be written.</summary>
    public void MarkPlayed(Score score)
    {
        lock (_waiting)
        {
            _reservedBytes[score] = score.MemoryBytes / 3;
            Monitor.PulseAll(_waiting);
        }
    }

    public void MarkWritten(Score score)
    {
        lock (_waiting)
        {
            _reservedBytes.Remove(score);
            Monitor.PulseAll(_waiting);
        }
    }
}
