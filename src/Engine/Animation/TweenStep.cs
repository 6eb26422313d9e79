namespace Fernhallow.Engine;

/// <summary>A step that tweens something of an object: the player's own unless another is set.</summary>
public abstract class TweenStep : FeedbackStep
{
    public SceneObject? Target { get; set; }

    public float Seconds { get; set; } = 0.3f;

    public Ease Ease { get; set; } = Ease.OutQuad;

    /// <summary>Goes there and comes back within its time.</summary>
    public bool ReturnsToStart { get; set; }

    public override float Duration => Seconds;

    protected SceneObject TargetObject => Target ?? Player.Owner;

    /// <summary>Starts the tween that lasts as long as told.</summary>
    protected abstract Tween StartTween(float seconds);

    protected override void OnPlay()
    {
        _tween?.Kill();
        if (ReturnsToStart) OnReset(); // played again half-way, it would come back to there and stay
        _tween = StartTween(ReturnsToStart ? Seconds / 2 : Seconds).With(Ease);
        if (ReturnsToStart) _tween.Loop(backAndForth: true, times: 2);
        if (Player.Unscaled) _tween.Unscaled();
    }

    protected override void OnStop() => _tween?.Kill();

    private Tween? _tween;
}
