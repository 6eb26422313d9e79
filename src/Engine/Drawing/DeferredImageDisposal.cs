using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Disposes the images of an object after the object itself was garbage-collected. Images on a graphics card may only be disposed by the
/// thread that draws. The garbage collector uses another thread, which crashed the game from time to time. So the images are kept here
/// until the next frame begins.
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

    /// <summary>Disposes all images. Owners that still exist draw them again.</summary>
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

    /// <summary>Disposes the images whose owners were garbage-collected. Called once per frame.</summary>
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
