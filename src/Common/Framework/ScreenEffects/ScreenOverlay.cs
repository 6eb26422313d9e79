namespace Fernhallow;

/// <summary>
/// Composes the overlay of <see cref="ScreenEffectsManager"/>: a plain colour, and a curtain of leaves that closes from both sides.
/// </summary>
internal static class ScreenOverlay
{
    private const int Order = 1000;

    /// <summary>Slightly larger than the screen, because the screen's edges could be visible otherwise.</summary>
    private static readonly RectLayout _whole = RectLayout.Fill(-10, -10, -10, -10);

    /// <summary>As dark as the leaves, so that the overlay doesn't dazzle the player at night.</summary>
    private static readonly Color _shade = Color.Hex("#2F5A41");

    private static readonly Template _template = new(ScreenEffectsManager.PREFAB_NAME, Compose);

    internal static void Register() => Resources.Register(_template);

    private static SceneObject Compose()
    {
        var plain = Ui.Backdrop().Named("Plain");
        plain.Get<Image>()!.Tint = _shade with { A = 0 };
        plain.Get<Image>()!.TakesTouches = false;
        var animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Leaves") };
        var leaves = Ui.Container("Leaves", RectLayout.Fill(), ComposeSide("Left"), ComposeSide("Right")).With(animator).Hidden();
        var effects = new ScreenEffectsManager
        {
            overlayImage = plain.Get<Image>()!,
            transitionGameobject = leaves,
            transitionAnimator = animator,
        };
        animator.On(nameof(ScreenEffectsManager.OnFinishTransitionAnimation), effects.OnFinishTransitionAnimation);
        return Ui.Canvas(ScreenEffectsManager.PREFAB_NAME, Order, plain, leaves).With(effects);
    }

    /// <summary>Composes the leaves of one side, "Left" or "Right", in the position in which they cover the screen.</summary>
    internal static SceneObject ComposeSide(string side) => new(side)
    {
        Rect = _whole,
        Components = { new Image { Sprite = Sprites.Get("overlay-leaves/" + side.ToLowerInvariant()), FillsAndCrops = true } },
    };
}
