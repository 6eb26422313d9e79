using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// What somebody draws on and keeps. On a graphics card only the thread that draws may let go of it, and the collector has a thread of its
/// own: now and then that ended the game. So it is held here until a frame after its owner is gone.
/// </summary>
internal sealed class DeferredImageDisposal
{
    private static readonly List<DeferredImageDisposal> _all = [];

    private static readonly ResetAtRestart _reset = new(DisposeAll);

    private readonly WeakReference _owner;
    private readonly List<SKObject> _held = [];
    private bool _isListed;

    internal DeferredImageDisposal(object owner) => _owner = new WeakReference(owner);

    internal T Track<T>(T pixels) where T : SKObject
    {
        if (!_isListed) _all.Add(this);
        _isListed = true;
        _held.Add(pixels);
        return pixels;
    }

    /// <summary>Whoever outlives it draws again.</summary>
    internal static void DisposeAll()
    {
        foreach (var own in _all)
        {
            own._held.ForEach(static p => p.Dispose());
            own._held.Clear();
            own._isListed = false;
        }
        _all.Clear();
    }

    /// <summary>Once a frame.</summary>
    internal static void DisposeCollected()
    {
        for (var i = _all.Count - 1; i >= 0; i--)
        {
            var own = _all[i];
            var isOwned = own._owner.IsAlive;
            for (var at = own._held.Count - 1; at >= 0; at--)
            {
                if (isOwned && own._held[at].Handle != 0) continue;
                own._held[at].Dispose();
                own._held.RemoveAt(at);
            }
            if (!isOwned) _all.RemoveAt(i);
        }
    }
}
