namespace Fernhallow.Engine;

/// <summary>A step that tweens something of an object: the player's own unless another is set.</summary>
public abstract class TweenStep : FeedbackStep
{
    public SceneObject? Target { get; set; }

    public float Seconds { get; set; } = 0.3f;

    public Ease Ease { get; set; } = Ease.OutQuad;

    /// <summary>Goes there and comes back within its time.</summary>
    public bool Returns { get; set; }

    public override float Duration => Seconds;

    protected SceneObject Thing => Target ?? Player.Owner;

    /// <summary>Starts the tween that lasts as long as told.</summary>
    protected abstract Tween Go(float seconds);

    protected override void OnPlay()
    {
        _tween?.Kill();
        if (Returns) OnReset(); // played again half-way, it would come back to there and stay
        _tween = Go(Returns ? Seconds / 2 : Seconds).With(Ease);
        if (Returns) _tween.Loop(backAndForth: true, times: 2);
        if (Player.Unscaled) _tween.Unscaled();
    }

    protected override void OnStop() => _tween?.Kill();

    private Tween? _tween;
}

public sealed class ScaleStep : TweenStep
{
    private Vector2 _rest;

    public Vector2 To { get; set; } = new(1.15f);

    protected override void OnInitialize() => _rest = Thing.Transform.Scale;

    protected override Tween Go(float seconds) => Thing.Transform.ScaleTo(To, seconds);

    protected override void OnReset() => Thing.Transform.Scale = _rest;
}

public sealed class MoveStep : TweenStep
{
    private Vector2 _rest;

    /// <summary>Distance from where the object stood at first.</summary>
    public Vector2 By { get; set; }

    protected override void OnInitialize() => _rest = Thing.Transform.Position;

    protected override Tween Go(float seconds) => Thing.Transform.MoveTo(_rest + By, seconds);

    protected override void OnReset() => Thing.Transform.Position = _rest;
}

public sealed class TurnStep : TweenStep
{
    private float _rest;

    public float By { get; set; }

    protected override void OnInitialize() => _rest = Thing.Transform.Angle;

    protected override Tween Go(float seconds) => Thing.Transform.TurnTo(_rest + By, seconds);

    protected override void OnReset() => Thing.Transform.Angle = _rest;
}

public sealed class TintStep : TweenStep
{
    private Color _rest = Color.White;

    public Color To { get; set; } = Color.White;

    private ITinted Tinted => Thing.Get<ITinted>() ?? throw new InvalidOperationException($"\"{Thing.Name}\" has nothing to colour.");

    protected override void OnInitialize() => _rest = Tinted.Tint;

    protected override Tween Go(float seconds) => Tinted.TintTo(To, seconds);

    protected override void OnReset() => Tinted.Tint = _rest;
}

public sealed class ParticleStep : FeedbackStep
{
    public ParticleEmitter? Emitter { get; set; }

    /// <summary>Throws this many at once; 0 plays the emitter as it was authored.</summary>
    public int Burst { get; set; }

    public override float Duration => Emitter is { } emitter ? emitter.Duration + emitter.Life.Most : 0;

    protected override void OnPlay()
    {
        if (Burst > 0) Emitter?.Burst(Burst);
        else Emitter?.Play();
    }

    protected override void OnStop() => Emitter?.Stop();
}

/// <summary>Switches an object on or off.</summary>
public sealed class SwitchStep : FeedbackStep
{
    public required SceneObject Target { get; set; }

    public bool On { get; set; } = true;

    protected override void OnPlay() => Target.Active = On;

    protected override void OnReset() => Target.Active = !On;
}

/// <summary>Calls anything, for example a sound.</summary>
public sealed class CallStep(Action act) : FeedbackStep
{
    protected override void OnPlay() => act();
}
