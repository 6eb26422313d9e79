namespace Fernhallow;

/// <summary>
/// Button at the edge of the screen that points to a new moment outside the view. The camera doesn't move by itself. A tap on the button
/// moves the camera to the moment.
/// </summary>
public sealed class MomentIndicator : Component
{
    /// <summary>Height of most moments, in world units.</summary>
    internal const float Height = 1.7f;

    /// <summary>
    /// Width of a strip along the edges of the screen, as a fraction of the screen's size. A moment in this strip counts as outside the
    /// view.
    /// </summary>
    private const float EdgeMargin = 0.05f;

    /// <summary>
    /// Seconds without input before the button appears or a moment counts as seen. The button must not appear under the player's finger,
    /// and the player doesn't notice a moment while scrolling past it.
    /// </summary>
    private const float IdleSeconds = 0.8f;

    private const float ShakeDegrees = 14;

    /// <summary>Distance between this button and other controls, in pixels.</summary>
    private const float Gap = 1;

    /// <summary>
    /// If the arrow points down more steeply than this, the caption moves above the button, because the arrow would cover it. From 0
    /// (level) to 1 (straight down).
    /// </summary>
    private const float MinArrowSlope = 0.4f;

    /// <summary>Seconds between two checks of the other controls, which hardly ever change while the button is visible.</summary>
    private const float SecondsBetweenChecks = 0.5f;

    /// <summary>
    /// Diameter of the white paper disc in the button, in pixels. The moment's image must fit on the disc with all its corners.
    /// </summary>
    private const float PaperDiameter = 94;

    private static readonly RectLayout _above = RectLayout.At(0.5f, 1, 190, 36, 0, 20);
    private static readonly RectLayout _below = RectLayout.At(0.5f, 0, 190, 36, 0, -20);

    private NActivityData? _moment;
    private Vector2 _target;
    private double _nextCheck;

    public required SceneObject Indicator { get; init; }
    public required Image MomentImage { get; init; }

    /// <summary>Arrow that turns around the middle of the button.</summary>
    public required SceneObject Arrow { get; init; }

    public required SceneObject Caption { get; init; }

    internal static SceneObject Compose()
    {
        var arrow = Ui.Container("Arrow", RectLayout.Center(0, 0, 0, 4), Ui.Image("icon-arrow-right", RectLayout.Center(52, 52, 78, 0)));
        var button = Ui.RoundButton("icon-bubble", Ui.Key("Moment_New"), null, RectLayout.Center(0, 0), 0.8f).Named("New moment").Hidden();
        var image = button.Children[0];
        button.Children.Add(arrow);
        var way =
            new MomentIndicator { Indicator = button, MomentImage = image.Get<Image>()!, Arrow = arrow, Caption = button.Children[1] };
        way.MomentImage.Trimmed = true;
        button.Button().Clicked += way.MoveCameraToMoment;
        return Ui.Canvas("Way to a moment", 1, button).With(way);
    }

    /// <summary>Points to a moment until the player has seen it, or until this method is called for a newer one.</summary>
    internal void PointAt(NActivityData moment)
    {
        _moment = moment;
        MomentImage.Sprite = MomentView.SpriteOf(moment.dataName);
        var size = MomentImage.Sprite is { } picture ? picture.TrimmedSize * (PaperDiameter / picture.TrimmedSize.Length()) : default;
        MomentImage.Owner.Rect = RectLayout.Center(size.X, size.Y, 0, 6);
    }

    protected override void OnLateFrame()
    {
        if (_moment is not { } moment || Camera.Main is not { } camera) return;
        var there = VillageMoments.PositionOf(moment) + new Vector2(0, Height / 3);
        var isInView = camera.ToViewport(there) is { X: > EdgeMargin and < 1 - EdgeMargin, Y: > EdgeMargin and < 1 - EdgeMargin };
        // while a hint is visible, the button would cover its text
        var isFree = GameStates.Current == GameState.Free && !PassingHint.IsSpeaking;
        var isQuiet = isFree && GameStates.NoInputFor(IdleSeconds);
        // a moment without a dialogue counts as seen as soon as the player has looked at it
        if (isInView && isQuiet && moment is not NCharacterActivityData) UnseenMoments.MarkSeen(moment);
        if ((isInView && isQuiet) || !IsThere(moment) || !UnseenMoments.IsUnseen(moment)) _moment = null;
        var isShown = _moment != null && !isInView && isFree;
        if (isShown && !Indicator.Active)
        {
            if (!isQuiet) return; // the button must not appear under the player's finger
            Indicator.Active = true;
            Indicator.Shake(ShakeDegrees);
        }
        Indicator.Active = isShown;
        if (isShown) Place(camera.ToScreen(there));
    }

    /// <summary>
    /// Whether the moment stands in the village. It may already have left: the balloon, for example, flies away at once if there is no ad.
    /// </summary>
    private static bool IsThere(NActivityData moment) =>
        SnuvelActivityLoader.LoadedActivities.TryGetValue(moment, out var controllers) && controllers.Exists(static t => t.Owner.Active);

    private void MoveCameraToMoment()
    {
        if (_moment is { } moment) CameraController.instance.OrNull()?.BringIntoView(VillageMoments.PositionOf(moment), Height);
    }

    /// <summary>Places the button as close to the moment as the edges of the screen and the other controls allow.</summary>
    private void Place(Vector2 there)
    {
        if (Time.Seconds < _nextCheck && Vector2.DistanceSquared(there, _target) < 0.25f) return;
        (_target, _nextCheck) = (there, Time.Seconds + SecondsBetweenChecks);
        // the size includes the arrow and the caption
        var half = Indicator.Transform.Bounds.Transform(Indicator.Transform.LocalToWorld).Size * 0.8f;
        var limits = new RectF(half, new Vector2(Screen.Width, Screen.Height) - half);
        var start = Vector2.Clamp(there, limits.Min, limits.Max);
        RectF[] hidden = [.. Scenes.Find<ScreenControls>()?.VisibleBounds ?? []];
        var at = start + (ShortestMove.IntoView(new RectF(start - half, start + half), hidden, Gap,
            way => Vector2.Clamp(start + way, limits.Min, limits.Max) - start) ?? Vector2.Zero);
        var canvas = Owner.Transform;
        Indicator.Transform.Offset = canvas.FromScreen(at) - canvas.Bounds.Center;
        var way = there - at;
        Arrow.Transform.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        Caption.Rect = way.Y < -MinArrowSlope * way.Length() ? _above : _below;
    }
}
