namespace Fernhallow.Tutorials;

/// <summary>
/// A hand that beats gently while it shows where to tap. Of several only one is seen: the newest of a lesson, or else the newest wish.
/// </summary>
public sealed class PointingHand : Component
{
    private const float Beat = 0.5f;

    private static readonly List<PointingHand> _pointing = [];
    private static readonly ResetAtRestart _reset = new(_pointing.Clear);

    /// <summary>A wish in the village steps back when a lesson points at something.</summary>
    public bool IsWish { get; init; }

    /// <summary>It begins hidden, and lets taps through to what it points at.</summary>
    public static SceneObject At(RectLayout rect, bool isWish = false) =>
        Ui.Picture("icon-hand", rect).Named("Hand").With(new PointingHand { IsWish = isWish }).Hidden();

    protected override void OnEnabled()
    {
        _pointing.Add(this);
        ShowOne();
        Owner.Transform.Scale = Vector2.One;
        Owner.Transform.ScaleTo(1.18f, Beat).With(Ease.InOutQuad).Loop(backAndForth: true);
    }

    protected override void OnDisabled()
    {
        _pointing.Remove(this);
        ShowOne();
        Tweens.Kill(Owner.Transform);
    }

    private static void ShowOne()
    {
        var shown = _pointing.FindLast(static h => !h.IsWish) ?? _pointing.LastOrDefault();
        foreach (var hand in _pointing) hand.Owner.Get<Image>()!.Enabled = hand == shown;
    }
}
