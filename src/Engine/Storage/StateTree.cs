namespace Fernhallow.Engine;

/// <summary>
/// Tells which of the states in a folder are based on which. This information is in the file names, so nothing is read from the disk.
/// </summary>
internal sealed class StateTree
{
    private readonly ILookup<string, StateFile> _starts;

    /// <summary>Numbers of the states from which a later run of the game has continued, by the run that has saved them.</summary>
    private readonly ILookup<string, int> _continued;

    internal StateTree(IEnumerable<StateFile> files)
    {
        Files = [.. files.OrderByDescending(static f => f.Name)];
        _starts = Files.Where(static f => f.Name != null).ToLookup(static f => f.Name!.Value.Start);
        _continued = Files.Select(static f => f.Origin).OfType<StateName>().ToLookup(static o => o.Start, static o => o.Count);
    }

    /// <summary>All files, the latest first.</summary>
    internal IReadOnlyList<StateFile> Files { get; }

    /// <summary>
    /// States on which no other state is based, the latest first. Usually there is only one. An additional one was copied into the folder,
    /// or its later states were deleted.
    /// </summary>
    internal IEnumerable<StateFile> Ends => Files.Where(f => f.Name is { } name && name == _starts[name.Start].First().Name
        && !_continued[name.Start].Any(last => name.Count <= last)).DistinctBy(static f => f.Name);

    /// <summary>
    /// All files in the order in which the game tries to open them: each of the <see cref="Ends"/>, followed by the states on which it is
    /// based. If two ends are based on the same state, this state comes after both.
    /// </summary>
    internal IEnumerable<StateFile> InOrder =>
        Ends.SelectMany(e => History(e.Name!.Value)).Reverse().Distinct().Reverse().Concat(Files).Distinct();

    /// <summary>Returns a state and all states on which it is based, the latest first.</summary>
    /// <param name="ofOneGame">Whether to leave out the states of an earlier save that the player has replaced with this one.</param>
    internal IEnumerable<StateFile> History(StateName state, bool ofOneGame = false) =>
        Steps(state, ofOneGame).SelectMany(step => _starts[step.Start].Where(f => f.Name!.Value.Count <= step.Count));

    /// <summary>Whether a state is based on a run of the game, even if the files of this run are deleted.</summary>
    internal bool IsBasedOn(StateName state, string start) => Steps(state).Any(step => step.Start == start);

    /// <summary>Returns the ancestors of a state, but only the last one of each run of the game.</summary>
    private IEnumerable<StateName> Steps(StateName from, bool ofOneGame = false)
    {
        HashSet<string> seen = []; // files that were renamed by hand could form a circle
        for (StateName? next = from; next is { } step && seen.Add(step.Start);)
        {
            yield return step;
            var state = _starts[step.Start].FirstOrDefault(); // all states of one run have the same origin
            next = state == null || (ofOneGame && state.IsNewSave) ? null : state.Origin;
        }
    }
}
