namespace Fernhallow;

/// <summary>A point of a particle's way: how far along it, and how much of the bow it takes.</summary>
public readonly record struct ParticlePathPoint(float positionRelativePath, float variationRelativePath);

/// <summary>
/// A particle of <see cref="ParticleManager"/>. It flies in a bow to an object of the UI, shrinks on the way and goes back to its pool.
/// </summary>
public sealed class ParticleUILegacy : Component
{
    private Action? startCallback;
    private Action? finishCallback;

    public string poolKeyName { get; set; } = "";

    /// <summary>Name of the object to fly to. Without one, and without an offset, it stays where it is.</summary>
    public string targetName { get; set; } = "";

    /// <summary>Flies this far from where it stands instead.</summary>
    public Vector2? RelativePosition { get; set; }

    public Image? particleImage { get; set; }

    public Vector2 movePathDelayRange { get; set; } = new(0, 0.02f);

    /// <summary>Pixels of the reference screen in a second, or seconds.</summary>
    public float movePathAnimTime { get; set; } = 600;

    public bool movePathSpeedBase { get; set; } = true;
    public Curve movePathAnimCurve { get; set; } = Curve.Linear;

    /// <summary>Range of the bow, as a part of the way's length.</summary>
    public Vector2 movePathPosVariation { get; set; } = new(-0.25f, 0.25f);

    public ParticlePathPoint[] pointsConfig { get; set; } = [new(0.05f, 1), new(0.5f, 0.7f), new(0.9f, 0.14f)];
    public float scaleAnimTime { get; set; } = 1;
    public Ease scaleEaseType { get; set; } = Ease.InSine;
    public Vector2 normalScale { get; set; } = Vector2.One;
    public Vector2 endScale { get; set; } = new(0.5f);

    internal SceneObject? originalParent { get; set; }

    public void SetSprite(Picture particleSprite) => particleImage?.Picture = particleSprite;

    public void SetActions(Action? startAction, Action? finishAction) => (startCallback, finishCallback) = (startAction, finishAction);

    public void InitParticle()
    {
        if (targetName.Length > 0 || RelativePosition != null) MoveToTarget();
        startCallback?.Invoke();
    }

    public void MoveToTarget()
    {
        var target = RelativePosition is { } way ? Owner.Transform.WorldPosition + way : Scenes.Find(targetName)?.Transform.WorldPosition;
        if (target is { } to)
        {
            Run(MoveInPath(to));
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
        if (originalParent.Alive()) Owner.SetParent(originalParent, keepWorld: true);
        PoolManager.Instance.GetPrefabPool(poolKeyName).Despawn(Owner);
        finishCallback?.Invoke();
    }

    protected override void OnDisabled() => Tweens.Kill(Owner.Transform);

    private IEnumerator<Wait> MoveInPath(Vector2 end)
    {
        var place = Owner.Transform;
        Tweens.Kill(place);
        place.Scale = normalScale;
        var start = place.WorldPosition;
        var path = new SmoothPath([start, .. WayPoints(start, end, Dice.Float(movePathPosVariation.X, movePathPosVariation.Y)), end]);
        yield return Wait.Seconds(Dice.Float(movePathDelayRange.X, movePathDelayRange.Y));
        var pixels = Owner.GetAbove<Canvas>()!.Owner.Transform.WorldScale.X;
        var seconds = movePathSpeedBase ? path.Length / (movePathAnimTime * pixels) : movePathAnimTime;
        Tweens.To(place, () => 0f, way => place.WorldPosition = path.At(way), 1, seconds).With(movePathAnimCurve).OnComplete(Despawn);
        if (normalScale != endScale) place.ScaleTo(endScale, scaleAnimTime).With(scaleEaseType);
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
