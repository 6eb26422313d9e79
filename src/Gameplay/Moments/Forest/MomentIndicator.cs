namespace Fernhallow;

/// <summary>
/// A small sign at the edge of the screen: out there something new has come. The view stays where the player has left it, and a tap on the
/// sign leads there.
/// </summary>
public sealed class MomentIndicator : Component
{
    /// <summary>Of most moments.</summary>
    internal const float Height = 1.7f;

    /// <summary>What lies nearer to the edge of the picture hasn't been seen yet.</summary>
    private const float EdgeMargin = 0.05f;

    /// <summary>Seconds without a touch: it comes under nobody's finger, and what only passes by isn't seen.</summary>
    private const float IdleSeconds = 0.8f;

    private const float Nod = 14;

    /// <summary>Between it and the controls.</summary>
    private const float Air = 1;

    /// <summary>From here on an arrow that points down would lie over the word below the picture.</summary>
    private const float MinArrowSlope = 0.4f;

    /// <summary>Controls hardly ever change while it is there.</summary>
    private const float SecondsBetweenChecks = 0.5f;

    /// <summary>The paper within the ring, on which the picture lies with all its corners.</summary>
    private const float Paper = 94;

    private static readonly RectLayout _above = RectLayout.At(0.5f, 1, 190, 36, 0, 20);
    private static readonly RectLayout _below = RectLayout.At(0.5f, 0, 190, 36, 0, -20);

    private NActivityData? _moment;
    private Vector2 _target;
    private double _nextCheck;

    public required SceneObject Indicator { get; init; }
    public required Image MomentImage { get; init; }

    /// <summary>Turns around the sign's middle.</summary>
    public required SceneObject Arrow { get; init; }

    public required SceneObject Caption { get; init; }

    internal static SceneObject Compose()
    {
        var arrow = Ui.Container("Arrow", RectLayout.Center(0, 0, 0, 4), Ui.Image("icon-arrow-right", RectLayout.Center(52, 52, 78, 0)));
        var sign = Ui.RoundButton("icon-bubble", Ui.Key("Moment_New"), null, RectLayout.Center(0, 0), 0.8f).Named("New moment").Hidden();
        var look = sign.Children[0];
        sign.Children.Add(arrow);
        var way = new MomentIndicator { Indicator = sign, MomentImage = look.Get<Image>()!, Arrow = arrow, Caption = sign.Children[1] };
        way.MomentImage.Trimmed = true;
        sign.Button().Clicked += way.MoveCameraToMoment;
        return Ui.Canvas("Way to a moment", 1, sign).With(way);
    }

    /// <summary>Until it was seen, or something newer comes.</summary>
    internal void PointAt(NActivityData moment)
    {
        _moment = moment;
        MomentImage.Sprite = MomentView.SpriteOf(moment.dataName);
        var size = MomentImage.Sprite is { } picture ? picture.TrimmedSize * (Paper / picture.TrimmedSize.Length()) : default;
        MomentImage.Owner.Rect = RectLayout.Center(size.X, size.Y, 0, 6);
    }

    protected override void OnLateFrame()
    {
        if (_moment is not { } moment || Camera.Main is not { } camera) return;
        var there = VillageMoments.PositionOf(moment) + new Vector2(0, Height / 3);
        var isInView = camera.ToViewport(there) is { X: > EdgeMargin and < 1 - EdgeMargin, Y: > EdgeMargin and < 1 - EdgeMargin };
        var isFree = GameStates.Current == GameState.Free && !PassingHint.IsSpeaking; // it would lie over the words
        var isQuiet = isFree && GameStates.NoInputFor(IdleSeconds);
        if (isInView && isQuiet && moment is not NCharacterActivityData) UnseenMoments.MarkSeen(moment); // it has nothing more to say
        if ((isInView && isQuiet) || !IsThere(moment) || !UnseenMoments.IsUnseen(moment)) _moment = null;
        var isShown = _moment != null && !isInView && isFree;
        if (isShown && !Indicator.Active)
        {
            if (!isQuiet) return; // not under a finger
            Indicator.Active = true;
            Indicator.Shake(Nod);
        }
        Indicator.Active = isShown;
        if (isShown) Place(camera.ToScreen(there));
    }

    /// <summary>A balloon without a film flies off at once.</summary>
    private static bool IsThere(NActivityData moment) =>
        SnuvelActivityLoader.LoadedActivities.TryGetValue(moment, out var things) && things.Exists(static t => t.Owner.Active);

    private void MoveCameraToMoment()
    {
        if (_moment is { } moment) CameraController.instance.OrNull()?.BringIntoView(VillageMoments.PositionOf(moment), Height);
    }

    /// <summary>As near to it as the edges of the screen and the controls there allow.</summary>
    private void Place(Vector2 there)
    {
        if (Time.Seconds < _nextCheck && Vector2.DistanceSquared(there, _target) < 0.25f) return;
        (_target, _nextCheck) = (there, Time.Seconds + SecondsBetweenChecks);
        var half = Indicator.Transform.Bounds.Transform(Indicator.Transform.LocalToWorld).Size * 0.8f; // with the arrow and the words
        var room = new RectF(half, new Vector2(Screen.Width, Screen.Height) - half);
        var home = Vector2.Clamp(there, room.Min, room.Max);
        RectF[] hidden = [.. Scenes.Find<ScreenControls>()?.VisibleBounds ?? []];
        var at = home + (ShortestMove.IntoView(new RectF(home - half, home + half), hidden, Air,
            way => Vector2.Clamp(home + way, room.Min, room.Max) - home) ?? Vector2.Zero);
        var canvas = Owner.Transform;
        Indicator.Transform.Offset = canvas.FromScreen(at) - canvas.Bounds.Center;
        var way = there - at;
        Arrow.Transform.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        Caption.Rect = way.Y < -MinArrowSlope * way.Length() ? _above : _below;
    }
}
