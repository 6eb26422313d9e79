namespace Fernhallow;

/// <summary>Spotlight that darkens the screen except for one object, at which a hand points. Only this object can be tapped.</summary>
public sealed class UnmaskUIController : Component
{
    /// <summary>Sorting order of the canvas: above windows, below dialogues.</summary>
    internal const int Order = 300;

    private const float HandSize = 96;

    /// <summary>
    /// Distance between the hand and the lower edge of the screen, as a fraction of the hand's size. It leaves room for the hand's
    /// animation.
    /// </summary>
    private const float HandMargin = 0.64f;

    private bool _hiding;

    public required Spotlight Screen { get; init; }
    public required SceneObject HandTutorial { get; init; }

    /// <summary>
    /// Finds the object in the spotlight. It is called again whenever the spotlight is switched on, and in each frame while it is visible.
    /// </summary>
    public required Func<SceneObject?> Mask { get; init; }
    public float showTime { get; init; } = 0.5f;
    public float hideTime { get; set; } = 0.3f;
    public float ShowDelay { get; set; }
    public float HiddenAlpha { get; set; } = 0.2f;
    public float ShowingAlpha { get; set; } = 0.8f;

    public bool showing { get; private set; }

    /// <summary>Creates a hidden spotlight.</summary>
    /// <param name="mask">Finds the object that stays visible and can be tapped.</param>
    internal static UnmaskUIController Over(Func<SceneObject?> mask, bool isRound = false, float overhang = 0, float headroom = 0)
    {
        var light = new Spotlight { Round = isRound, Overhang = overhang, Headroom = headroom };
        var hand = PointingHand.At(RectLayout.Center(HandSize, HandSize));
        var unmask = new UnmaskUIController { Screen = light, HandTutorial = hand, Mask = mask, ShowingAlpha = 0.62f };
        _ = Ui.Container("Spotlight", RectLayout.Fill(), hand).With(light, unmask).Hidden();
        return unmask;
    }

    /// <summary>Fades the spotlight in, also while it is still fading out.</summary>
    public void InitUnmask()
    {
        if (showing && !_hiding) return;
        var from = showing ? Screen.Opacity : HiddenAlpha;
        (showing, _hiding) = (true, false);
        Tweens.Kill(Screen);
        HandTutorial.Active = false;
        Owner.Active = true;
        Screen.Target = Mask();
        Screen.Opacity = from;
        Screen.FadeTo(ShowingAlpha, showTime, ShowDelay).With(Ease.Linear).OnStart(() => HandTutorial.Active = true);
    }

    public void Disable()
    {
        if (!showing || _hiding) return;
        _hiding = true;
        Tweens.Kill(Screen);
        Screen.FadeTo(HiddenAlpha, hideTime).With(Ease.Linear)
            .OnStart(() => HandTutorial.Active = false).OnComplete(() => Owner.Active = false);
    }

    /// <summary>Moves the hole of the spotlight to a position that belongs to no object.</summary>
    public void MoveMask(Vector2 position)
    {
        Screen.Target = null;
        Screen.Hole = new RectF(position - Screen.Hole.Size / 2, position + Screen.Hole.Size / 2);
    }

    public void MoveHand(Vector2 position) => HandTutorial.Transform.Offset = position;

    protected override void OnDisabled()
    {
        Tweens.Kill(Screen);
        HandTutorial.Active = showing = _hiding = false;
    }

    /// <summary>Places the hand below the object, on the side where there is room, so that it covers nothing.</summary>
    protected override void OnLateFrame()
    {
        // the list in the window may have created its cards again, so the old target no longer exists
        if (Mask() is { } wanted && wanted != Screen.Target) Screen.Target = wanted;
        var (hole, room) = (Screen.ShownHole, Owner.Transform.Bounds);
        var isAtEdge = hole.Max.X + HandSize > room.Max.X;
        // the image of the hand is mirrored and not its object, because the animation overwrites the object's scale
        HandTutorial.Get<Image>()?.Flipped = isAtEdge;
        var x = isAtEdge ? hole.Min.X - HandSize * 0.2f : hole.Max.X + HandSize * 0.2f;
        MoveHand(new Vector2(x, MathF.Max(hole.Min.Y - HandSize * 0.1f, room.Min.Y + HandSize * HandMargin)) - room.Center);
    }
}
