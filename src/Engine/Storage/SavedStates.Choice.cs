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
        var strangers = others.Where(g => !g.Starts.Overlaps(latest.Starts));
        if (strangers.MaxBy(static g => g.State.Weight) is { } largest && largest.State.Weight / 2 > latest.State.Weight)
        {
            // Its last evening may still be on its way into the folder.
            opened = largest.Refused is [var last, ..] ? Find(t => t.Line(last.Name!.Value)) ?? largest : largest;
            others[others.IndexOf(largest)] = latest;
        }
        (Values, _opened, _latest) = (opened.State.Values, opened.File!.Name, opened.File.Name);
        Tell(opened, others, tree);
    }

    /// <summary>Reads whatever else could open, and was never spoken of.</summary>
    private static List<Found> FindOthers(Found latest, StateTree tree)
    {
        AddPast(latest, tree);
        var told = tree.Ends.Where(e => latest.State.Told.Contains(e.Called)).SelectMany(e => tree.Line(e.Name!.Value));
        HashSet<string> known = [.. latest.Past, .. latest.State.Told, .. NamesOf([.. told, .. latest.Refused, .. latest.Damaged])];
        List<Found> others = [];
        foreach (var end in tree.Ends)
        {
            var other = ReadFirst(tree.Line(end.Name!.Value).TakeWhile(f => !known.Contains(f.Called)), static _ => false);
            AddPast(other, tree);
            known.UnionWith(other.Past);
            others.Add(other);
        }
        return others;
    }

    /// <summary>Of all that has not opened the player hears once, for as long as it lies there.</summary>
    private void Tell(Found opened, List<Found> others, StateTree tree)
    {
        HashSet<string> told = [.. opened.State.Told], damaged = [.. opened.State.Damaged];
        // What was refused on the way may belong to somebody else.
        var refused = opened.Refused.ToLookup(f => tree.Line(f.Name ?? default).Contains(opened.File));
        Unread = [.. refused[true]];
        // One of the first versions that can't be read has no name: this game may have come from it.
        var nameless = tree.Files.Where(f => f.Name == null && !opened.Past.Any(OldPreferences.IsName)).Take(1);
        var closed = others.SelectMany(static g => g.Refused).Concat(refused[false]).Intersect(tree.Ends);
        Others = [.. others.Select(static g => g.File).OfType<StateFile>().Concat(closed).Concat(nameless)
            .DistinctBy(static f => f.Name).Where(f => !told.Contains(f.Called) && !opened.Past.Contains(f.Called))];
        Damaged = [.. others.Append(opened).SelectMany(static g => g.Damaged)
            .Where(f => !told.Contains(f.Called) && !damaged.Contains(f.Called))];

        // An evening that was cleared out beside them makes no other game of what was behind it.
        told.UnionWith([.. NamesOf([.. Unread, .. Others]), .. others.SelectMany(static g => g.Past).Intersect(NamesOf(tree.Ends))]);
        damaged.UnionWith(NamesOf(Damaged));
        var there = NamesOf(tree.Files);
        (_told, _damaged) = ([.. told.Intersect(there)], [.. damaged.Intersect(there)]);
        _known = [.. opened.State.Known, .. NamesOf([opened.File!])];
    }

    /// <summary>Names of states with short names call those of the first versions otherwise.</summary>
    private static void AddPast(Found game, StateTree tree)
    {
        var first = tree.Files.Where(f => f.Name?.Time == null && game.State.Known.Contains(OldPreferences.OnceCalled(f.Path)));
        game.Past.UnionWith([.. game.State.Known, .. NamesOf(tree.Line(game.Name)), .. NamesOf(first)]);
    }

    private static string[] NamesOf(IEnumerable<StateFile> files) => [.. files.Select(static f => f.Called)];

    /// <summary>The first state of some that could be read, and what was met on the way to it.</summary>
    private sealed class Found
    {
        internal StateFile? File { get; set; }
        internal SavedState State { get; set; } = new([], [], [], new Dictionary<string, object>());
        internal List<StateFile> Damaged { get; } = [];
        internal List<StateFile> Refused { get; } = [];
        internal Exception? Refusal { get; set; }
        internal bool IsAwaited { get; set; }

        /// <summary>What it has come from.</summary>
        internal HashSet<string> Past { get; } = [];

        /// <summary>Two games that share one are the same village, gone on with in two places.</summary>
        internal HashSet<string> Starts => [.. Past.Select(static p => StateFile.At(p + StateFile.Ending)?.Name?.Start ?? p)];
        internal StateName Name => File?.Name ?? default;
    }
}
