namespace Fernhallow;

/// <summary>
/// A point on the curved path of a particle. The first value is the progress from the start (0) to the target (1). The second value is the
/// distance from the straight line, where 1 is the full width of the curve.
/// </summary>
public readonly record struct ParticlePathPoint(float positionRelativePath, float variationRelativePath);

/// <summary>How the points of a path are connected.</summary>
public enum PathType
{
    Linear,
    CatmullRom,
}

/// <summary>
/// A particle of <see cref="ParticleManager"/>. It flies in a curve to an object of the UI, gets smaller on the way, and returns to its
/// pool.
/// </summary>
public sealed class ParticleUILegacy : Component
{
    private Action? startCallback;
    private Action? finishCallback;
    private Vector2 _relativePosition;
    private Vector2 _targetPosition;

    /// <summary>Raised when the particle starts. The second argument is the first callback of <see cref="SetActions"/>.</summary>
    public event Action<ParticleUILegacy, Action?>? OnStart;

    /// <summary>
    /// Raised when the particle is back in its pool. The second argument is the second callback of <see cref="SetActions"/>.
    /// </summary>
    public event Action<ParticleUILegacy, Action?>? OnFinish;

    public string poolKeyName { get; set; } = "";

    /// <summary>
    /// Name of the object to which the particle flies. If it is empty, and <see cref="useRelativePosition"/> is false, the particle doesn't
    /// move.
    /// </summary>
    public string targetName { get; set; } = "";

    /// <summary>
    /// Whether the particle flies over a fixed distance, which is set with <see cref="TargetPosition"/>, instead of to an object.
    /// </summary>
    public bool useRelativePosition { get; set; }

    /// <summary>Position to which the particle flies. The setter takes the distance from the current position instead.</summary>
    public Vector2 TargetPosition
    {
        get => useRelativePosition ? _targetPosition : TargetTransform?.WorldPosition ?? Owner.Transform.WorldPosition;
        set => _relativePosition = value;
    }

    /// <summary>Transform of the object called <see cref="targetName"/>. The object is searched for again until it exists.</summary>
    public Transform? TargetTransform => field is { Owner.Destroyed: false } ? field : field = Scenes.Find(targetName)?.Transform;

    public Image? particleImage { get; set; }

    public Vector2 movePathDelayRange { get; set; } = new(0, 0.02f);

    /// <summary>
    /// Speed in pixels of the reference screen per second. If <see cref="movePathSpeedBase"/> is false, this is the duration of the flight
    /// in seconds.
    /// </summary>
    public float movePathAnimTime { get; set; } = 600;

    public bool movePathSpeedBase { get; set; } = true;
    public Curve movePathAnimCurve { get; set; } = Curve.Linear;

    /// <summary>
    /// Smallest and largest width of the curve. 1 is the distance between start and target. Negative values bend the curve to the other
    /// side.
    /// </summary>
    public Vector2 movePathPosVariation { get; set; } = new(-0.25f, 0.25f);

    public PathType movePathType { get; set; } = PathType.CatmullRom;

    public ParticlePathPoint[] pointsConfig { get; set; } = [new(0.05f, 1), new(0.5f, 0.7f), new(0.9f, 0.14f)];

    /// <summary>
    /// Seconds until the particle has its final size. If <see cref="scaleSpeedBased"/> is true, this is the change of the scale per second.
    /// </summary>
    public float scaleAnimTime { get; set; } = 1;

    public bool scaleSpeedBased { get; set; }
    public Ease scaleEaseType { get; set; } = Ease.InSine;
    public Vector2 normalScale { get; set; } = Vector2.One;
    public Vector2 endScale { get; set; } = new(0.5f);

    internal SceneObject? originalParent { get; set; }

    public void SetSprite(Sprite particleSprite) => particleImage?.Sprite = particleSprite;

    public void SetActions(Action? startAction, Action? finishAction) => (startCallback, finishCallback) = (startAction, finishAction);

    public void InitParticle()
    {
        if (targetName.Length > 0 || useRelativePosition) MoveToTarget();
        OnStart.Raise(this, startCallback);
    }

    public void MoveToTarget()
    {
        _targetPosition = Owner.Transform.WorldPosition + _relativePosition;
        if (useRelativePosition || TargetTransform != null)
        {
            Run(MoveInPath(TargetPosition));
            return;
        }
        Log.Error($"{this} finds no \"{targetName}\" to fly to.");
        Despawn();
    }

    public void DespawnByTime(float time) => Run(GoLater(time));

    public void Despawn()
    {
        Tweens.Kill(Owner.Transform);
        Owner.Transform.Scale = normalScale;
        Reparent();
        PoolManager.Instance.GetPrefabPool(poolKeyName).Despawn(Owner);
        OnFinish.Raise(this, finishCallback);
    }

    /// <summary>Moves the object back to the parent from which it was taken. Its place on the screen stays the same.</summary>
    public void Reparent()
    {
        if (originalParent.Alive()) Owner.SetParent(originalParent, keepWorld: true);
    }

    protected override void OnDisabled() => Tweens.Kill(Owner.Transform);

    private IEnumerator<Wait> MoveInPath(Vector2 end)
    {
        var place = Owner.Transform;
        Tweens.Kill(place);
        place.Scale = normalScale;
        var start = place.WorldPosition;
        var path = new SmoothPath([start, .. WayPoints(start, end, Dice.Float(movePathPosVariation.X, movePathPosVariation.Y)), end],
            isStraight: movePathType == PathType.Linear);
        yield return Wait.Seconds(Dice.Float(movePathDelayRange.X, movePathDelayRange.Y));
        var pixels = Owner.GetAbove<Canvas>()!.Owner.Transform.WorldScale.X;
        var seconds = movePathSpeedBase ? path.Length / (movePathAnimTime * pixels) : movePathAnimTime;
        Tweens.To(place, () => 0f, way => place.WorldPosition = path.At(way), 1, seconds).With(movePathAnimCurve).OnComplete(Despawn);
        if (normalScale == endScale) yield break;
        var shrinking = scaleSpeedBased ? Vector2.Distance(normalScale, endScale) / scaleAnimTime : scaleAnimTime;
        place.ScaleTo(endScale, shrinking).With(scaleEaseType);
    }

    private IEnumerable<Vector2> WayPoints(Vector2 start, Vector2 end, float bow)
    {
        var way = end - start;
        var side = new Vector2(-way.Y, way.X) * bow;
        return pointsConfig.Select(p => start + way * Math.Clamp(p.positionRelativePath, 0, 1) + side * p.variationRelativePath);
    }

    private IEnumerator<Wait> GoLater(float seconds)
    {
        yield return Wait.Seconds(seconds);
        Despawn();
    }
}
