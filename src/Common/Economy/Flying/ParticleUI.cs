namespace Fernhallow;

/// <summary>One flying reward. It returns to its pool after landing.</summary>
public sealed class ParticleUI : Component
{
    /// <summary>Seconds by which each flight is advanced at its start. Otherwise the reward would seem to stand still at first.</summary>
    private const float PARTICLES_UPDATE_DELTA = 0.33f;

    private ParticleConfig _config;
    private Action<SceneObject>? _startCallback;
    private Action<SceneObject>? _finishCallback;

    public event Action<ParticleUI, Action<SceneObject>?>? OnStart;

    /// <summary>
    /// Raised after the reward has returned to its pool. The second argument is the callback for the end of the flight, or null.
    /// </summary>
    public event Action<ParticleUI, Action<SceneObject>?>? OnFinish;

    public Image myImage => field ??= Owner.GetBelow<Image>(includeInactive: true).FirstOrDefault() ?? Owner.Add<Image>();

    public void Init(Canvas canvas, ParticleConfig config)
    {
        Owner.SetParent(canvas.Owner, keepWorld: true);
        _config = config;
    }

    public void SetActions(Action<SceneObject>? startAction, Action<SceneObject>? finishAction) =>
        (_startCallback, _finishCallback) = (startAction, finishAction);

    public void StartAnimation()
    {
        if (_config.AnimationType == ParticleAnimationType.LinearToTarget) Run(LinearToTarget());
        else if (_config.AnimationType == ParticleAnimationType.SmoothExpandToTarget) Run(SmoothExpandToTarget());
        OnStart.Raise(this, _startCallback);
    }

    public void Despawn()
    {
        Tweens.Kill(Owner.Transform);
        SetScale(_config.FromScale);
        SimplePool.Despawn(Owner);
        OnFinish.Raise(this, _finishCallback);
    }

    private IEnumerator<Wait> LinearToTarget()
    {
        Tweens.Kill(Owner.Transform);
        SetScale(_config.FromScale);
        yield return Wait.Seconds(Dice.Float(0, 0.02f));
        Fly([_config.TargetPoint], _config.AnimationTime);
        if (_config.DurationScaleAnim > 0) Grow();
    }

    private IEnumerator<Wait> SmoothExpandToTarget()
    {
        Tweens.Kill(Owner.Transform);
        SetScale(_config.FromScale);
        Grow();
        var side = Dice.InCircle();
        side = side.Length() > 0.00001f ? Vector2.Normalize(side) : Vector2.Zero;
        var bend = _config.SpawnPoint + side * Dice.Float(_config.SpawnRadioRange.X, _config.SpawnRadioRange.Y) * CanvasScale;
        yield return Wait.Frame;
        Fly([_config.SpawnPoint, ClampToScreen(bend), _config.TargetPoint], _config.AnimationTime * Dice.Float(0.95f, 1.05f));
    }

    /// <summary>
    /// World units per unit of the reference resolution. The radii are in reference units, but the points are in world units.
    /// </summary>
    private float CanvasScale => _config.ToCanvas.Owner.Transform.WorldScale.X;

    /// <summary>Keeps a point on the screen, so that a flight from the screen's edge bends inwards.</summary>
    private Vector2 ClampToScreen(Vector2 point)
    {
        var (screen, half) = (_config.ToCanvas.Owner.Transform, Owner.Transform.Bounds.Size / 2 * CanvasScale);
        return Vector2.Clamp(point, screen.ToWorld(screen.Bounds.Min) + half, screen.ToWorld(screen.Bounds.Max) - half);
    }

    private void Fly(Vector2[] points, float seconds)
    {
        var transform = Owner.Transform;
        var path = new SmoothPath([transform.WorldPosition, .. points]);
        var tween = Tweens.To(transform, () => 0f,
            progress => transform.WorldPosition = path.At(progress) + progress * _config.TargetShift, 1, seconds).OnComplete(Despawn);
        if (_config.EaseType is { } ease) tween.With(ease);
        else if (_config.AnimationCurve is { } curve) tween.With(curve);
        tween.Advance(PARTICLES_UPDATE_DELTA);
    }

    private void Grow() => Owner.Transform.ScaleTo(_config.ToScale, _config.DurationScaleAnim).With(Ease.Linear);

    private void SetScale(float scale) => Owner.Transform.Scale = new Vector2(scale);
}
