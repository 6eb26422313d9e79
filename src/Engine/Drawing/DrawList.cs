using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>Renderers in the order of drawing. It is kept from frame to frame and mended where something moved.</summary>
internal sealed class DrawList
{
    private readonly List<Renderer> _items = [];
    private int _unsortedFrom;
    private bool _changed;

    /// <summary>What cameras see.</summary>
    internal static DrawList World { get; } = new();

    /// <summary>What lies over all cameras.</summary>
    internal static DrawList Overlay { get; } = new();

    private static readonly ResetAtRestart _reset = new(() =>
    {
        World._items.Clear();
        Overlay._items.Clear();
        World._unsortedFrom = Overlay._unsortedFrom = 0;
    });

    internal SortingGroup? Group { get; init; }

    /// <summary>The list a renderer belongs to: that of the nearest group above it. Null when somebody else draws it.</summary>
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

    /// <summary>Holds what is to be seen of one object and all below it, whichever lists they belong to.</summary>
    internal void Gather(SceneObject subject)
    {
        _items.Clear();
        _unsortedFrom = 0;
        if (subject.Alive() && subject.ActiveInScene) Collect(subject);
        Sort();
    }

    /// <summary>Mends the order; true when anything has moved, come or gone since the last time.</summary>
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
            // Nearly in order: things seldom overtake each other, and then only a neighbour.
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

    /// <param name="view">The visible part of the world; what lies outside is skipped.</param>
    /// <param name="layers">A bit for each layer that is seen.</param>
    /// <param name="perspective">Says for each depth where things are seen.</param>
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
        // A group or a canvas draws what lies below it itself.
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

    /// <summary>The groups a renderer lies in, from the outermost, and the renderer itself.</summary>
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
