namespace Fernhallow.Bench;

/// <summary>
/// What a start of the game owes to its player. It knows what each state holds, and neither what their files are called nor what the game
/// thinks of them.
/// </summary>
/// <param name="there">All that lay in the folder.</param>
/// <param name="opened">Null for a new village.</param>
/// <param name="heard">Of what has lain there ever since the player was told of it.</param>
internal sealed class EveningsChecker(SaveFileOnDisk[] there, SaveContent? opened, HashSet<string> heard)
{
    /// <summary>So begins what is no fault, and should be rare.</summary>
    internal const string SurprisePrefix = "surprise";

    /// <summary>The latest one opens, or a much larger one that has nothing to do with it and of which the player has not heard.</summary>
    /// <param name="isClockWrong">Then any from which nothing has gone on may be the latest.</param>
    internal string? CheckOpened(bool isClockWrong)
    {
        var readable = there.Where(static s => s.CanBeRead).Select(static s => s.Content).Distinct().ToArray();
        if (opened == null) return readable.Length == 0 ? null : $"a new village begins beside {readable[0]}";
        if (readable.FirstOrDefault(s => s != opened && s.History.Contains(opened.SaveId) && Line(s).Contains(opened.Evening)) is { } later)
            return $"{opened} opens, and not {later}, which went on from it";
        if (readable.FirstOrDefault(s => s.Replaced.Contains(opened.SaveId) && Line(s).Contains(opened.Evening)) is { } other)
            return $"{opened} opens, and not {other}, for which it was given up";
        if (isClockWrong || there.Any(s => IsOfUnknownOrigin(s) || IsTakenForCopy(s))) return null;

        var ends = readable.Where(s => !readable.Any(t => t != s && t.Includes(s))).ToArray();
        // What can't be read is stood in for by what it came from.
        var latest = ends.MaxBy(s => there.Where(t => t.Content.Includes(s)).Max(static t => t.Content.Day))!;
        if (opened != latest)
        {
            // Which of two databases is later nobody can tell, nor what has gone on from what when all between them has left.
            if ((opened.IsOld && latest.IsOld) || latest.Includes(opened)) return null;
            if (opened == ends.MaxBy(static s => s.Day)) return null; // its own last evening is later than what is left of the other one
            var isAkin = opened.History.Intersect(latest.History).Any() && Line(opened).Intersect(Line(latest)).Any();
            if (!IsMuchLarger(opened, latest) || isAkin || IsAlreadyKnown(opened.SaveId, latest))
                return $"{opened} opens, and not {latest}, which is later";
            // The player hears of it, and may know why: whoever goes back to an old version plays what is in its database.
            return !opened.IsOld && (heard.Contains(opened.SaveId) || latest.Replaced.Intersect(opened.All).Any())
                ? $"{SurprisePrefix}: {opened} opens, and the player has left it for another one" : null;
        }
        var missed = ends.FirstOrDefault(s => IsMuchLarger(s, latest) && !s.All.Intersect(latest.All).Any()
            && !there.Any(t => t.Content.Includes(s) && WasAnnounced(t.Content.SaveId)));
        return missed == null ? null : $"{opened} opens, and not {missed}, which is much larger";
    }

    /// <summary>Each village that waits there is told of once.</summary>
    /// <param name="told">Files.</param>
    internal string? CheckMessages(string[] told, bool hasLostAll)
    {
        if (hasLostAll != (opened == null && there.Length > 0)) return hasLostAll ? "a loss is told without one" : "a loss is passed over";
        if (opened == null) return null;

        var named = there.Where(s => told.Contains(s.File)).ToArray();
        if (named.Length < told.Distinct().Count()) return "a file is told of that isn't there";
        var whole = named.Where(static s => s.CanBeRead).Select(static s => s.Content).ToArray();
        if (named.Length < told.Length || whole.Distinct().Count() < whole.Length) return "one is told of twice at once";
        var parts = named.Where(s => s.CanBeRead && opened.History.Contains(s.Content.SaveId)).ToArray();
        if (parts.FirstOrDefault(s => Line(opened).Contains(s.Content.Evening)) is { } part)
            return $"{part.ReportedId} is told of, and it is part of {opened}, which opens";
        if (named.Except(parts)
            .FirstOrDefault(s => IsAlreadyKnown(s.ReportedId, opened)) is { } again) return $"{again.ReportedId} is told of again";

        var waiting = FindLastStates(there).Where(s => !opened.Includes(s.Content) && !IsTakenForCopy(s));
        var missed = waiting.FirstOrDefault(s => !WasAnnounced(s.ReportedId) && !WasAnnounced(s.Content.SaveId)
            // nobody can see then whether it is damaged
            && !named.Any(n => n.ReportedId == s.ReportedId || (s.IsUnreadable && n.Content == s.Content)));
        return missed == null ? null : $"{missed.ReportedId} is passed over in silence, and {opened} opens";
    }

    /// <summary>From these nothing has gone on.</summary>
    internal static IEnumerable<SaveFileOnDisk> FindLastStates(SaveFileOnDisk[] there) =>
        there.Where(s => !there.Any(t => Supersedes(t, s)));

    /// <summary>The last state of each evening stays.</summary>
    internal static string? CheckRemaining(SaveFileOnDisk[] before, SaveFileOnDisk[] after)
    {
        var gone = before.FirstOrDefault(b => !after.Any(a =>
            a.Content.Evening == b.Content.Evening && a.Content.Includes(b.Content) && (a.IsWhole || !b.IsWhole)));
        return gone == null ? null : $"{gone.ReportedId} is gone";
    }

    /// <summary>It has gone on from the other one, or is the same and whole.</summary>
    private static bool Supersedes(SaveFileOnDisk one, SaveFileOnDisk other) =>
        one.Content.Includes(other.Content) && (one.Content != other.Content || (one.IsWhole && !other.IsWhole));

    /// <summary>Nobody can look into it, and what it came from has left the folder.</summary>
    private bool IsOfUnknownOrigin(SaveFileOnDisk state) =>
        !state.CanBeRead && state.Content.Origin is { } origin && !there.Any(s => s.Content.SaveId == origin);

    /// <summary>Of its database: the very first versions drew no line by which anybody could see that it is another one's.</summary>
    private bool IsTakenForCopy(SaveFileOnDisk state) => state.File.EndsWith(OldVersionSave.BackupSuffix, StringComparison.Ordinal)
        && there.Any(s => s.File + OldVersionSave.BackupSuffix == state.File && !(s.Content.HasWriteCount && state.Content.HasWriteCount));

    private static bool IsMuchLarger(SaveContent one, SaveContent other) => one.Size > 2 * other.Size;

    /// <summary>Here, or before one of these states was brought here.</summary>
    private bool WasAnnounced(string news) => heard.Contains(news) || there.Any(s => s.CanBeRead && s.Content.AnnouncedIds.Contains(news));

    /// <summary>The player has heard it here, and the village knows. If it doesn't, the state that knew is perhaps damaged.</summary>
    private bool IsAlreadyKnown(string news, SaveContent village) => heard.Contains(news) && village.KnownIds.Contains(news);

    /// <summary>The evenings that can be seen behind a state. Each tells from which one it went on, but for those of old versions; what was
    /// before that only the other one can tell, if it still lies there.</summary>
    private IEnumerable<string> Line(SaveContent? state)
    {
        while (state != null)
        {
            yield return state.Evening;
            if (state.Origin is not { } origin) yield break;
            if (!state.IsOld) yield return SaveContent.EveningOf(origin);
            state = there.FirstOrDefault(s =>
                s.Content.Evening == SaveContent.EveningOf(origin) && (s.IsWhole || !s.Content.IsOld))?.Content;
        }
    }
}
