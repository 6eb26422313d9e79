namespace Fernhallow.Engine;

/// <summary>The rows, columns and grids whose children changed. They are laid out once a frame, before drawing.</summary>
public static class Layouts
{
    private const int MostPasses = 4; // an inner layout may change what an outer one sees

    private static readonly List<Layout> _all = [];
    private static readonly List<SceneObject> _changed = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _all.Clear();
        _changed.Clear();
    });

    /// <summary>Lays out an object and everything below it at once, for whoever needs sizes before the frame ends.</summary>
    public static void Now(SceneObject thing)
    {
        Canvas.PlaceAll();
        LayOut(TopOf(thing));
    }

    internal static void Add(Layout layout)
    {
        _all.Add(layout);
        Touch(layout.Owner);
    }

    internal static void Remove(Layout layout) => _all.Remove(layout);

    /// <summary>Notes that an object came, left, moved among its siblings or wants another size.</summary>
    internal static void Touch(SceneObject? changed)
    {
        if (changed == null || _changed.Contains(changed)) return;
        if (IsLaidOut(changed) || (changed.Parent is { } parent && IsLaidOut(parent))) _changed.Add(changed);
    }

    internal static void Run()
    {
        Canvas.PlaceAll();
        for (var pass = 0; pass < MostPasses; pass++)
        {
            foreach (var layout in _all)
            {
                if (layout.SeenSize != layout.Owner.Transform.Size) Touch(layout.Owner);
            }
            if (_changed.Count == 0) return;
            var changed = _changed.ToArray();
            _changed.Clear();
            foreach (var thing in changed)
            {
                if (thing.ActiveInScene || thing.Parent is { ActiveInScene: true }) LayOut(TopOf(thing));
            }
        }
    }

    /// <summary>The size a child asks for.</summary>
    /// <param name="width">The room it has.</param>
    /// <param name="stretched">It gets all of that room.</param>
    internal static Vector2 Wish(SceneObject thing, float width, bool stretched = false)
    {
        var item = thing.Get<LayoutItem>();
        var size = thing.Transform.IsRect ? thing.Rect.Size : Vector2.Zero;
        var fit = thing.Get<FitContent>();
        if (fit == null && (size.X <= 0 || size.Y <= 0))
        {
            // Remembered, because from now on its rectangle has a size.
            fit = new FitContent { Width = size.X <= 0, Height = size.Y <= 0 };
            thing.Components.Add(fit);
        }
        var wide = stretched ? width : item?.Width
            ?? (fit is { Width: true } ? MathF.Min(width, Content(thing, float.PositiveInfinity).X) : size.X);
        var high = item?.Height ?? (fit is { Height: true } ? Content(thing, wide).Y : size.Y);
        return new Vector2(wide, high);
    }

    /// <summary>The size that what is on an object wants to have.</summary>
    private static Vector2 Content(SceneObject thing, float width)
    {
        if (thing.Get<Layout>() is { Enabled: true } layout) return layout.Measure(width);
        return thing.Get<Graphic>()?.SizeWithin(width) ?? Vector2.Zero;
    }

    private static void LayOut(SceneObject thing)
    {
        if (!thing.Active || thing.Destroyed) return;
        if (thing.Get<FitContent>() is { Enabled: true } fit && (thing.Parent == null || !IsPlacedBy(thing.Parent, thing)))
        {
            var size = thing.Transform.Size;
            if (fit.Width) size.X = Content(thing, float.PositiveInfinity).X;
            if (fit.Height) size.Y = Content(thing, size.X).Y;
            if (size != thing.Transform.Size) thing.Transform.Size = size;
        }
        if (thing.Get<Layout>() is { Enabled: true } layout) layout.Arrange();
        for (var i = 0; i < thing.Children.Count; i++) LayOut(thing.Children[i]);
    }

    /// <summary>The outermost object whose size may depend on this one.</summary>
    private static SceneObject TopOf(SceneObject thing)
    {
        var top = thing;
        for (var at = thing.Parent; at != null && IsLaidOut(at); at = at.Parent) top = at;
        return top;
    }

    private static bool IsPlacedBy(SceneObject parent, SceneObject child) =>
        parent.Get<Layout>() is { Enabled: true } && child.Get<LayoutItem>() is not { Ignored: true };

    private static bool IsLaidOut(SceneObject thing)
    {
        foreach (var component in thing.Components)
        {
            if (component is Layout or FitContent) return true;
        }
        return false;
    }
}
