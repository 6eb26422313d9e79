namespace Fernhallow.Bench;

/// <summary>
/// Checks whether a start of the game has opened the right save and shown the right messages. The checker uses only what the saves contain,
/// not their file names or the game's own decisions.
/// </summary>
/// <param name="there">All saves that were in the folder before the start.</param>
/// <param name="opened">The save that the game has opened; null for a new village.</param>
/// <param name="heard">IDs of saves about which the player was told, and which have been in the folder since then.</param>
internal sealed class EveningsChecker(SaveFileOnDisk[] there, SaveContent? opened, HashSet<string> heard)
{
    /// <summary>Beginning of messages about results that are allowed, but should be rare.</summary>
    internal const string SurprisePrefix = "surprise";

    /// <summary>
    /// Checks whether the game has opened the latest save. The game may also open a much larger save of an unrelated village, unless the
    /// player was told about that save before.
    /// </summary>
    /// <param name="isClockWrong">If true, every save that no other save continues may be the latest.</param>
    /// <returns>Description of the error, or null.</returns>
    internal string? CheckOpened(bool isClockWrong)
    {
        var readable = there.Where(static s => s.CanBeRead).Select(static s => s.Content).Distinct().ToArray();
        if (opened == null) return readable.Length == 0 ? null : $"a new village begins, although {readable[0]} can be read";
        if (readable.FirstOrDefault(s => s != opened && s.History.Contains(opened.SaveId) && EveningsUpTo(s).Contains(opened.Evening)) is { } later)
            return $"{opened} was opened instead of {later}, which continues it";
        if (readable.FirstOrDefault(s => s.Replaced.Contains(opened.SaveId) && EveningsUpTo(s).Contains(opened.Evening)) is { } other)
            return $"{opened} was opened instead of {other}, for which the player has given it up";
        if (isClockWrong || there.Any(s => IsOfUnknownOrigin(s) || IsTakenForCopy(s))) return null;

        var ends = readable.Where(s => !readable.Any(t => t != s && t.Includes(s))).ToArray();
        // An unreadable save is represented by the save that it continues.
        var latest = ends.MaxBy(s => there.Where(t => t.Content.Includes(s)).Max(static t => t.Content.Day))!;
        if (opened != latest)
        {
            // Nothing shows which of two databases is later, or whether a save continues another one if all saves between them are gone.
            if ((opened.IsOld && latest.IsOld) || latest.Includes(opened)) return null;
            // the last readable save of the other village is from an earlier day than the opened one
            if (opened == ends.MaxBy(static s => s.Day)) return null;
            var isAkin = opened.History.Intersect(latest.History).Any() && EveningsUpTo(opened).Intersect(EveningsUpTo(latest)).Any();
            if (!IsMuchLarger(opened, latest) || isAkin || IsAlreadyKnown(opened.SaveId, latest))
                return $"{opened} was opened instead of {latest}, which is later";
            // The player is told that another save was opened, and may know the reason: an old version of the game always continues its own
            // database.
            return !opened.IsOld && (heard.Contains(opened.SaveId) || latest.Replaced.Intersect(opened.All).Any())
                ? $"{SurprisePrefix}: {opened} was opened, although the player has chosen another one instead" : null;
        }
        var missed = ends.FirstOrDefault(s => IsMuchLarger(s, latest) && !s.All.Intersect(latest.All).Any()
            && !there.Any(t => t.Content.Includes(s) && WasAnnounced(t.Content.SaveId)));
        return missed == null ? null : $"{opened} was opened instead of {missed}, which is much larger";
    }

    /// <summary>Checks whether the player is told exactly once about each other village in the folder.</summary>
    /// <param name="told">The files that the messages name.</param>
    /// <param name="hasLostAll">Whether the game has reported that all saves are lost.</param>
    /// <returns>Description of the error, or null.</returns>
    internal string? CheckMessages(string[] told, bool hasLostAll)
    {
        if (hasLostAll != (opened == null && there.Length > 0)) return hasLostAll ? "a loss is reported, but there is none" : "a loss isn't reported";
        if (opened == null) return null;

        var named = there.Where(s => told.Contains(s.File)).ToArray();
        if (named.Length < told.Distinct().Count()) return "a message names a file that doesn't exist";
        var whole = named.Where(static s => s.CanBeRead).Select(static s => s.Content).ToArray();
        if (named.Length < told.Length || whole.Distinct().Count() < whole.Length) return "the same save is reported twice at once";
        var parts = named.Where(s => s.CanBeRead && opened.History.Contains(s.Content.SaveId)).ToArray();
        if (parts.FirstOrDefault(s => EveningsUpTo(opened).Contains(s.Content.Evening)) is { } part)
            return $"{part.ReportedId} is reported, although the opened save {opened} continues it";
        if (named.Except(parts)
            .FirstOrDefault(s => IsAlreadyKnown(s.ReportedId, opened)) is { } again) return $"{again.ReportedId} is reported again";

        var waiting = FindLastStates(there).Where(s => !opened.Includes(s.Content) && !IsTakenForCopy(s));
        var missed = waiting.FirstOrDefault(s => !WasAnnounced(s.ReportedId) && !WasAnnounced(s.Content.SaveId)
            // an unreadable file doesn't show whether it is damaged
            && !named.Any(n => n.ReportedId == s.ReportedId || (s.IsUnreadable && n.Content == s.Content)));
        return missed == null ? null : $"{opened} was opened, and {missed.ReportedId} isn't reported";
    }

    /// <summary>All saves that no other save in the folder continues.</summary>
    internal static IEnumerable<SaveFileOnDisk> FindLastStates(SaveFileOnDisk[] there) =>
        there.Where(s => !there.Any(t => Supersedes(t, s)));

    /// <summary>Checks whether the last save of each day is still in the folder.</summary>
    internal static string? CheckRemaining(SaveFileOnDisk[] before, SaveFileOnDisk[] after)
    {
        var gone = before.FirstOrDefault(b => !after.Any(a =>
            a.Content.Evening == b.Content.Evening && a.Content.Includes(b.Content) && (a.IsWhole || !b.IsWhole)));
        return gone == null ? null : $"{gone.ReportedId} is lost";
    }

    /// <summary>Whether a save continues another one, or is an undamaged copy of it.</summary>
    private static bool Supersedes(SaveFileOnDisk one, SaveFileOnDisk other) =>
        one.Content.Includes(other.Content) && (one.Content != other.Content || (one.IsWhole && !other.IsWhole));

    /// <summary>Whether a save can't be read, and the save that it continues is no longer in the folder.</summary>
    private bool IsOfUnknownOrigin(SaveFileOnDisk state) =>
        !state.CanBeRead && state.Content.Origin is { } origin && !there.Any(s => s.Content.SaveId == origin);

    /// <summary>
    /// Whether the game takes this save for a backup of the database beside it. The very first versions saved nothing that would show
    /// whether two databases belong together.
    /// </summary>
    private bool IsTakenForCopy(SaveFileOnDisk state) => state.File.EndsWith(OldVersionSave.BackupSuffix, StringComparison.Ordinal)
        && there.Any(s => s.File + OldVersionSave.BackupSuffix == state.File && !(s.Content.HasWriteCount && state.Content.HasWriteCount));

    private static bool IsMuchLarger(SaveContent one, SaveContent other) => one.Size > 2 * other.Size;

    /// <summary>Whether the player was told about a save on this computer, or on the one from which a file was copied.</summary>
    private bool WasAnnounced(string saveId) => heard.Contains(saveId) || there.Any(s => s.CanBeRead && s.Content.AnnouncedIds.Contains(saveId));

    /// <summary>
    /// Whether the player was told about a save on this computer, and the village has recorded this. The record may be missing if the save
    /// that contained it is damaged.
    /// </summary>
    private bool IsAlreadyKnown(string saveId, SaveContent village) => heard.Contains(saveId) && village.KnownIds.Contains(saveId);

    /// <summary>
    /// The day of a save and the days before it, as far as the folder shows them. Each new save names the day before its own; older days
    /// are only found if their saves are still there.
    /// </summary>
    private IEnumerable<string> EveningsUpTo(SaveContent? state)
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
