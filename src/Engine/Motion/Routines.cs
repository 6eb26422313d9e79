namespace Fernhallow.Engine;

/// <summary>All routines that wait. They are resumed in the order in which they were started.</summary>
internal static class Routines
{
    private static readonly TimeSpan _workTimeout = TimeSpan.FromMilliseconds(1);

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
            if (routine.Running && routine.IsDue()) routine.Step();
        }
        _all.RemoveAll(static r => !r.Running);
    }

    /// <summary>
    /// Pauses the game's thread until the tasks for which routines wait have ended, or until a time limit. This is needed when the game
    /// runs faster than real time: otherwise, many frames would pass before a task ends. After the first frame, the limit is only a
    /// millisecond, because a task that takes longer waits for the network or for the game's clock.
    /// </summary>
    /// <param name="atFirst">Longest time to wait in the frame in which the routine began to wait.</param>
    internal static void WaitForWork(TimeSpan atFirst)
    {
        foreach (var routine in _all)
        {
            if (routine.Work is { IsCompleted: false } work) Task.WaitAny([work], routine.WaitsSinceThisFrame ? atFirst : _workTimeout);
        }
    }

    /// <summary>Resumes the routines that wait for a fixed step or for the end of the frame.</summary>
    internal static void Run(Wait.Kinds kind)
    {
        var count = _all.Count;
        for (var i = 0; i < count && i < _all.Count; i++)
        {
            var routine = _all[i];
            if (routine.Running && routine.WaitKind == kind) routine.Step();
        }
    }
}
