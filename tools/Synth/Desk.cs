namespace Fernhallow.Tools;

/// <summary>
/// Hands out what is to be played, the longest first, and no more at once than fits into the memory that a small machine can spare.
/// </summary>
public sealed class Desk(IEnumerable<Score> scores, long room)
{
    private readonly List<Score> _waiting = [.. scores.OrderByDescending(static s => s.Memory)];
    private readonly Dictionary<Score, long> _taken = [];

    /// <summary>Waits until there is room for one of them; null when all were handed out.</summary>
    public Score? Next()
    {
        lock (_waiting)
        {
            while (_waiting.Count > 0)
            {
                var free = room - _taken.Values.Sum();
                var next = _taken.Count == 0 ? 0 : _waiting.FindIndex(s => s.Memory <= free); // what fits nowhere is played alone
                if (next >= 0)
                {
                    var score = _waiting[next];
                    _waiting.RemoveAt(next);
                    _taken[score] = score.Memory;
                    return score;
                }
                Monitor.Wait(_waiting);
            }
            return null;
        }
    }

    /// <summary>It only has to be written, for which a third of the memory will do.</summary>
    public void IsPlayed(Score score)
    {
        lock (_waiting)
        {
            _taken[score] = score.Memory / 3;
            Monitor.PulseAll(_waiting);
        }
    }

    public void Done(Score score)
    {
        lock (_waiting)
        {
            _taken.Remove(score);
            Monitor.PulseAll(_waiting);
        }
    }
}
