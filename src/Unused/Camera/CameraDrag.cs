namespace Fernhallow;

/// <summary>
/// The camera of a story scene. It is dragged over a surface of the UI, glides on a little, stays within the scene, and looks closely at an
/// activity when it is told to. It stands on the camera's object. The village is seen by <see cref="CameraController"/>.
/// </summary>
public sealed partial class CameraDrag : Component
{
    private const float SlowestGlide = 1;

    private Camera cameraObject = null!; // set in OnCreated
    private bool dragging;
    private Vector2 velocity;
    private Vector2 previousPosition;

    public event Action? onDrag;

    /// <summary>Which way the finger may go.</summary>
    public enum DragDirection
    {
        Left,
        Right,
        Up,
        Down,
        All,
        None,
    }

    /// <summary>The surface that is dragged. What lies behind it can still be tapped.</summary>
    public SceneObject? eventsHandlerImage { get; set; }

    public bool inertia { get; set; } = true;

    /// <summary>The smaller, the sooner a glide ends.</summary>
    public float decelerationRate { get; set; } = 0.135f;

    public DragDirection draggableDirection { get; private set; } = DragDirection.All;

    public CameraSettings Settings { get; private set; } = new();

    public bool Dragging => dragging && draggableDirection != DragDirection.None;

    /// <summary>Without bounds it can't be dragged either, until a direction is set again.</summary>
    public bool RestrictPositionInsideBounds
    {
        get;
        set
        {
            field = value;
            if (!value) draggableDirection = DragDirection.None;
        }
    } = true;

    public Vector2 Position
    {
        get => Owner.Transform.WorldPosition;
        set => Owner.Transform.WorldPosition = RestrictPositionInsideBounds
            ? Settings.GetClampedPosition(value, Settings.HalfView(cameraObject)) : value;
    }

    /// <summary>Degrees by which the picture is turned.</summary>
    public float Rotation { get => Owner.Transform.WorldAngle; set => Owner.Transform.WorldAngle = value; }

    public float FOV { get => cameraObject.FieldOfView; set => cameraObject.FieldOfView = value; }

    public Vector2 PositionBeforeBeginDrag { get; private set; }

    public Vector2 MoveDistanceSinceBeginDrag => Vector2.Abs(PositionBeforeBeginDrag - Position);

    /// <summary>Begins a scene, in front of the activity that has the focus or where the settings say.</summary>
    public void Initialize(CameraSettings settings, NActivityController? focused = null)
    {
        StopMoving();
        ProcessingFocus = false;
        Settings = settings;
        (cameraObject.VisibleLayers, cameraObject.FieldOfView) = (settings.cullingMask, settings.fov);
        (cameraObject.Near, cameraObject.Far) = (settings.nearClipPlane, settings.farClipPlane);
        Owner.Transform.WorldDepth = settings.depth;
        Rotation = settings.rotation.Z;
        Position = settings.position with { X = focused?.FocusPosition.X ?? settings.position.X };
    }

    public void SetDraggableDirection(DragDirection direction) => draggableDirection = direction;

    internal void BeginDrag()
    {
        if (!CanDrag) return;
        PositionBeforeBeginDrag = previousPosition = Position;
        dragging = true;
        onDrag.Raise();
    }

    internal void Drag(Vector2 delta)
    {
        if (!CanDrag || !dragging) return;
        if (Settings.draggableAxis == DragAxis.Horizontal) delta.Y = 0;
        if (Settings.draggableAxis == DragAxis.Vertical) delta.X = 0;
        var isAgainst = draggableDirection switch
        {
            DragDirection.Left => delta.X < 0,
            DragDirection.Right => delta.X > 0,
            DragDirection.Up => delta.Y < 0,
            DragDirection.Down => delta.Y > 0,
            _ => false,
        };
        if (isAgainst) return;
        Position -= delta * (2 * Settings.HalfView(cameraObject).Y / Math.Max(1, cameraObject.PixelRect.Height));
        onDrag.Raise();
    }

    internal void EndDrag() => dragging = false;

    protected override void OnCreated()
    {
        cameraObject = Require<Camera>();
        if (eventsHandlerImage == null) draggableDirection = DragDirection.None;
        else eventsHandlerImage.Add<CameraDragSurface>(surface => surface.Camera = this);
    }

    protected override void OnDestroyed() => StopMoving();

    protected override void OnLateFrame()
    {
        var seconds = Time.UnscaledDelta;
        if (Moving || seconds <= 0) return;
        if (!dragging && velocity != Vector2.Zero)
        {
            velocity *= MathF.Pow(decelerationRate / 10, seconds);
            velocity = new Vector2(Moves(velocity.X), Moves(velocity.Y));
            Position += velocity * seconds;
        }
        else if (dragging && inertia)
        {
            velocity += ((Position - previousPosition) / seconds - velocity) * Math.Clamp(seconds * 10, 0, 1);
        }
        previousPosition = Position;
    }

    private bool CanDrag => !Moving && draggableDirection != DragDirection.None;

    private static float Moves(float speed) => MathF.Abs(speed) < SlowestGlide ? 0 : speed;
}
