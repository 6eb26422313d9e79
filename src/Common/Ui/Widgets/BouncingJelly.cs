namespace Fernhallow;

/// <summary>Makes its object bounce, so that the player notices it.</summary>
public sealed class BouncingJelly : Component
{
    private bool _IsDoingTween;
    private Vector2 originalScale = Vector2.One;
    private Vector2 originalLocalPosition;

    public bool PlayOnStart { get; set; }
    public float bounceHeight { get; set; } = 2;
    public float bounceDuration { get; set; } = 1;
    public Vector2 SquashScale { get; set; } = new(1, 0.5f);
    public Vector2 StretchScale { get; set; } = new(1, 1.2f);

    /// <summary>
    /// Position of the object while it doesn't bounce. In the UI, this is the distance from the anchor, which stays the same when the size
    /// of the window changes.
    /// </summary>
    private Vector2 BasePosition
    {
        get => Owner.Transform.IsRect ? Owner.Transform.Offset : Owner.Transform.Position;
        set
        {
            if (Owner.Transform.IsRect) Owner.Transform.Offset = value;
            else Owner.Transform.Position = value;
        }
    }

    public void ActivateBounciness()
    {
        if (_IsDoingTween) return;
        _IsDoingTween = true;
        var place = Owner.Transform;
        place.MoveYTo(place.Position.Y + bounceHeight, bounceDuration).With(Ease.OutSine).Loop(backAndForth: true);
        place.Scale = SquashScale;
        place.ScaleTo(StretchScale, bounceDuration).With(Ease.Linear).Loop(backAndForth: true);
    }

    public void DeactivateBounciness()
    {
        if (!_IsDoingTween) return;
        _IsDoingTween = false;
        Tweens.Kill(Owner.Transform);
        Owner.Transform.Scale = originalScale;
        BasePosition = originalLocalPosition;
    }

    protected override void OnCreated() => (originalScale, originalLocalPosition) = (Owner.Transform.Scale, BasePosition);

    protected override void OnStarted()
    {
        if (PlayOnStart) ActivateBounciness();
    }
}
