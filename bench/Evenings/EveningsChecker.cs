namespace Fernhallow.Bench;

/// <summary>
/// Checks whether the game has opened the right save at its start and shown the right messages. The checker uses only what the saves
/// contain, not their file names.
/// </summary>
/// <param name="there">All saves that were in the folder before the game started.</param>
/// <param name="opened">The save that the game has opened; null for a new village.</param>
/// <param name="heard">IDs of saves about which the player was told, and which have been in the folder since then.</param>
internal sealed class EveningsChecker(SaveFileOnDisk[] there, SaveContent? opened, HashSet<string> heard)
{
    /// <summary>Prefix of error messages about results that are allowed but have to be rare.</summary>
    private const string SurprisePrefix = "surprise";

    /// <summary>
    /// Whether an error message is about a result that is allowed but has to be rare: another village opens than the player has chosen. The
    /// game must still tell the player about the chosen one, see <see cref="CheckMessages"/>.
    /// </summary>
    internal static bool IsSurprise(string errorText) => errorText.StartsWith(SurprisePrefix, StringComparison.Ordinal);

    /// <summary>
    /// Checks whether the game has opened the latest save. The game may also open a much larger save of an unrelated village, unless the
    /// player was told about that save before.
    /// </summary>
    /// <param name="isClockWrong">If true, saves can't be ordered by date. The result is then wrong only if another save is based on the
    /// opened one.</param>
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
        // The village with the latest save should be opened, even if that save is damaged and only an earlier one can be read.
        var latest = ends.MaxBy(s => there.Where(t => t.Content.Includes(s)).Max(static t => t.Content.Order))!;
        if (opened != latest)
        {
            // The game can't know the order of two databases, or of two saves if all saves between them are missing.
            if ((opened.IsOld && latest.IsOld) || latest.Includes(opened)) return null;
            // the latest save itself is unreadable, and the opened save is the latest of the readable ones
            if (opened == ends.MaxBy(static s => s.Order)) return null;
            var isAkin = opened.History.Intersect(latest.History).Any() && EveningsUpTo(opened).Intersect(EveningsUpTo(latest)).Any();
            if (!IsMuchLarger(opened, latest) || isAkin || IsAlreadyKnown(opened.SaveId, latest))
                return $"{opened} was opened instead of {latest}, which is later";
            // The result is rare but allowed if an old version wrote the opened save. Old versions ignore the player's choice and always
            // continue their own database.
            return !opened.IsOld && (heard.Contains(opened.SaveId) || latest.Replaced.Intersect(opened.All).Any())
                ? $"{SurprisePrefix}: {opened} was opened, although the player has chosen another one instead" : null;
        }
        var missed = ends.FirstOrDefault(s => IsMuchLarger(s, latest) && !s.All.Intersect(latest.All).Any()
            && !there.Any(t => t.Content.Includes(s) && WasAnnounced(t.Content.SaveId)) && !IsContinued(s));
        return missed == null ? null : $"{opened} was opened instead of {missed}, which is much larger";
    }

    /// <summary>Checks whether the player is told exactly once about each save of another village in the folder.</summary>
    /// <param name="told">Names of the files that the game's messages mention.</param>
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
        var parts = named.Where(s => s.CanBeRead && opened.History.Contains(s.Content.PlayedId)).ToArray();
        if (parts.FirstOrDefault(s => EveningsUpTo(opened).Contains(s.Content.Evening)) is { } part)
            return $"{part.ReportedId} is reported, although the opened save {opened} continues it";
        if (named.Except(parts)
            .FirstOrDefault(s => IsAlreadyKnown(s.ReportedId, opened)) is { } again) return $"{again.ReportedId} is reported again";

        var waiting = FindLastStates(there).Where(s => !opened.Includes(s.Content) && !IsTakenForCopy(s) && !IsContinued(s.Content));
        var missed = waiting.FirstOrDefault(s => !WasAnnounced(s.ReportedId) && !WasAnnounced(s.Content.SaveId)
            // one message is enough for an unreadable file and its readable copy
            && !named.Any(n => n.ReportedId == s.ReportedId || (s.IsUnreadable && n.Content == s.Content)));
        return missed == null ? null : $"{opened} was opened, and {missed.ReportedId} isn't reported";
    }

    /// <summary>The latest save of each village in the folder. No other save is based on it.</summary>
    internal static IEnumerable<SaveFileOnDisk> FindLastStates(SaveFileOnDisk[] there) =>
        there.Where(s => !there.Any(t => Supersedes(t, s)));

    /// <summary>Checks whether the last save of each day is still in the folder.</summary>
    internal static string? CheckRemaining(SaveFileOnDisk[] before, SaveFileOnDisk[] after)
    {
        var gone = before.FirstOrDefault(b => !after.Any(a =>
            a.Content.Evening == b.Content.Evening && a.Content.Includes(b.Content) && (a.IsWhole || !b.IsWhole)));
        return gone == null ? null : $"{gone.ReportedId} is lost";
    }

    /// <summary>Whether the first save is based on the second one, or is an undamaged copy of it.</summary>
    private static bool Supersedes(SaveFileOnDisk one, SaveFileOnDisk other) =>
        one.Content.Includes(other.Content) && (one.Content != other.Content || (one.IsWhole && !other.IsWhole));

    /// <summary>Whether a save can't be read, and the save on which it is based is missing in the folder.</summary>
    private bool IsOfUnknownOrigin(SaveFileOnDisk state) =>
        !state.CanBeRead && state.Content.Origin is { } origin && !there.Any(s => s.Content.SaveId == origin);

    /// <summary>
    /// Whether the game treats this save as a backup of the database with the same name. The game can't tell whether the two belong
    /// together if one of them has no write count, as in the very first versions.
    /// </summary>
    private bool IsTakenForCopy(SaveFileOnDisk state) => state.File.EndsWith(OldVersionSave.BackupSuffix, StringComparison.Ordinal)
        && there.Any(s => s.File + OldVersionSave.BackupSuffix == state.File && !(s.Content.HasWriteCount && state.Content.HasWriteCount));

    /// <summary>Whether an idle game has written this save, and another save continues what the player has done before.</summary>
    private bool IsContinued(SaveContent idle) =>
        there.Any(s => s.CanBeRead && s.Content.PlayedId != idle.PlayedId && s.Content.All.Contains(idle.PlayedId));

    private static bool IsMuchLarger(SaveContent one, SaveContent other) => one.Size > 2 * other.Size;

    /// <summary>
    /// Whether the player was told about a save, on this computer or on the computer from which one of the files was copied.
    /// </summary>
    private bool WasAnnounced(string saveId) => heard.Contains(saveId) || there.Any(s => s.CanBeRead && s.Content.AnnouncedIds.Contains(saveId));

    /// <summary>
    /// Whether the player was told about a save on this computer, and the village's save has a record of the message. The record is missing
    /// if the save that contained it is damaged.
    /// </summary>
    private bool IsAlreadyKnown(string saveId, SaveContent village) => heard.Contains(saveId) && village.KnownIds.Contains(saveId);

    /// <summary>
    /// Returns the day of a save and the days before it. Each save contains the ID of the previous day's save, so the list ends where a
    /// save is missing in the folder.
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
