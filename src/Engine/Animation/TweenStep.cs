namespace Fernhallow.Engine;

/// <summary>Step that tweens a property of an object.</summary>
public abstract class TweenStep : FeedbackStep
{
    /// <summary>Animated object. Null for the object of the <see cref="FeedbackPlayer"/>.</summary>
    public SceneObject? Target { get; set; }

    public float Seconds { get; set; } = 0.3f;

    public Ease Ease { get; set; } = Ease.OutQuad;

    /// <summary>Whether the property returns to its first value within <see cref="Seconds"/>.</summary>
    public bool ReturnsToStart { get; set; }

    public override float Duration => Seconds;

    protected SceneObject TargetObject => Target ?? Player.Owner;

    /// <summary>Starts a tween with this length.</summary>
    protected abstract Tween StartTween(float seconds);

    protected override void OnPlay()
    {
        _tween?.Kill();
        if (ReturnsToStart) OnReset(); // the old tween may have stopped half-way, so the property first gets its original value back
        _tween = StartTween(ReturnsToStart ? Seconds / 2 : Seconds).With(Ease);
        if (ReturnsToStart) _tween.Loop(backAndForth: true, times: 2);
        if (Player.Unscaled) _tween.Unscaled();
    }

    protected override void OnStop() => _tween?.Kill();

    private Tween? _tween;
}
