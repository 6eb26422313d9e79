namespace Fernhallow.Engine;

/// <summary>Place where a <see cref="Canvas"/> is drawn.</summary>
public enum CanvasMode
{
    /// <summary>On top of the world. The world units of its objects are pixels of the screen.</summary>
    Overlay,
    /// <summary>Fills the view of one camera, and is sorted among the sprites that this camera shows.</summary>
    Camera,
    /// <summary>Stands in the world, with world units, and is sorted among the sprites.</summary>
    World,
}

/// <summary>
/// Root of a part of the UI. Disabling this component hides all objects on the canvas, but they stay active and keep their subscriptions. A
/// canvas inside another canvas is drawn by the outer one, and can still be disabled separately.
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

    /// <summary>Camera for <see cref="CanvasMode.Camera"/>. Null for the main camera.</summary>
    public Camera? RenderCamera { get; set; }

    /// <summary>Screen size for which the UI was designed. The canvas scales it to the real screen.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1920, 1080);

    /// <summary>
    /// Side of the reference size that decides the scale: 0 for the width, 1 for the height. Values between them mix both.
    /// </summary>
    public float Match
    {
        get;
        set
        {
            field = value;
            if (HasOwner) Place();
        }
    } = 0.5f;

    /// <summary>Number of screen pixels in one unit of the canvas.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>Outer canvas that draws this canvas, or null if there is none.</summary>
    public Canvas? ParentCanvas => Owner.Parent?.GetAbove<Canvas>();

    /// <summary>All visible canvases that are not drawn by another one, from back to front.</summary>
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

    /// <summary>Converts from the world of this canvas to pixels of the screen.</summary>
    internal Matrix3x2 WorldToScreen => Mode == CanvasMode.Overlay ? Matrix3x2.Identity : View?.WorldToPixels ?? Matrix3x2.Identity;

    /// <summary>Number of screen pixels in one unit of an object on the canvas, if the object isn't scaled.</summary>
    internal float PixelsPerUnit => Mode == CanvasMode.World ? View?.PixelsPerUnit ?? 1 : Scale;

    private Camera? View => (Mode == CanvasMode.Camera ? RenderCamera.OrNull() : null) ?? Camera.Main;

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Mode == CanvasMode.Overlay && FrameCapture.ShowsOnlyWorld) return;
        if (Mode == CanvasMode.Camera)
        {
            if (View is { } view && view.WorldToPixels != worldToPixels) return; // another camera is drawing
            Place(); // the camera may have moved since the last layout
        }
        UITree.Draw(Owner, painter, worldToPixels);
    }

    /// <summary>Whether an image with <see cref="Image.ReplacesWorld"/> fills the screen, so that the world is invisible.</summary>
    internal static bool IsWorldReplaced(Vector2 screen)
    {
        if (FrameCapture.ShowsOnlyWorld) return false;
        foreach (var canvas in _shown)
        {
            if (canvas.DrawList == DrawList.Overlay && UITree.ReplacesWorld(canvas.Owner, new RectF(Vector2.Zero, screen))) return true;
        }
        return false;
    }

    /// <summary>Adapts all canvases to the size of the screen.</summary>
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
