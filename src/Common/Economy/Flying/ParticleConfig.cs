namespace Fernhallow;

public enum ParticleAnimationType
{
    LinearToTarget,
    SmoothExpandToTarget,
}

/// <summary>Path, duration and size of a flying reward. Points lie on the canvas, in world units.</summary>
public record struct ParticleConfig
{
    public ParticleConfig(Canvas toCanvas) => ToCanvas = toCanvas;

    public Canvas ToCanvas { get; set; }
    public Vector2 SpawnPoint { get; set; }
    public Vector2 TargetPoint { get; set; }

    /// <summary>Spot that may move during the flight, so that the reward lands where the spot is then. Null for a fixed target.</summary>
    public ParticleUISpot? MovingTarget { get; set; }
    public ParticleAnimationType AnimationType { get; set; }
    public float AnimationTime { get; set; } = 1;

    /// <summary>Easing of the flight. If set, <see cref="AnimationCurve"/> is ignored.</summary>
    public Ease? EaseType { get; set; }
    public Curve? AnimationCurve { get; set; }

    /// <summary>Shortest and longest pause after each particle, in seconds.</summary>
    public Vector2 SpawnRatioRange { get; set; } = new(0.1f, 0.15f);

    /// <summary>
    /// Smallest and largest distance from the start to the bend of a curved flight, in units of the reference resolution.
    /// </summary>
    public Vector2 SpawnRadioRange { get; set; } = new(60, 120);
    public float FromScale { get; set; } = 1;
    public float ToScale { get; set; } = 1;
    public float DurationScaleAnim { get; set; }

    public readonly bool IsEaseTypeSet => EaseType != null;

    public void SetAnimationType(ParticleAnimationType type) => AnimationType = type;

    public void SetAnimationTime(float seconds) => AnimationTime = seconds;

    public void SetEaseType(Ease ease) => EaseType = ease;

    public void SetAnimationCurve(Curve curve) => AnimationCurve = curve;

    public void SetSpawnRatioRange(float min, float max) => SpawnRatioRange = new Vector2(min, max);

    public void SetSpawnRadioRange(float min, float max) => SpawnRadioRange = new Vector2(min, max);

    public void SetScaleAnimation(float fromScale, float toScale, float duration) =>
        (FromScale, ToScale, DurationScaleAnim) = (fromScale, toScale, duration);

    public void SetSpawnPointFromWorldPoint(Vector2 worldPosition) => SpawnPoint = Place(worldPosition, CameraRef.Instance.MainCamera);

    /// <summary>
    /// Starts the flight in the centre of an object of the world or the UI. If the object is outside of the screen, the flight starts at
    /// the screen's edge, because a longer flight would be too fast to see.
    /// </summary>
    public void SetSpawnPointFromObject(SceneObject sceneObject)
    {
        var transform = sceneObject.Transform;
        var edge = new Vector2(Screen.Height * 0.05f);
        var middle = transform.ToScreen(transform.IsRect ? transform.Bounds.Center : Vector2.Zero);
        SetSpawnPointFromCanvasPoint(Vector2.Clamp(middle, edge, Screen.Size - edge));
    }

    /// <param name="viewportPoint">Position on the screen, from 0 to 1 in both directions.</param>
    public void SetSpawnPointFromViewportPoint(Vector2 viewportPoint) =>
        SetSpawnPointFromWorldPoint(CameraRef.Instance.MainCamera.ViewportToWorld(viewportPoint));

    public void SetSpawnPointFromCanvasPoint(Vector2 positionReference, Camera? cameraReference = null) =>
        SpawnPoint = Place(positionReference, cameraReference);

    public void SetSpawnPointFromCanvasPoint(ParticleUISpot spawnSpot) =>
        SetSpawnPointFromCanvasPoint(spawnSpot.PositionReference, spawnSpot.CameraReference);

    public void SetTargetPointFromWorldPoint(Vector2 targetWorldPosition) =>
        TargetPoint = Place(targetWorldPosition, CameraRef.Instance.MainCamera);

    public void SetTargetPointFromCanvasPoint(Vector2 targetPositionReference, Camera? targetCameraReference = null) =>
        TargetPoint = Place(targetPositionReference, targetCameraReference);

    public void SetTargetPointFromCanvasPoint(ParticleUISpot particleUITarget) =>
        SetTargetPointFromCanvasPoint(particleUITarget.PositionReference, particleUITarget.CameraReference);

    /// <summary>Sets the target to a spot that may move during the flight.</summary>
    public void FollowTarget(ParticleUISpot spot)
    {
        SetTargetPointFromCanvasPoint(spot);
        MovingTarget = spot;
    }

    /// <summary>Distance by which the target has moved since the start of the flight.</summary>
    public readonly Vector2 TargetShift =>
        MovingTarget is { Running: true } spot ? Place(spot.PositionReference, spot.CameraReference) - TargetPoint : Vector2.Zero;

    private readonly Vector2 Place(Vector2 reference, Camera? camera) =>
        UIPositionUtility.ReferencePointToWorldPointInCanvasRectangle(reference, camera, ToCanvas);
}
