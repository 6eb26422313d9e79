namespace Fernhallow.Engine;

/// <summary>All waiting routines, resumed in the order in which they were started.</summary>
internal static class Routines
{
    private static readonly List<Routine> _all = [];
    private static readonly ResetAtRestart _reset = new(() =>
    {
        foreach (var routine in _all.ToArray()) routine.Stop();
        _all.Clear();
    });

    internal static void Add(Routine routine) => _all.Add(routine);

    internal static void RunFrame()
    {
        var count = _all.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = _all[i];
            if (routine.Running && routine.Due()) routine.Step();
        }
        _all.RemoveAll(static r => !r.Running);
    }

    /// <summary>Gives work on other threads a moment to end, so that a game without real time doesn't run away from it.</summary>
    internal static void LetWorkEnd(TimeSpan moment)
    {
        foreach (var routine in _all)
        {
            if (routine.Work is { IsCompleted: false } work) Task.WaitAny([work], moment);
        }
    }

    /// <summary>Resumes those that wait for a fixed step or for the end of the frame.</summary>
    internal static void Run(Wait.Kinds kind)
    {
        var count = _all.Count;
        for (var i = 0; i < count && i < _all.Count; i++)
        {
            var routine = _all[i];
            if (routine.Running && routine.Waiting == kind) routine.Step();
        }
    }
}
