namespace Fernhallow.Engine;

/// <summary>Where a canvas is drawn.</summary>
public enum CanvasMode
{
    /// <summary>Over the world; one unit of its objects in the world is one pixel of the screen.</summary>
    Overlay,
    /// <summary>Fills the view of one camera and is sorted among the sprites it sees.</summary>
    Camera,
    /// <summary>Stands in the world, one unit being one unit of the world, and is sorted among the sprites.</summary>
    World,
}

/// <summary>
/// The root of a part of the UI. Switching the component off hides everything on it, while its objects stay alive, started and subscribed.
/// A canvas below another one is drawn by that one, in its place; it can still be switched off by itself.
/// </summary>
public sealed class Canvas : Renderer, IDrawsChildren
{
    private static readonly List<Canvas> _shown = [];
    private static readonly List<Canvas> _roots = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _shown.Clear();
        _roots.Clear();
    });

    public CanvasMode Mode
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!HasOwner) return;
            UpdateDrawList();
            Place();
        }
    }

    /// <summary>Through which it is seen in the mode of that name; the main camera unless set.</summary>
    public Camera? RenderCamera { get; set; }

    /// <summary>The size for which the UI is composed. The canvas scales it to the screen.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1920, 1080);

    /// <summary>0 keeps the reference width, 1 the reference height, values between mix both.</summary>
    public float Match
    {
        get;
        set
        {
            field = value;
            if (HasOwner) Place();
        }
    } = 0.5f;

    /// <summary>Pixels of the screen for one unit of the canvas.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>The canvas that draws this one, or null.</summary>
    public Canvas? ParentCanvas => Owner.Parent?.GetAbove<Canvas>();

    /// <summary>Everything in the UI that is drawn by itself, from the back to the front.</summary>
    internal static List<Canvas> Roots
    {
        get
        {
            _roots.Clear();
            foreach (var canvas in _shown)
            {
                if (canvas.ParentCanvas == null) _roots.Add(canvas);
            }
            for (var i = 1; i < _roots.Count; i++)
            {
                for (var at = i; at > 0 && IsBehind(_roots[at], _roots[at - 1]); at--)
                    (_roots[at - 1], _roots[at]) = (_roots[at], _roots[at - 1]);
            }
            return _roots;
        }
    }

    protected internal override bool IsOverlay => Mode == CanvasMode.Overlay;

    /// <summary>From the world of this canvas to pixels of the screen.</summary>
    internal Matrix3x2 WorldToScreen => Mode == CanvasMode.Overlay ? Matrix3x2.Identity : View?.WorldToPixels ?? Matrix3x2.Identity;

    /// <summary>Pixels of the screen for one unit of what hangs on it, while nothing there is enlarged.</summary>
    internal float PixelsPerUnit => Mode == CanvasMode.World ? View?.PixelsPerUnit ?? 1 : Scale;

    private Camera? View => (Mode == CanvasMode.Camera ? RenderCamera.OrNull() : null) ?? Camera.Main;

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Mode == CanvasMode.Overlay && FrameCapture.ShowsOnlyWorld) return;
        if (Mode == CanvasMode.Camera)
        {
            if (View is { } view && view.WorldToPixels != worldToPixels) return; // another camera is filming
            Place(); // its camera has moved since the layout
        }
        UITree.Draw(Owner, painter, worldToPixels);
    }

    /// <summary>Fits all canvases to the screen.</summary>
    internal static void PlaceAll()
    {
        foreach (var canvas in _shown) canvas.Place();
    }

    protected override void OnCreated() => Place();

    protected override void OnEnabled()
    {
        _shown.Add(this);
        Place();
    }

    protected override void OnDisabled() => _shown.Remove(this);

    private static bool IsBehind(Canvas a, Canvas b)
    {
        if (a.IsOverlay != b.IsOverlay) return b.IsOverlay;
        if (a.SortingLayerId != b.SortingLayerId) return a.SortingLayerId < b.SortingLayerId;
        if (a.Order != b.Order) return a.Order < b.Order;
        if (a.WorldDepth != b.WorldDepth) return a.WorldDepth > b.WorldDepth;
        return a.Serial < b.Serial;
    }

    private void Place()
    {
        if (Mode == CanvasMode.World || ParentCanvas != null) return;
        var size = Screen.Size;
        var ratio = size / ReferenceSize;
        Scale = MathF.Pow(ratio.X, 1 - Match) * MathF.Pow(ratio.Y, Match);
        var (middle, scale) = (size / 2, Scale);
        if (Mode == CanvasMode.Camera && View is { } camera)
        {
            middle = camera.ToWorld(middle);
            scale /= camera.PixelsPerUnit;
            Owner.Transform.Angle = camera.Owner.Transform.WorldAngle;
        }
        Owner.Rect = new RectLayout(Vector2.Zero, Vector2.Zero, RectLayout.Middle, middle, size / Scale);
        Owner.Transform.Scale = new Vector2(scale);
    }
}
