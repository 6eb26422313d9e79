namespace Fernhallow;

/// <summary>A particle of <see cref="ParticleController"/>, which flies in a curve.</summary>
public sealed class CurvedAnimation : Component
{
    private const float LongestFlight = 3;
    private const float WidestSwing = 1000;

    private Routine? AnimatedNum;

    /// <summary>Raised when the particle has landed or was interrupted, and can be used again.</summary>
    public event Action<CurvedAnimation>? AnimationEnd;

    /// <summary>Raised after <see cref="AnimationEnd"/>, when the flight is completely over.</summary>
    public event Action<CurvedAnimation>? AnimationReset;

    /// <summary>Called once, at the end of the current flight.</summary>
    public Action? endCall { get; set; }

    /// <summary>Share of the path that the particle flies in each fixed time step.</summary>
    public float speed { get; set; } = 0.04f;

    public Image? mRenderer => field ??= Owner.Get<Image>();

    /// <summary>Flies from one point of the screen to another. A flight that is in progress ends.</summary>
    public void Play(Vector2 StartPosition, Vector2 TargetPosition, Sprite? iSprite = null)
    {
        AnimatedNum?.Stop();
        if (iSprite != null) mRenderer?.Sprite = iSprite;
        Owner.Active = true;
        AnimatedNum = Run(Fly(StartPosition, TargetPosition));
    }

    /// <summary>
    /// Flies like <see cref="Play"/>, but can use another sorting layer. This works for particles with a canvas of their own.
    /// </summary>
    /// <param name="customLayer">Whether to change the sorting layer.</param>
    public void PlayOnLayer(Vector2 StartPosition, Vector2 TargetPosition, Sprite? iSprite = null, bool customLayer = false,
        string customLayerName = "")
    {
        if (customLayer && Owner.Get<Canvas>() is { } canvas) canvas.SortingLayer = customLayerName;
        Play(StartPosition, TargetPosition, iSprite);
    }

    /// <summary>Ends the flight without calling <see cref="endCall"/>.</summary>
    public void Interrupt()
    {
        if (!Owner.ActiveInScene) return;
        AnimatedNum?.Stop();
        endCall = null;
        AnimationEnd.Raise(this);
        AnimationReset.Raise(this);
    }

    private IEnumerator<Wait> Fly(Vector2 from, Vector2 to)
    {
        var forcedEnd = Time.Seconds + LongestFlight;
        var place = Owner.Transform;
        place.WorldPosition = to;
        var end = place.Position;
        place.WorldPosition = from;
        var start = place.Position;
        var swing = start - new Vector2(Dice.Float(-WidestSwing, WidestSwing), 0);
        for (var t = 0f; t <= 1 && Time.Seconds <= forcedEnd; t += speed)
        {
            place.Position = (1 - t) * (1 - t) * start + 2 * (1 - t) * t * swing + t * t * end;
            yield return Wait.FixedStep;
        }
        var call = endCall;
        endCall = null;
        call?.Invoke();
        yield return Wait.FixedStep;
        AnimationEnd.Raise(this);
        AnimationReset.Raise(this);
    }
}
