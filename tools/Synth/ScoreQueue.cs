namespace Fernhallow.Tools;

/// <summary>
/// Hands out what is to be played, the longest first, and no more at once than fits into the memory that a small machine can spare.
/// </summary>
public sealed class ScoreQueue(IEnumerable<Score> scores, long room)
{
    private readonly List<Score> _waiting = [.. scores.OrderByDescending(static s => s.MemoryBytes)];
    private readonly Dictionary<Score, long> _reservedBytes = [];

    /// <summary>Waits until there is room for one of them; null when all were handed out.</summary>
    public Score? Next()
    {
        lock (_waiting)
        {
            while (_waiting.Count > 0)
            {
                var free = room - _reservedBytes.Values.Sum();
                // what fits nowhere is played alone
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

    /// <summary>It only has to be written, for which a third of the memory will do.</summary>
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
