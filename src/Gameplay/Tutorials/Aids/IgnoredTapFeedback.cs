namespace Fernhallow;

/// <summary>
/// Reacts to taps on the UI that have no effect. A disabled button shakes and shows the reason; other places sparkle. During a tutorial the
/// button that the player should press moves, too. A tap beside a window shakes its close button.
/// </summary>
public sealed class IgnoredTapFeedback : Component
{
    private const int Order = 990;
    private const float SparkleSeconds = 0.6f;

    private const float SecondsToRead = 4;
    private const float LongestLine = 440;

    private readonly SceneObject _screen = Ui.Canvas("Glitter", Order);
    private readonly SceneObject _reason = Ui.StatusPlate(RectLayout.Center(0, 0));
    private Control? _explainedControl;
    private double _readAt;

    /// <summary>Text that explains why a button is disabled. Empty if no text is visible.</summary>
    internal string ShownReason => _reason.Active ? _reason.Label().Text : "";

    protected override void OnCreated()
    {
        Owner.Children.Add(_screen);
        _screen.Children.Add(_reason);
        Listen(() => Touches.Missed += AnswerTap, () => Touches.Missed -= AnswerTap);
        Listen(() => Touches.RawTouch += OnRawTouch, () => Touches.RawTouch -= OnRawTouch);
    }

    protected override void OnFrame()
    {
        if (Time.RealSeconds > _readAt || _explainedControl is not { Running: true, IsInteractable: false }) _reason.Active = false;
    }

    private void OnRawTouch(Finger finger, TouchPhase phase)
    {
        if (phase == TouchPhase.Pressed) _reason.Active = false;
    }

    private void AnswerTap(Pointer pointer, Control? disabledControl)
    {
        var pointingHand = PointingHand.Visible is { IsLowPriority: false } seen ? seen : null;
        pointingHand?.DrawAttention();
        if (pointingHand == null && disabledControl is { IsQuiet: false, Owner: var button })
        {
            // If the button is enabled by now, the player has only tapped too early, and no explanation is shown.
            if (!disabledControl.IsInteractable
                && disabledControl.DisabledReason?.Invoke() is { Length: > 0 } why) Explain(disabledControl, why);
            button.ShakeHead(Math.Clamp(1000 / button.Transform.Size.X, 3, 9)); // a small button needs a larger movement to be noticed
        }
        else Sparkle(_screen.Transform.FromScreen(pointer.Position));
        if (pointingHand == null && pointer.Over is { Name: "Shade", Parent: { } window }) CloseButtonOf(window)?.ShakeHead(9);
    }

    /// <summary>Shows the reason above the button, or below it if there is no room above.</summary>
    private void Explain(Control disabledControl, string reason)
    {
        var (words, button) = (_reason.Label(), disabledControl.Owner);
        words.Text = reason;
        var length = words.PreferredSize.X;
        var size = length > LongestLine ? new Vector2(length / 2 + 110, 98) : new Vector2(length + 60, 70);
        var (box, edges) = (button.Transform.Bounds, _screen.Transform.Bounds);
        var (min, max) = (OnScreen(box.Min), OnScreen(box.Max));
        // The text starts at the outer edge of the button and extends towards the middle of the screen. In the other direction, it could
        // cover the close button of the window.
        var x = (min.X + max.X) / 2;
        x -= MathF.Sign(x) * MathF.Max(0, (size.X - max.X + min.X) / 2);
        var y = max.Y + size.Y < edges.Max.Y ? max.Y + size.Y / 2 : min.Y - size.Y / 2;
        _reason.Rect = RectLayout.Center(size.X, size.Y, x, y);
        (_explainedControl, _readAt, _reason.Active) = (disabledControl, Time.RealSeconds + SecondsToRead, true);

        Vector2 OnScreen(Vector2 corner) => _screen.Transform.FromScreen(button.Transform.ToScreen(corner));
    }

    private static SceneObject? CloseButtonOf(SceneObject window) =>
        window.GetBelow<Button>().FirstOrDefault(static b => b.Owner.Name == "Close")?.Owner;

    private void Sparkle(Vector2 at)
    {
        var sparks = new ParticleEmitter
        {
            Sprite = Sprites.Get("fx-spark"), Lifetime = (0.35f, SparkleSeconds), Speed = (60, 130), Width = (18, 30), EndScale = 0.3f,
            Unscaled = true,
        };
        var puff = new SceneObject("Sparks") { Position = at, Components = { sparks } };
        _screen.Children.Add(puff);
        sparks.Burst(5);
        puff.Destroy(after: SparkleSeconds);
    }
}
