using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>Renderers in their drawing order. The list is kept between frames, and corrected only where something has changed.</summary>
internal sealed class DrawList
{
    private readonly List<Renderer> _items = [];
    private int _unsortedFrom;
    private bool _changed;

    /// <summary>Renderers that are drawn by cameras.</summary>
    internal static DrawList World { get; } = new();

    /// <summary>Renderers that are drawn on top of all cameras.</summary>
    internal static DrawList Overlay { get; } = new();

    private static readonly ResetAtRestart _reset = new(() =>
    {
        World._items.Clear();
        Overlay._items.Clear();
        World._unsortedFrom = Overlay._unsortedFrom = 0;
    });

    internal SortingGroup? Group { get; init; }

    /// <summary>
    /// Returns the list to which a renderer belongs: that of the nearest <see cref="SortingGroup"/> above it. Null if another component
    /// draws it.
    /// </summary>
    internal static DrawList? Of(Renderer renderer)
    {
        if (renderer is SortingGroup && renderer.Owner.Get<IsolatedRendering>() is { Running: true }) return null;
        var at = renderer is SortingGroup ? renderer.Owner.Parent : renderer.Owner;
        for (; at != null; at = at.Parent)
        {
            var isDrawnBelow = false;
            foreach (var component in at.Components)
            {
                if (component == renderer || !component.Running) continue;
                if (component is SortingGroup group) return group.Content;
                isDrawnBelow |= component is IDrawsChildren;
            }
            if (isDrawnBelow) return null;
        }
        return renderer.IsOverlay ? Overlay : World;
    }

    internal static int Compare(Renderer a, Renderer b)
    {
        var (chainA, chainB) = (GroupChain(a), GroupChain(b));
        for (var i = 0; i < chainA.Count && i < chainB.Count; i++)
        {
            if (chainA[i] == chainB[i]) continue;
            if (chainA[i].IsOverlay != chainB[i].IsOverlay) return chainA[i].IsOverlay ? 1 : -1;
            return InOrder(chainA[i], chainB[i]);
        }
        return chainA.Count.CompareTo(chainB.Count);
    }

    internal void Add(Renderer item)
    {
        item.DrawList = this;
        _items.Add(item);
    }

    internal void Remove(Renderer item)
    {
        var at = _items.IndexOf(item);
        if (at >= 0)
        {
            _items.RemoveAt(at);
            if (at < _unsortedFrom) _unsortedFrom--;
        }
        Group?.MarkDirty();
        item.DrawList = null;
    }

    internal void Resort() => _changed = true;

    /// <summary>Fills the list with all visible renderers of one object and its descendants, even if they belong to other lists.</summary>
    internal void Gather(SceneObject subject)
    {
        _items.Clear();
        _unsortedFrom = 0;
        if (subject.Alive() && subject.ActiveInScene) Collect(subject);
        Sort();
    }

    /// <summary>Corrects the order. Returns true if a renderer was added, removed or moved since the last call.</summary>
    internal bool Sort()
    {
        var moved = _changed || _unsortedFrom != _items.Count;
        foreach (var item in _items)
        {
            var depth = item.WorldDepth;
            moved |= item.Refresh();
            _changed |= item.WorldDepth != depth;
        }
        if (_items.Count - _unsortedFrom > 32)
        {
            _items.Sort(InOrder);
        }
        else if (_changed || _unsortedFrom < _items.Count)
        {
            // The list is nearly sorted: two objects rarely change their order, and if they do, they are mostly neighbours in the list.
            var items = CollectionsMarshal.AsSpan(_items);
            for (var i = 1; i < items.Length; i++)
            {
                var item = items[i];
                var to = i;
                for (; to > 0 && InOrder(items[to - 1], item) > 0; to--) items[to] = items[to - 1];
                if (to != i) items[to] = item;
            }
        }
        _unsortedFrom = _items.Count;
        _changed = false;
        return moved;
    }

    /// <param name="view">Visible part of the world. Renderers outside of it are skipped.</param>
    /// <param name="layers">Visible layers, with one bit for each.</param>
    /// <param name="perspective">Camera that calculates the view for each depth. Null without perspective.</param>
    internal void Draw(Painter painter, Matrix3x2 worldToPixels, RectF view, uint layers = uint.MaxValue, Camera? perspective = null)
    {
        for (var i = 0; i < _items.Count; i++)
        {
            var item = _items[i];
            if (perspective != null && !perspective.TryGetView(item.WorldDepth, out worldToPixels, out view)) continue;
            if ((layers >> item.Layer & 1) == 0 || (item.Extent is { } extent && !extent.Intersects(view))) continue;
            try
            {
                item.Draw(painter, worldToPixels);
            }
            catch (Exception exception)
            {
                Log.Failure(item, exception);
            }
        }
    }

    private void Collect(SceneObject sceneObject)
    {
        // The descendants of a group or a canvas are not added, because it draws them itself.
        foreach (var component in sceneObject.Components)
        {
            if (component is not (SortingGroup { Running: true } or Canvas { Running: true, IsOverlay: false })) continue;
            _items.Add((Renderer)component);
            return;
        }
        foreach (var component in sceneObject.Components)
        {
            if (component is Renderer { Running: true, IsOverlay: false } renderer) _items.Add(renderer);
        }
        foreach (var child in sceneObject.Children)
        {
            if (child.Active) Collect(child);
        }
    }

    /// <summary>
    /// Returns all groups that contain a renderer, from the outermost to the innermost one, followed by the renderer itself.
    /// </summary>
    private static List<Renderer> GroupChain(Renderer renderer)
    {
        var chain = new List<Renderer>();
        for (var at = renderer; at != null; at = at.DrawList?.Group)
        {
            at.Refresh();
            chain.Insert(0, at);
        }
        return chain;
    }

    private static int InOrder(Renderer a, Renderer b)
    {
        if (a.SortingLayerId != b.SortingLayerId) return a.SortingLayerId.CompareTo(b.SortingLayerId);
        if (a.Order != b.Order) return a.Order.CompareTo(b.Order);
        if (a.WorldDepth != b.WorldDepth) return b.WorldDepth.CompareTo(a.WorldDepth);
        return a.Serial.CompareTo(b.Serial);
    }
}
