namespace Fernhallow;

/// <summary>
/// A hand that beats gently while it shows where to tap. Of several only one is seen: the newest of a lesson, or else the newest wish.
/// </summary>
public sealed class PointingHand : Component
{
    private const float Beat = 0.5f;
    private const float SecondsOfRing = 1.1f;

    private static readonly List<PointingHand> _pointing = [];
    private static readonly ResetAtRestart _reset = new(_pointing.Clear);

    /// <summary>A wish in the village steps back when a lesson points at something, and while nobody could fulfil it.</summary>
    public bool IsLowPriority { get; set; }

    /// <summary>The one that the player follows.</summary>
    internal static PointingHand? Visible =>
        _pointing.FindLast(static h => !h.IsLowPriority && h.IsInReach && !h.IsCovered)
        ?? (GameStates.Allows(PlayerAction.TapWorld) && !GameStates.Is(GameState.Modal) ? _pointing.FindLast(static h => h.IsInReach)
            : null);

    /// <summary>
    /// A closed window only switches its canvas off: its hand goes on beating there. In the village taps rest during a talk.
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

    /// <summary>A window or a question lies over what it points at: whoever taps there has that in mind.</summary>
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

    /// <summary>The control under its finger.</summary>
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

    /// <summary>A wish of the village under a button of the screen: the hand would point at that.</summary>
    private bool PointsAtWrongControl =>
        IsLowPriority && UnderFinger.FirstOrDefault()?.GetAbove<Canvas>() is { Mode: not CanvasMode.World };

    /// <summary>It begins hidden, and lets taps through to what it points at.</summary>
    public static SceneObject At(RectLayout rect, bool isLowPriority = false) =>
        Ui.Image("icon-hand", rect).Named("Hand").With(new PointingHand { IsLowPriority = isLowPriority }).Hidden();

    /// <summary>A tap went elsewhere: what is to be pressed stirs, and rings spread from it.</summary>
    public void DrawAttention()
    {
        var meant = Target;
        (meant ?? Owner).Shake(12, 0.9f);
        var (canvas, target) = (Owner.Parent!, (meant ?? Owner).Transform);
        var middle = canvas.Transform.FromScreen(target.ToScreen(target.Bounds.Center)) - canvas.Transform.Bounds.Center;
        for (var i = 0; i < 2; i++) Ring(canvas, middle, i * SecondsOfRing / 3);
    }

    /// <summary>Whoever taps the hand itself means the button under its finger.</summary>
    /// <returns>False for a tap beside it.</returns>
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
