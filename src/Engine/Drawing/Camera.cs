namespace Fernhallow.Engine;

/// <summary>
/// Looks straight at the world from its object's position and shows it on a part of the screen or on a stage. Everything has the size it has,
/// near or far, unless <see cref="FieldOfView"/> is set.
/// </summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> _all = [];

    private static readonly ResetAtRestart _reset = new(_all.Clear);

    private DrawList? _cast;

    /// <summary>The first one that films for the screen; null when there is none.</summary>
    public static Camera? Main
    {
        get
        {
            Sort();
            foreach (var camera in _all)
            {
                if (camera.Stage == null) return camera;
            }
            return null;
        }
    }

    /// <summary>Half the height of what it sees, in units of the world.</summary>
    public float LensSize { get; set; } = 5;

    /// <summary>Vertical angle in degrees. With one, things become smaller with their depth behind the camera's own; 0 looks without perspective.</summary>
    public float FieldOfView { get; set; }

    /// <summary>With perspective, nearer things are not seen.</summary>
    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    /// <summary>The part of the screen it fills, from 0 to 1.</summary>
    public Box Viewport { get; set; } = new(Vector2.Zero, Vector2.One);

    /// <summary>Cameras with a larger order draw over the others.</summary>
    public int Order { get; set; }

    /// <summary>A bit for each <see cref="Renderer.Layer"/> it sees.</summary>
    public uint Sees { get; set; } = uint.MaxValue;

    /// <summary>Fills its picture before it draws; null leaves what is there.</summary>
    public Color? Background { get; set; }

    /// <summary>Films into this texture instead of the screen.</summary>
    public Stage? Stage { get; set; }

    /// <summary>Shows only this object and all below it, such as a figure on its stage. A <see cref="Backstage"/> on it hides it from all others.</summary>
    public SceneObject? Subject { get; set; }

    /// <summary>Shows everything in the colours of the day, whatever the hour.</summary>
    public bool Unlit { get; set; }

    /// <summary>Its picture in pixels of the screen or the stage.</summary>
    public Box Pixels
    {
        get
        {
            var size = Stage == null ? Screen.Size : new Vector2(Stage.Width, Stage.Height);
            return new Box(Viewport.Min * size, Viewport.Max * size);
        }
    }

    /// <summary>What it sees of the world.</summary>
    public Box View
    {
        get
        {
            var half = HalfView;
            return new Box(Owner.Transform.WorldPosition - half, Owner.Transform.WorldPosition + half);
        }
    }

    /// <summary>Half the size of what it sees.</summary>
    public Vector2 HalfView
    {
        get
        {
            var pixels = Pixels;
            return new Vector2(LensSize * pixels.Width / Math.Max(1, pixels.Height), LensSize);
        }
    }

    /// <summary>From the world to pixels, counted from the bottom left. The world moves by whole pixels, which keeps its lines calm and crisp.</summary>
    public Matrix3x2 WorldToPixels => ToPixels(LensSize);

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
        return (screen - matrix.Translation) / matrix.M11;
    }

    /// <summary>From the world to its picture, 0 to 1 from the bottom left.</summary>
    public Vector2 ToViewport(Vector2 world) => (ToScreen(world) - Pixels.Min) / Pixels.Size;

    public Vector2 ViewportToWorld(Vector2 viewport) => ToWorld(Pixels.Min + viewport * Pixels.Size);

    public Vector2 ScreenToViewport(Vector2 screen) => (screen - Pixels.Min) / Pixels.Size;

    public Vector2 ViewportToScreen(Vector2 viewport) => Pixels.Min + viewport * Pixels.Size;

    /// <summary>Half the height of what it sees at a distance from it, with perspective.</summary>
    public float LensSizeAt(float distance) => MathF.Tan(FieldOfView * MathF.PI / 360) * distance;

    /// <summary>The point of the world under a point of the screen, at a distance from the camera, which matters with perspective.</summary>
    public Vector2 ToWorld(Vector2 screen, float distance) => FieldOfView <= 0 ? ToWorld(screen) :
        Owner.Transform.WorldPosition + (screen - Pixels.Center) * (2 * LensSizeAt(distance) / Math.Max(1, Pixels.Height));

    /// <summary>The way to pixels, and the visible part of the world, at a depth. False when nothing there is seen.</summary>
    internal bool Look(float depth, out Matrix3x2 worldToPixels, out Box view)
    {
        var distance = depth - Owner.Transform.WorldDepth;
        var lens = LensSizeAt(distance);
        var half = HalfView / LensSize * lens;
        worldToPixels = ToPixels(lens);
        view = new Box(Owner.Transform.WorldPosition - half, Owner.Transform.WorldPosition + half);
        return distance >= Near && distance <= Far;
    }

    internal void Film(Painter painter)
    {
        var pixels = Pixels;
        painter.PushClip(pixels, Matrix3x2.Identity);
        if (Background is { } background) painter.Fill(pixels, Matrix3x2.Identity, background);
        var (world, buildings) = (Lights.World.Tint, Lights.Buildings.Tint);
        if (Unlit) Lights.World.Tint = Lights.Buildings.Tint = Color.White;
        if (Subject != null) (_cast ??= new DrawList()).Gather(Subject);
        (Subject == null ? DrawList.World : _cast!).Draw(painter, WorldToPixels, View, Sees, FieldOfView > 0 ? this : null);
        (Lights.World.Tint, Lights.Buildings.Tint) = (world, buildings);
        painter.PopClip();
    }

    protected override void OnEnabled() => _all.Add(this);

    protected override void OnDisabled() => _all.Remove(this);

    private Matrix3x2 ToPixels(float lensSize)
    {
        var pixels = Pixels;
        var scale = pixels.Height / (2 * lensSize);
        var at = pixels.Center - Owner.Transform.WorldPosition * scale;
        return new Matrix3x2(scale, 0, 0, scale, MathF.Round(at.X), MathF.Round(at.Y));
    }

    private static void Sort()
    {
        for (var i = 1; i < _all.Count; i++)
        {
            for (var at = i; at > 0 && _all[at - 1].Order > _all[at].Order; at--) (_all[at - 1], _all[at]) = (_all[at], _all[at - 1]);
        }
    }
}
