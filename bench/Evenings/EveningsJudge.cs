namespace Fernhallow.Bench;

/// <summary>
/// What a start of the game owes to its player. It knows what each state holds, and neither what their files are called nor what the game
/// thinks of them.
/// </summary>
/// <param name="there">All that lay in the folder.</param>
/// <param name="opened">Null for a new village.</param>
/// <param name="heard">Of what has lain there ever since the player was told of it.</param>
internal sealed class EveningsJudge(LyingEvening[] there, SavedEvening? opened, HashSet<string> heard)
{
    /// <summary>So begins what is no fault, and should be rare.</summary>
    internal const string Surprise = "surprise";

    /// <summary>The latest one opens, or a much larger one that has nothing to do with it and of which the player has not heard.</summary>
    /// <param name="isClockWrong">Then any from which nothing has gone on may be the latest.</param>
    internal string? JudgeOpening(bool isClockWrong)
    {
        var readable = there.Where(static s => s.CanBeRead).Select(static s => s.Saved).Distinct().ToArray();
        if (opened == null) return readable.Length == 0 ? null : $"a new village begins beside {readable[0]}";
        if (readable.FirstOrDefault(s => s != opened && s.Past.Contains(opened.Moment) && Line(s).Contains(opened.Evening)) is { } later)
            return $"{opened} opens, and not {later}, which went on from it";
        if (readable.FirstOrDefault(s => s.Replaced.Contains(opened.Moment) && Line(s).Contains(opened.Evening)) is { } other)
            return $"{opened} opens, and not {other}, for which it was given up";
        if (isClockWrong || there.Any(s => IsOfUnknownOrigin(s) || IsTakenForCopy(s))) return null;

        var ends = readable.Where(s => !readable.Any(t => t != s && t.Holds(s))).ToArray();
        // What can't be read is stood in for by what it came from.
        var latest = ends.MaxBy(s => there.Where(t => t.Saved.Holds(s)).Max(static t => t.Saved.Day))!;
        if (opened != latest)
        {
            // Which of two databases is later nobody can tell, nor what has gone on from what when all between them has left.
            if ((opened.IsOld && latest.IsOld) || latest.Holds(opened)) return null;
            if (opened == ends.MaxBy(static s => s.Day)) return null; // its own last evening is later than what is left of the other one
            var isAkin = opened.Past.Intersect(latest.Past).Any() && Line(opened).Intersect(Line(latest)).Any();
            if (!IsMuchLarger(opened, latest) || isAkin || IsOldNews(opened.Moment, latest))
                return $"{opened} opens, and not {latest}, which is later";
            // The player hears of it, and may know why: whoever goes back to an old version plays what is in its database.
            return !opened.IsOld && (heard.Contains(opened.Moment) || latest.Replaced.Intersect(opened.All).Any())
                ? $"{Surprise}: {opened} opens, and the player has left it for another one" : null;
        }
        var missed = ends.FirstOrDefault(s => IsMuchLarger(s, latest) && !s.All.Intersect(latest.All).Any()
            && !there.Any(t => t.Saved.Holds(s) && HasHeard(t.Saved.Moment)));
        return missed == null ? null : $"{opened} opens, and not {missed}, which is much larger";
    }

    /// <summary>Each village that waits there is told of once.</summary>
    /// <param name="told">Files.</param>
    internal string? JudgeWords(string[] told, bool hasLostAll)
    {
        if (hasLostAll != (opened == null && there.Length > 0)) return hasLostAll ? "a loss is told without one" : "a loss is passed over";
        if (opened == null) return null;

        var named = there.Where(s => told.Contains(s.File)).ToArray();
        if (named.Length < told.Distinct().Count()) return "a file is told of that isn't there";
        var whole = named.Where(static s => s.CanBeRead).Select(static s => s.Saved).ToArray();
        if (named.Length < told.Length || whole.Distinct().Count() < whole.Length) return "one is told of twice at once";
        var parts = named.Where(s => s.CanBeRead && opened.Past.Contains(s.Saved.Moment)).ToArray();
        if (parts.FirstOrDefault(s => Line(opened).Contains(s.Saved.Evening)) is { } part)
            return $"{part.News} is told of, and it is part of {opened}, which opens";
        if (named.Except(parts).FirstOrDefault(s => IsOldNews(s.News, opened)) is { } again) return $"{again.News} is told of again";

        var waiting = Ends(there).Where(s => !opened.Holds(s.Saved) && !IsTakenForCopy(s));
        var missed = waiting.FirstOrDefault(s => !HasHeard(s.News) && !HasHeard(s.Saved.Moment)
            && !named.Any(n => n.News == s.News || (s.IsRefused && n.Saved == s.Saved))); // nobody can see then whether it is damaged
        return missed == null ? null : $"{missed.News} is passed over in silence, and {opened} opens";
    }

    /// <summary>From these nothing has gone on.</summary>
    internal static IEnumerable<LyingEvening> Ends(LyingEvening[] there) => there.Where(s => !there.Any(t => IsInsteadOf(t, s)));

    /// <summary>The last state of each evening stays.</summary>
    internal static string? JudgeEnd(LyingEvening[] before, LyingEvening[] after)
    {
        var gone = before.FirstOrDefault(b => !after.Any(a =>
            a.Saved.Evening == b.Saved.Evening && a.Saved.Holds(b.Saved) && (a.IsWhole || !b.IsWhole)));
        return gone == null ? null : $"{gone.News} is gone";
    }

    /// <summary>It has gone on from the other one, or is the same and whole.</summary>
    private static bool IsInsteadOf(LyingEvening one, LyingEvening other) =>
        one.Saved.Holds(other.Saved) && (one.Saved != other.Saved || (one.IsWhole && !other.IsWhole));

    /// <summary>Nobody can look into it, and what it came from has left the folder.</summary>
    private bool IsOfUnknownOrigin(LyingEvening state) =>
        !state.CanBeRead && state.Saved.Origin is { } origin && !there.Any(s => s.Saved.Moment == origin);

    /// <summary>Of its database: the very first versions drew no line by which anybody could see that it is another one's.</summary>
    private bool IsTakenForCopy(LyingEvening state) => state.File.EndsWith(OldEvening.Earlier, StringComparison.Ordinal)
        && there.Any(s => s.File + OldEvening.Earlier == state.File && !(s.Saved.Counts && state.Saved.Counts));

    private static bool IsMuchLarger(SavedEvening one, SavedEvening other) => one.Size > 2 * other.Size;

    /// <summary>Here, or before one of these states was brought here.</summary>
    private bool HasHeard(string news) => heard.Contains(news) || there.Any(s => s.CanBeRead && s.Saved.Heard.Contains(news));

    /// <summary>The player has heard it here, and the village knows. If it doesn't, the state that knew is perhaps damaged.</summary>
    private bool IsOldNews(string news, SavedEvening village) => heard.Contains(news) && village.Knows.Contains(news);

    /// <summary>The evenings that can be seen behind a state. Each tells from which one it went on, but for those of old versions; what was
    /// before that only the other one can tell, if it still lies there.</summary>
    private IEnumerable<string> Line(SavedEvening? state)
    {
        while (state != null)
        {
            yield return state.Evening;
            if (state.Origin is not { } origin) yield break;
            if (!state.IsOld) yield return SavedEvening.EveningOf(origin);
            state = there.FirstOrDefault(s => s.Saved.Evening == SavedEvening.EveningOf(origin) && (s.IsWhole || !s.Saved.IsOld))?.Saved;
        }
    }
}
