namespace Fernhallow.Engine;

/// <summary>Updates rows, columns and grids after their children have changed. This happens once per frame, before drawing.</summary>
public static class Layouts
{
    private const int MaxPasses = 4; // several passes, because an inner layout may change the size of an object in an outer one

    private static readonly List<Layout> _all = [];
    private static readonly List<SceneObject> _changed = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _all.Clear();
        _changed.Clear();
    });

    /// <summary>
    /// Updates the layouts of an object and all its descendants immediately. For code that needs their sizes before the end of the frame.
    /// </summary>
    public static void UpdateNow(SceneObject sceneObject)
    {
        Canvas.PlaceAll();
        LayOut(TopOf(sceneObject));
    }

    internal static void Add(Layout layout)
    {
        _all.Add(layout);
        MarkDirty(layout.Owner);
    }

    internal static void Remove(Layout layout) => _all.Remove(layout);

    /// <summary>
    /// Marks an object for the next update. Call this when it was added, removed or moved among its siblings, or needs another size.
    /// </summary>
    internal static void MarkDirty(SceneObject? changed)
    {
        if (changed == null || _changed.Contains(changed)) return;
        if (IsLaidOut(changed) || (changed.Parent is { } parent && IsLaidOut(parent))) _changed.Add(changed);
    }

    /// <summary>Finds the gliding child of a layout that was shown at a point of the screen at an earlier time.</summary>
    /// <inheritdoc cref="Glide.Follow"/>
    internal static Vector2? Follow(Vector2 screen, double time)
    {
        foreach (var layout in _all)
        {
            if (layout.Glide?.Follow(layout.Owner, screen, time) is { } moved) return moved;
        }
        return null;
    }

    internal static void Run()
    {
        Canvas.PlaceAll();
        foreach (var layout in _all) layout.Glide?.Step(layout.Owner);
        for (var pass = 0; pass < MaxPasses; pass++)
        {
            foreach (var layout in _all)
            {
                if (layout.SeenSize != layout.Owner.Transform.Size) MarkDirty(layout.Owner);
            }
            if (_changed.Count == 0) return;
            var changed = _changed.ToArray();
            _changed.Clear();
            foreach (var sceneObject in changed)
            {
                if (sceneObject.ActiveInScene || sceneObject.Parent is { ActiveInScene: true }) LayOut(TopOf(sceneObject));
            }
        }
    }

    /// <summary>Returns the size that a child needs.</summary>
    /// <param name="width">Available width.</param>
    /// <param name="stretched">Whether the child gets all of this width.</param>
    internal static Vector2 PreferredSize(SceneObject sceneObject, float width, bool stretched = false)
    {
        var item = sceneObject.Get<LayoutItem>();
        var size = sceneObject.Transform.IsRect ? sceneObject.Rect.Size : Vector2.Zero;
        var fit = sceneObject.Get<FitContent>();
        if (fit == null && (size.X <= 0 || size.Y <= 0))
        {
            // The new FitContent stores that the rectangle has no fixed width or height. The layout now sets a size, which would otherwise
            // look like a fixed one in the next update.
            fit = new FitContent { Width = size.X <= 0, Height = size.Y <= 0 };
            sceneObject.Components.Add(fit);
        }
        var wide = stretched ? width : item?.Width
            ?? (fit is { Width: true } ? MathF.Min(width, ContentSize(sceneObject, float.PositiveInfinity).X) : size.X);
        var high = item?.Height ?? (fit is { Height: true } ? ContentSize(sceneObject, wide).Y : size.Y);
        return new Vector2(wide, high);
    }

    /// <summary>Returns the size that the layout or graphic on an object needs.</summary>
    private static Vector2 ContentSize(SceneObject sceneObject, float width)
    {
        if (sceneObject.Get<Layout>() is { Enabled: true } layout) return layout.Measure(width);
        return sceneObject.Get<Graphic>()?.SizeWithin(width) ?? Vector2.Zero;
    }

    private static void LayOut(SceneObject sceneObject)
    {
        if (!sceneObject.Active || sceneObject.Destroyed) return;
        if (sceneObject.Get<FitContent>() is { Enabled: true } fit
            && (sceneObject.Parent == null || !IsPlacedBy(sceneObject.Parent, sceneObject)))
        {
            var size = sceneObject.Transform.Size;
            if (fit.Width) size.X = ContentSize(sceneObject, float.PositiveInfinity).X;
            if (fit.Height) size.Y = ContentSize(sceneObject, size.X).Y;
            if (size != sceneObject.Transform.Size) sceneObject.Transform.Size = size;
        }
        if (sceneObject.Get<Layout>() is { Enabled: true } layout) layout.Arrange();
        for (var i = 0; i < sceneObject.Children.Count; i++) LayOut(sceneObject.Children[i]);
    }

    /// <summary>Returns the outermost parent whose size may depend on this object.</summary>
    private static SceneObject TopOf(SceneObject sceneObject)
    {
        var top = sceneObject;
        for (var at = sceneObject.Parent; at != null && IsLaidOut(at); at = at.Parent) top = at;
        return top;
    }

    private static bool IsPlacedBy(SceneObject parent, SceneObject child) =>
        parent.Get<Layout>() is { Enabled: true } && child.Get<LayoutItem>() is not { Ignored: true };

    private static bool IsLaidOut(SceneObject sceneObject)
    {
        foreach (var component in sceneObject.Components)
        {
            if (component is Layout or FitContent) return true;
        }
        return false;
    }
}
