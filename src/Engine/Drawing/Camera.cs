namespace Fernhallow.Engine;

/// <summary>
/// Shows the world on a part of the screen or on a <see cref="RenderTexture"/>, looking straight at it from the object's position. Objects
/// have the same size at every distance, unless <see cref="FieldOfView"/> is set. If the camera is rotated, the picture turns in the
/// opposite direction.
/// </summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> _all = [];

    private static readonly ResetAtRestart _reset = new(_all.Clear);

    private DrawList? _subjectDrawList;
    private float _lastSize;
    private bool _hasZoomed; // whether the zoom changed during the last frame

    /// <summary>First camera that draws on the screen, or null if there is none.</summary>
    public static Camera? Main
    {
        get
        {
            Sort();
            foreach (var camera in _all)
            {
                if (camera.Target == null) return camera;
            }
            return null;
        }
    }

    /// <summary>Half the height of the visible part of the world, in world units.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>
    /// Vertical angle of view in degrees. If it is set, objects become smaller with their distance from the camera. 0 for a view without
    /// perspective.
    /// </summary>
    public float FieldOfView { get; set; }

    /// <summary>Smallest distance at which objects are visible, in world units. Only used with perspective.</summary>
    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    /// <summary>Part of the screen that the camera fills, with coordinates from 0 to 1.</summary>
    public RectF Viewport { get; set; } = new(Vector2.Zero, Vector2.One);

    /// <summary>Drawing order of the cameras. A camera with a larger value draws later, on top of the others.</summary>
    public int Order { get; set; }

    /// <summary>Visible layers, with one bit for each <see cref="Renderer.Layer"/>.</summary>
    public uint VisibleLayers { get; set; } = uint.MaxValue;

    /// <summary>Colour that fills the picture before the camera draws. Null keeps what is there.</summary>
    public Color? Background { get; set; }

    /// <summary>Texture on which the camera draws, or null for the screen.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>
    /// Object that the camera shows alone, with all its descendants, such as a figure in a window. Add <see cref="IsolatedRendering"/> to
    /// this object to hide it from all other cameras.
    /// </summary>
    public SceneObject? Subject { get; set; }

    /// <summary>Whether everything is shown in the colours of the day, even at night.</summary>
    public bool Unlit { get; set; }

    /// <summary>Rectangle that the camera fills, in pixels of the screen or of its <see cref="Target"/>.</summary>
    public RectF PixelRect
    {
        get
        {
            var size = Target == null ? Screen.Size : new Vector2(Target.Width, Target.Height);
            return new RectF(Viewport.Min * size, Viewport.Max * size);
        }
    }

    /// <summary>Smallest axis-aligned rectangle that contains the visible part of the world.</summary>
    public RectF View => BoundsOf(HalfView);

    /// <summary>Half the width and height of the visible part of the world, in world units.</summary>
    public Vector2 HalfView
    {
        get
        {
            var pixels = PixelRect;
            return new Vector2(OrthographicSize * pixels.Width / Math.Max(1, pixels.Height), OrthographicSize);
        }
    }

    public float PixelsPerUnit => ScaleAt(OrthographicSize);

    /// <summary>
    /// Converts positions in the world to pixels, counted from the bottom left corner. The world moves by whole pixels, so that lines stay
    /// sharp and don't flicker. Only while the zoom changes, it moves by parts of a pixel, because it would tremble otherwise.
    /// </summary>
    public Matrix3x2 WorldToPixels => ToPixels(OrthographicSize);

    /// <summary>Rotation of the camera in radians.</summary>
    private float Roll => Owner.Transform.WorldAngle * MathF.PI / 180;

    internal static List<Camera> All
    {
        get
        {
            Sort();
            return _all;
        }
    }

    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, WorldToPixels);

    public Vector2 ToWorld(Vector2 screen)
    {
        var matrix = WorldToPixels;
        return ViewToWorldDirection((screen - matrix.Translation) / PixelsPerUnit);
    }

    /// <summary>
    /// Converts a position in the world to a position in the camera's picture, from 0 to 1 and counted from the bottom left corner.
    /// </summary>
    public Vector2 ToViewport(Vector2 world) => (ToScreen(world) - PixelRect.Min) / PixelRect.Size;

    public Vector2 ViewportToWorld(Vector2 viewport) => ToWorld(PixelRect.Min + viewport * PixelRect.Size);

    /// <summary>Returns half the height of the visible part of the world at a distance from the camera, with perspective.</summary>
    public float OrthographicSizeAt(float distance) => MathF.Tan(FieldOfView * MathF.PI / 360) * distance;

    /// <summary>
    /// Returns the position in the world at a point of the screen and a distance from the camera. The distance matters only with
    /// perspective.
    /// </summary>
    public Vector2 ToWorld(Vector2 screen, float distance) => FieldOfView <= 0 ? ToWorld(screen) :
        Owner.Transform.WorldPosition + ViewToWorldDirection((screen - PixelRect.Center) / ScaleAt(OrthographicSizeAt(distance)));

    /// <summary>
    /// Calculates the visible part of the world at a depth, and the matrix from there to pixels. Returns false if nothing at this depth is
    /// visible.
    /// </summary>
    internal bool TryGetView(float depth, out Matrix3x2 worldToPixels, out RectF view)
    {
        var distance = depth - Owner.Transform.WorldDepth;
        var lens = OrthographicSizeAt(distance);
        worldToPixels = ToPixels(lens);
        view = BoundsOf(HalfView / OrthographicSize * lens);
        return distance >= Near && distance <= Far;
    }

    internal void Render(Painter painter)
    {
        var pixels = PixelRect;
        painter.PushClip(pixels, Matrix3x2.Identity);
        if (Background is { } background) painter.FillRect(pixels, Matrix3x2.Identity, background);
        var (world, lamps) = (Lights.World.Tint, Lights.Lamps.Tint);
        if (Unlit) Lights.World.Tint = Lights.Lamps.Tint = Color.White;
        if (Subject != null) (_subjectDrawList ??= new DrawList()).Gather(Subject);
        (Subject == null ? DrawList.World : _subjectDrawList!)
            .Draw(painter, WorldToPixels, View, VisibleLayers, FieldOfView > 0 ? this : null);
        (Lights.World.Tint, Lights.Lamps.Tint) = (world, lamps);
        painter.PopClip();
    }

    /// <summary>Remembers the zoom of each camera. Call this before a frame can change it.</summary>
    internal static void BeginFrame()
    {
        foreach (var camera in _all)
            (camera._hasZoomed, camera._lastSize) = (camera.OrthographicSize != camera._lastSize, camera.OrthographicSize);
    }

    protected override void OnEnabled()
    {
        _all.Add(this);
        _lastSize = OrthographicSize;
    }

    protected override void OnDisabled() => _all.Remove(this);

    private Matrix3x2 ToPixels(float orthographicSize)
    {
        var matrix = Matrix3x2.CreateScale(ScaleAt(orthographicSize));
        if (Roll != 0) matrix *= Matrix3x2.CreateRotation(-Roll);
        var at = PixelRect.Center - Vector2.Transform(Owner.Transform.WorldPosition, matrix);
        var isZooming = _hasZoomed || OrthographicSize != _lastSize;
        matrix.Translation = isZooming ? at : new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
        return matrix;
    }

    private float ScaleAt(float orthographicSize) => Math.Max(1, PixelRect.Height) / (2 * orthographicSize);

    /// <summary>Converts a direction in the camera's picture to a direction in the world.</summary>
    private Vector2 ViewToWorldDirection(Vector2 direction) =>
        Roll == 0 ? direction : Vector2.Transform(direction, Matrix3x2.CreateRotation(Roll));

    /// <summary>Returns the smallest axis-aligned rectangle that contains the visible part of the world.</summary>
    /// <param name="half">Half the width and height of the visible part.</param>
    private RectF BoundsOf(Vector2 half)
    {
        if (Roll != 0)
        {
            var (sin, cos) = MathF.SinCos(Roll);
            half = new Vector2(MathF.Abs(cos) * half.X + MathF.Abs(sin) * half.Y, MathF.Abs(sin) * half.X + MathF.Abs(cos) * half.Y);
        }
        return new RectF(Owner.Transform.WorldPosition - half, Owner.Transform.WorldPosition + half);
    }

    private static void Sort()
    {
        for (var i = 1; i < _all.Count; i++)
        {
            for (var at = i; at > 0 && _all[at - 1].Order > _all[at].Order; at--) (_all[at - 1], _all[at]) = (_all[at], _all[at - 1]);
        }
    }
}
