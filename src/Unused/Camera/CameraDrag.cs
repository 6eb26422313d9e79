namespace Fernhallow;

/// <summary>
/// Camera of a story scene. The player drags it by touching a surface of the UI. After a drag the camera glides on a little, and it never
/// leaves the bounds of the scene. The component belongs to the object of the camera. The village uses <see cref="CameraController"/>
/// instead.
/// </summary>
public sealed partial class CameraDrag : Component
{
    private const float SlowestGlide = 1;

    private Camera cameraObject = null!; // set in OnCreated
    private bool dragging;
    private Vector2 velocity;
    private Vector2 previousPosition;

    public event Action? onDrag;

    /// <summary>Direction to which drags can be limited.</summary>
    public enum DragDirection
    {
        Left,
        Right,
        Up,
        Down,
        All,
        None,
    }

    /// <summary>Surface of the UI on which the player drags the camera. Objects behind it can still be tapped.</summary>
    public SceneObject? eventsHandlerImage { get; set; }

    public bool inertia { get; set; } = true;

    /// <summary>Decides how long the camera glides on after a drag. With smaller values, it stops sooner.</summary>
    public float decelerationRate { get; set; } = 0.135f;

    public DragDirection draggableDirection { get; private set; } = DragDirection.All;

    public CameraSettings Settings { get; private set; } = new();

    public bool Dragging => dragging && draggableDirection != DragDirection.None;

    /// <summary>
    /// Whether the camera stays within the bounds of the scene. Setting it to false also turns dragging off, until
    /// <see cref="SetDraggableDirection"/> is called.
    /// </summary>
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

    /// <summary>Rotation of the view in degrees.</summary>
    public float Rotation { get => Owner.Transform.WorldAngle; set => Owner.Transform.WorldAngle = value; }

    public float FOV { get => cameraObject.FieldOfView; set => cameraObject.FieldOfView = value; }

    public Vector2 PositionBeforeBeginDrag { get; private set; }

    public Vector2 MoveDistanceSinceBeginDrag => Vector2.Abs(PositionBeforeBeginDrag - Position);

    /// <summary>Prepares the camera for a scene.</summary>
    /// <param name="focused">Activity in front of which the camera begins. If it is null, the camera begins at the position in the
    /// settings.</param>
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
