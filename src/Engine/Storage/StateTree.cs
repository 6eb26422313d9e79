namespace Fernhallow.Engine;

/// <summary>Which of the states in a folder have come from which. Their names alone tell it, so no disk is asked.</summary>
internal sealed class StateTree
{
    private readonly ILookup<string, StateFile> _starts;

    /// <summary>The states of each start from which another one has gone on.</summary>
    private readonly ILookup<string, int> _continued;

    internal StateTree(IEnumerable<StateFile> files)
    {
        Files = [.. files.OrderByDescending(static f => f.Name)];
        _starts = Files.Where(static f => f.Name != null).ToLookup(static f => f.Name!.Value.Start);
        _continued = Files.Select(static f => f.Origin).OfType<StateName>().ToLookup(static o => o.Start, static o => o.Count);
    }

    /// <summary>The latest first.</summary>
    internal IReadOnlyList<StateFile> Files { get; }

    /// <summary>Those from which nothing has gone on, the latest first. Mostly there is one; each further one has come from
    /// elsewhere, or what had gone on from it was cleared out.</summary>
    internal IEnumerable<StateFile> Ends => Files.Where(f => f.Name is { } name && name == _starts[name.Start].First().Name
        && !_continued[name.Start].Any(last => name.Count <= last)).DistinctBy(static f => f.Name);

    /// <summary>All of them, in the order in which they are tried: the latest end, then what it came from, then the next one. What two have
    /// in common comes behind both, where it stands last.</summary>
    internal IEnumerable<StateFile> InOrder =>
        Ends.SelectMany(e => History(e.Name!.Value)).Reverse().Distinct().Reverse().Concat(Files).Distinct();

    /// <summary>A state and what it came from, the latest first.</summary>
    /// <param name="ofOneGame">Ends where the game took another one's place.</param>
    internal IEnumerable<StateFile> History(StateName state, bool ofOneGame = false) =>
        Steps(state, ofOneGame).SelectMany(step => _starts[step.Start].Where(f => f.Name!.Value.Count <= step.Count));

    /// <summary>The last state of each start that is behind this one.</summary>
    private IEnumerable<StateName> Steps(StateName from, bool ofOneGame = false)
    {
        HashSet<string> seen = []; // whoever gives files names of his own could lead in a circle
        for (StateName? next = from; next is { } step && seen.Add(step.Start);)
        {
            yield return step;
            var state = _starts[step.Start].FirstOrDefault(); // all of a start have the same origin
            next = state == null || (ofOneGame && state.IsNewSave) ? null : state.Origin;
        }
    }
}
