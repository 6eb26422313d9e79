namespace Fernhallow.Engine;

/// <summary>Which of several games opens, and of which the player hears. Only <see cref="StateTree"/> knows how their states hang
/// together.</summary>
internal sealed partial class SavedStates
{
    /// <summary>Opens the latest game, or a much larger one that has come into the folder since and has nothing to do with it: whoever
    /// brings a game along has perhaps only looked at the new one before.</summary>
    private void Choose(Found latest)
    {
        if (latest.Refused.Concat(latest.Damaged).FirstOrDefault() is { } later)
            Log.Error($"{later.Path} can't be read, and {latest.File!.Path} opens instead.");
        var tree = new StateTree(Files());
        var (opened, others) = (latest, FindOthers(latest, tree));
        if (others.Where(g => !ShareOrigin(g, latest)).MaxBy(static g => g.State.ContentSize) is { } largest
            && largest.State.ContentSize / 2 > latest.State.ContentSize)
        {
            // Its last evening may still be on its way into the folder.
            opened = largest.Refused is [var last, ..] ? Find(t => t.History(last.Name!.Value)) ?? largest : largest;
            others[others.IndexOf(largest)] = latest;
        }
        (Values, _known, _opened, _latest) = (opened.State.Values, [.. opened.State.Known], opened.File!.Name, opened.File.Name);
        ReportOthers(opened, others, latest, tree);
    }

    /// <summary>Both have come from the same game, or the latest one may have come from the other.</summary>
    private static bool ShareOrigin(Found other, Found latest) => other.Starts.Overlaps(latest.Starts)
        || (other.File is { Name.Time: null } && latest.History.Contains(OldPreferences.Uncounted));

    /// <summary>Reads whatever else could open, and was never spoken of.</summary>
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
        return others;
    }

    /// <summary>Of all that has not opened the player hears once, for as long as it lies there.</summary>
    private void ReportOthers(Found opened, List<Found> others, Found latest, StateTree tree)
    {
        HashSet<string> reported = [.. latest.State.Reported, .. opened.State.Reported],
            damaged = [.. latest.State.Damaged, .. opened.State.Damaged];
        // What was refused on the way may belong to somebody else.
        var refused = opened.Refused.ToLookup(f => tree.History(f.Name ?? default).Contains(opened.File));
        Unread = [.. refused[true]];
        // One of the first versions that can't be read has no name: this game may have come from it.
        var nameless = tree.Files.Where(f => f.Name == null && !opened.History.Any(OldPreferences.IsName)).Take(1);
        var closed = others.SelectMany(static g => g.Refused).Concat(refused[false]).Intersect(tree.Ends);
        Others = [.. others.Select(static g => g.File).OfType<StateFile>().Concat(closed).Concat(nameless)
            .DistinctBy(static f => f.Name).Where(f => !reported.Contains(f.DisplayName) && !opened.History.Contains(f.DisplayName))];
        Damaged = [.. others.Append(opened).SelectMany(static g => g.Damaged)
            .Where(f => !reported.Contains(f.DisplayName) && !damaged.Contains(f.DisplayName))];

        // An evening that was cleared out beside them makes no other game of what was behind it.
        reported.UnionWith([.. NamesOf([.. Unread, .. Others]), .. others.SelectMany(static g => g.History).Intersect(NamesOf(tree.Ends))]);
        damaged.UnionWith(NamesOf(Damaged));
        var there = NamesOf(tree.Files);
        (_reported, _damaged) = ([.. reported.Intersect(there)], [.. damaged.Intersect(there)]);
    }

    private static HashSet<string> HistoryOf(StateFile file, SavedState state, StateTree tree)
    {
        // States with short names call those of the first versions otherwise.
        var first = tree.Files.Where(f => f.Name?.Time == null && OldPreferences.OldNameOf(f.Path) is var name
            && name != OldPreferences.Uncounted && state.Known.Contains(name));
        return [.. state.Known, .. NamesOf(tree.History(file.Name ?? default)), .. NamesOf(first)];
    }

    private static string[] NamesOf(IEnumerable<StateFile> files) => [.. files.Select(static f => f.DisplayName)];

    /// <summary>The first state of some that could be read, and what was met on the way to it.</summary>
    private sealed class Found
    {
        internal StateFile? File { get; set; }
        internal SavedState State { get; set; } = new([], [], [], new Dictionary<string, object>());
        internal List<StateFile> Damaged { get; } = [];
        internal List<StateFile> Refused { get; } = [];
        internal Exception? Refusal { get; set; }
        internal bool IsAwaited { get; set; }

        /// <summary>What it has come from, and itself.</summary>
        internal HashSet<string> History { get; set; } = [];

        /// <summary>In which that was saved.</summary>
        internal HashSet<string> Starts => [.. History.Select(static p => StateFile.At(p + StateFile.Extension)?.Name?.Start ?? p)];
    }
}
