namespace Fernhallow.Tutorials;

/// <summary>A hand that beats gently while it shows where to tap.</summary>
public sealed class PointingHand : Component
{
    private const float Beat = 0.5f;

    /// <summary>It begins hidden, and lets taps through to what it points at.</summary>
    public static SceneObject At(RectLayout rect) => Ui.Picture("icon-hand", rect).Named("Hand").With(new PointingHand()).Hidden();

    protected override void OnEnabled()
    {
        Owner.Transform.Scale = Vector2.One;
        Owner.Transform.ScaleTo(1.18f, Beat).With(Ease.InOutQuad).Loop(backAndForth: true);
    }

    protected override void OnDisabled() => Tweens.Kill(Owner.Transform);
}
