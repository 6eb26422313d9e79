namespace Fernhallow.Engine;

/// <summary>
/// Chooses the save that opens, and finds the other saves about which the player must be told. <see cref="StateTree"/> tells which states
/// belong to the same save.
/// </summary>
internal sealed partial class SavedStates
{
    /// <summary>
    /// Opens the latest save, or an unrelated save in the folder that is more than twice as large. This is for players who copy their save
    /// to a new computer after they have tried the game there: the latest save is then the short trial. A save with many starts
    /// always opens. It no longer lists its oldest states, so one of them could be mistaken for an unrelated save.
    /// </summary>
    private void Choose(Found latest)
    {
        if (latest.Refused.Concat(latest.Damaged).FirstOrDefault() is { } later)
            Log.Error($"{later.Path} can't be read, and {latest.File!.Path} opens instead.");
        var tree = new StateTree(Files());
        var (opened, others) = (latest, FindOthers(latest, tree));
        if (others.Where(g => g.File != null && !ShareOrigin(g, latest)).MaxBy(static g => g.State.ContentSize) is { } largest
            && largest.State.ContentSize / 2 > latest.State.ContentSize && latest.State.Known.Count < MaxKnownStates)
        {
            // Tries again to read the last state of this save. It may still be locked while it is being copied into the folder.
            opened = largest.Refused is [var last, ..] ? Find(t => t.History(last.Name!.Value)) ?? largest : largest;
            others[others.IndexOf(largest)] = latest;
        }
        (Values, _known, _opened, _latest) = (opened.State.Values, [.. opened.State.Known], opened.File!.Name, opened.File.Name);
        ReportOthers(opened, others, latest, tree);
    }

    /// <summary>Whether both saves have an earlier state in common, or the latest save may be based on the other save.</summary>
    private static bool ShareOrigin(Found other, Found latest) => other.Starts.Overlaps(latest.Starts)
        || (other.File is { Name.Time: null } && latest.History.Contains(OldPreferences.Uncounted));

    /// <summary>Reads all other saves that could be opened and about which the player was not told yet.</summary>
    private static List<Found> FindOthers(Found latest, StateTree tree)
    {
        var reported = tree.Ends.Where(e => latest.State.Reported.Contains(e.DisplayName)).SelectMany(e => tree.History(e.Name!.Value));
        HashSet<string> known =
            [.. latest.History, .. latest.State.Reported, .. NamesOf([.. reported, .. latest.Refused, .. latest.Damaged])];
        List<Found> others = [];
        foreach (var end in tree.Ends)
        {
            var other = ReadFirst(tree.History(end.Name!.Value).TakeWhile(f => !known.Contains(f.DisplayName)), tree, static _ => false);
            known.UnionWith(other.History);
            others.Add(other);
        }
        // An idle game goes on saving while the player uses another computer. Its saves contain no progress, so the player isn't told of
        // them.
        var runs = RunsOf(others.Append(latest).SelectMany(static g => g.State.Known));
        foreach (var idle in others.Where(g => g.State.Played is { } played && IsPartOf(runs, NameIn(played)))) idle.File = null;
        return others;
    }

    /// <summary>Collects the saves that didn't open. The player is told about each of them once, as long as its file exists.</summary>
    private void ReportOthers(Found opened, List<Found> others, Found latest, StateTree tree)
    {
        HashSet<string> reported = [.. latest.State.Reported, .. opened.State.Reported],
            damaged = [.. latest.State.Damaged, .. opened.State.Damaged];
        // The unreadable states are divided into those of the opened save and those of other saves.
        var refused = opened.Refused.ToLookup(f => tree.History(f.Name ?? default).Contains(opened.File));
        Unread = [.. refused[true]];
        // A database of the first versions that can't be read has no name. If the opened save is based on such a database, it may be this
        // one, so the player isn't told about it.
        var nameless = tree.Files.Where(f => f.Name == null && !opened.History.Any(OldPreferences.IsName)).Take(1);
        var closed = others.SelectMany(static g => g.Refused).Concat(refused[false]).Intersect(tree.Ends);
        Others = [.. others.Select(static g => g.File).OfType<StateFile>().Concat(closed).Concat(nameless)
            .DistinctBy(static f => f.Name).Where(f => !reported.Contains(f.DisplayName) && !opened.History.Contains(f.DisplayName))];
        Damaged = [.. others.Append(opened).SelectMany(static g => g.Damaged)
            .Where(f => !reported.Contains(f.DisplayName) && !damaged.Contains(f.DisplayName))];

        // The earlier states of a reported save count as reported, too. Otherwise, the player would be told about this save again after
        // deleting its last state.
        reported.UnionWith([.. NamesOf([.. Unread, .. Others]), .. others.SelectMany(static g => g.History).Intersect(NamesOf(tree.Ends))]);
        damaged.UnionWith(NamesOf(Damaged));
        var there = NamesOf(tree.Files);
        (_reported, _damaged) = ([.. reported.Intersect(there)], [.. damaged.Intersect(there)]);
    }

    private static HashSet<string> HistoryOf(StateFile file, SavedState state, StateTree tree)
    {
        // In state files of older versions, the databases of the first versions have other names.
        var first = tree.Files.Where(f => f.Name?.Time == null && OldPreferences.OldNameOf(f.Path) is var name
            && name != OldPreferences.Uncounted && state.Known.Contains(name));
        // Only the last state of each run is known by name. The player may have put back an earlier one.
        var runs = RunsOf(state.Known);
        var earlier = tree.Files.Where(f => IsPartOf(runs, f.Name));
        return [.. state.Known, .. NamesOf(tree.History(file.Name ?? default)), .. NamesOf(first), .. NamesOf(earlier)];
    }

    /// <summary>Returns the runs of the game to which some states belong, with the numbers of these states.</summary>
    private static ILookup<string, int> RunsOf(IEnumerable<string> states) =>
        states.Select(NameIn).OfType<StateName>().ToLookup(static n => n.Start, static n => n.Count);

    private static bool IsPartOf(ILookup<string, int> runs, StateName? state) =>
        state is { } name && runs[name.Start].Any(last => name.Count <= last);

    private static StateName? NameIn(string text) => StateFile.At(text + StateFile.Extension)?.Name;

    private static string[] NamesOf(IEnumerable<StateFile> files) => [.. files.Select(static f => f.DisplayName)];

    /// <summary>Result of a search for a readable state, with the files that could not be read before it was found.</summary>
    private sealed class Found
    {
        internal StateFile? File { get; set; }
        internal SavedState State { get; set; } = new([], [], [], new Dictionary<string, object>());
        internal List<StateFile> Damaged { get; } = [];
        internal List<StateFile> Refused { get; } = [];
        internal Exception? Refusal { get; set; }
        internal bool IsAwaited { get; set; }

        /// <summary>Names of the state and of all states on which it is based.</summary>
        internal HashSet<string> History { get; set; } = [];

        /// <summary>Runs of the game in which the states of <see cref="History"/> were saved.</summary>
        internal HashSet<string> Starts => [.. History.Select(static p => NameIn(p)?.Start ?? p)];
    }
}
