namespace Fernhallow.Engine;

/// <summary>Updates all running animators once per frame.</summary>
internal static class Animations
{
    private static readonly List<Animator?> _running = [];

    private static readonly ResetAtRestart _reset = new(_running.Clear);

    internal static void Add(Animator animator) => _running.Add(animator);

    /// <summary>
    /// Replaces the animator with null instead of removing it from the list, because a clip may disable any animator while the list is
    /// being enumerated.
    /// </summary>
    internal static void Remove(Animator animator)
    {
        var at = _running.IndexOf(animator);
        if (at >= 0) _running[at] = null;
    }

    internal static void Step()
    {
        _running.RemoveAll(static a => a == null);
        var count = _running.Count;
        for (var i = 0; i < count; i++)
        {
            if (_running[i] is not { Destroyed: false } animator) continue;
            try
            {
                animator.Step();
            }
            catch (Exception exception)
            {
                Log.Failure(animator, exception);
            }
        }
    }
}
