namespace Fernhallow;

/// <summary>
/// Animated hand that shows the player where to tap. Only one hand is visible at a time. The hand of a tutorial has priority over a hand
/// that points at a neighbour's wish.
/// </summary>
public sealed class PointingHand : Component
{
    private const float Beat = 0.5f;
    private const float SecondsOfRing = 1.1f;

    private static readonly List<PointingHand> _pointing = [];
    private static readonly ResetAtRestart _reset = new(_pointing.Clear);

    /// <summary>
    /// Whether the hand belongs to a wish in the village. Such a hand is hidden while a tutorial points at something, and while taps in the
    /// village are ignored.
    /// </summary>
    public bool IsLowPriority { get; set; }

    /// <summary>Hand that is visible now, or null.</summary>
    internal static PointingHand? Visible =>
        _pointing.FindLast(static h => !h.IsLowPriority && h.IsInReach && !h.IsCovered)
        ?? (GameStates.Allows(PlayerAction.TapWorld) && !GameStates.Is(GameState.Modal) ? _pointing.FindLast(static h => h.IsInReach)
            : null);

    /// <summary>
    /// Whether the hand can be seen and its target can be tapped. A closed window only disables its canvas, so its hand stays active.
    /// During a dialogue taps in the village are ignored.
    /// </summary>
    private bool IsInReach
    {
        get
        {
            for (var canvas = Owner.GetAbove<Canvas>(); canvas != null; canvas = canvas.ParentCanvas)
            {
                if (!canvas.Enabled || canvas.Mode == CanvasMode.World && !GameStates.Allows(PlayerAction.TapWorld)) return false;
            }
            return true;
        }
    }

    /// <summary>Whether a window or a popup covers the target. A tap there then belongs to that window.</summary>
    private bool IsCovered
    {
        get
        {
            if (UnderFinger.FirstOrDefault() is not { } front) return false;
            if (front.GetAbove<Canvas>() is not { Mode: not CanvasMode.World } over) return false;
            if (front.GetAbove<MenuWindow>() == null && front.GetAbove<PopupNavigationController>() == null) return false;
            return Owner.GetAbove<Canvas>() is { } own && (own.Mode == CanvasMode.World || own.Order < over.Order);
        }
    }

    /// <summary>Control at the tip of the hand, or null.</summary>
    private SceneObject? Target => UnderFinger.Select(static hit => hit.GetAbove<Control>()?.Owner)
        .FirstOrDefault(static control => control != null);

    private IEnumerable<SceneObject> UnderFinger
    {
        get
        {
            var bounds = Owner.Transform.Bounds;
            var tip = new Vector2(Owner.Get<Image>()!.Flipped ? bounds.Max.X : bounds.Min.X, bounds.Max.Y);
            return EventSystem.HitsAt(Owner.Transform.ToScreen(tip));
        }
    }

    /// <summary>
    /// Whether a wish in the village is covered by a button of the screen. The hand would then seem to point at that button.
    /// </summary>
    private bool PointsAtWrongControl =>
        IsLowPriority && UnderFinger.FirstOrDefault()?.GetAbove<Canvas>() is { Mode: not CanvasMode.World };

    /// <summary>Creates a hidden hand. Taps go through it to its target.</summary>
    public static SceneObject At(RectLayout rect, bool isLowPriority = false) =>
        Ui.Image("icon-hand", rect).Named("Hand").With(new PointingHand { IsLowPriority = isLowPriority }).Hidden();

    /// <summary>Shakes the target and shows rings around it, after the player has tapped elsewhere.</summary>
    public void DrawAttention()
    {
        var targetControl = Target;
        (targetControl ?? Owner).Shake(12, 0.9f);
        var (canvas, target) = (Owner.Parent!, (targetControl ?? Owner).Transform);
        var middle = canvas.Transform.FromScreen(target.ToScreen(target.Bounds.Center)) - canvas.Transform.Bounds.Center;
        for (var i = 0; i < 2; i++) Ring(canvas, middle, i * SecondsOfRing / 3);
    }

    /// <summary>Clicks the button at the tip of the hand if the player taps the hand itself.</summary>
    /// <returns>False if the tap missed the hand or there is no button.</returns>
    internal bool TakesTap(Pointer pointer)
    {
        var isOnIt = Owner.Transform.Bounds.Contains(Owner.Transform.FromScreen(pointer.Position));
        if (!isOnIt || Target?.Get<Button>() is not { } button) return false;
        button.Click();
        return true;
    }

    private static void Ring(SceneObject canvas, Vector2 middle, float delay)
    {
        const float size = 110;
        var ring = Ui.Image("fx-ring", RectLayout.Center(size, size, middle.X, middle.Y)).Named("Ring");
        canvas.Children.Add(ring);
        ring.Transform.Scale = Vector2.Zero;
        ring.Transform.ScaleTo(2.2f, SecondsOfRing, delay).With(Ease.OutQuad).Unscaled();
        ring.Get<Image>()!.FadeTo(0, SecondsOfRing, delay).With(Ease.InQuad).Unscaled();
        ring.Destroy(after: SecondsOfRing + delay);
    }

    protected override void OnEnabled()
    {
        _pointing.Add(this);
        Owner.Transform.Scale = Vector2.One;
        Owner.Transform.ScaleTo(1.18f, Beat).With(Ease.InOutQuad).Loop(backAndForth: true);
    }

    protected override void OnLateFrame() => Owner.Get<Image>()!.Enabled = Visible == this && !PointsAtWrongControl;

    protected override void OnDisabled()
    {
        _pointing.Remove(this);
        Tweens.Kill(Owner.Transform);
    }
}
