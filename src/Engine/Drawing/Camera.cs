namespace Fernhallow.Engine;

/// <summary>
/// Looks straight at the world from its object's position and shows it on a part of the screen or on a stage. Everything has the size it
/// has, near or far, unless <see cref="FieldOfView"/> is set. Turned, it shows everything turned the other way.
/// </summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> _all = [];

    private static readonly ResetAtRestart _reset = new(_all.Clear);

    private DrawList? _subjectDrawList;

    /// <summary>The first one that films for the screen; null when there is none.</summary>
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

    /// <summary>Half the height of what it sees, in units of the world.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>Vertical angle in degrees. With one, things become smaller with their depth behind the camera's own; 0 looks without
    /// perspective.</summary>
    public float FieldOfView { get; set; }

    /// <summary>With perspective, nearer things are not seen.</summary>
    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    /// <summary>The part of the screen it fills, from 0 to 1.</summary>
    public RectF Viewport { get; set; } = new(Vector2.Zero, Vector2.One);

    /// <summary>Cameras with a larger order draw over the others.</summary>
    public int Order { get; set; }

    /// <summary>A bit for each <see cref="Renderer.Layer"/> it sees.</summary>
    public uint VisibleLayers { get; set; } = uint.MaxValue;

    /// <summary>Fills its picture before it draws; null leaves what is there.</summary>
    public Color? Background { get; set; }

    /// <summary>Films into this texture instead of the screen.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>Shows only this object and all below it, such as a figure on its stage. A <see cref="IsolatedRendering"/> on it hides it
    /// from all others.</summary>
    public SceneObject? Subject { get; set; }

    /// <summary>Shows everything in the colours of the day, whatever the hour.</summary>
    public bool Unlit { get; set; }

    /// <summary>Its picture in pixels of the screen or the stage.</summary>
    public RectF PixelRect
    {
        get
        {
            var size = Target == null ? Screen.Size : new Vector2(Target.Width, Target.Height);
            return new RectF(Viewport.Min * size, Viewport.Max * size);
        }
    }

    /// <summary>What it sees of the world; more than that when it is turned.</summary>
    public RectF View => BoundsOf(HalfView);

    /// <summary>Half the size of its picture, in units of the world.</summary>
    public Vector2 HalfView
    {
        get
        {
            var pixels = PixelRect;
            return new Vector2(OrthographicSize * pixels.Width / Math.Max(1, pixels.Height), OrthographicSize);
        }
    }

    public float PixelsPerUnit => ScaleAt(OrthographicSize);

    /// <summary>From the world to pixels, counted from the bottom left. The world moves by whole pixels, which keeps its lines calm and
    /// crisp.</summary>
    public Matrix3x2 WorldToPixels => ToPixels(OrthographicSize);

    /// <summary>How far it is turned, in radians.</summary>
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

    /// <summary>From the world to its picture, 0 to 1 from the bottom left.</summary>
    public Vector2 ToViewport(Vector2 world) => (ToScreen(world) - PixelRect.Min) / PixelRect.Size;

    public Vector2 ViewportToWorld(Vector2 viewport) => ToWorld(PixelRect.Min + viewport * PixelRect.Size);

    /// <summary>Half the height of what it sees at a distance from it, with perspective.</summary>
    public float OrthographicSizeAt(float distance) => MathF.Tan(FieldOfView * MathF.PI / 360) * distance;

    /// <summary>The point of the world under a point of the screen, at a distance from the camera, which matters with
    /// perspective.</summary>
    public Vector2 ToWorld(Vector2 screen, float distance) => FieldOfView <= 0 ? ToWorld(screen) :
        Owner.Transform.WorldPosition + ViewToWorldDirection((screen - PixelRect.Center) / ScaleAt(OrthographicSizeAt(distance)));

    /// <summary>The way to pixels, and the visible part of the world, at a depth. False when nothing there is seen.</summary>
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

    protected override void OnEnabled() => _all.Add(this);

    protected override void OnDisabled() => _all.Remove(this);

    private Matrix3x2 ToPixels(float orthographicSize)
    {
        var matrix = Matrix3x2.CreateScale(ScaleAt(orthographicSize));
        if (Roll != 0) matrix *= Matrix3x2.CreateRotation(-Roll);
        var at = PixelRect.Center - Vector2.Transform(Owner.Transform.WorldPosition, matrix);
        matrix.Translation = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
        return matrix;
    }

    private float ScaleAt(float orthographicSize) => Math.Max(1, PixelRect.Height) / (2 * orthographicSize);

    /// <summary>From a way in its picture to one in the world.</summary>
    private Vector2 ViewToWorldDirection(Vector2 direction) =>
        Roll == 0 ? direction : Vector2.Transform(direction, Matrix3x2.CreateRotation(Roll));

    /// <summary>The upright box around a part of the world that it sees.</summary>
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
