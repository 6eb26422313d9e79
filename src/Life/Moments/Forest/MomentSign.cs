namespace Fernhallow;

/// <summary>
/// A small sign at the edge of the screen: out there something new has come. The view stays where the player has left it, and a tap on the
/// sign leads there.
/// </summary>
public sealed class MomentSign : Component
{
    /// <summary>Of most moments.</summary>
    internal const float Height = 1.7f;

    /// <summary>What lies nearer to the edge of the picture hasn't been seen yet.</summary>
    private const float Edge = 0.05f;

    /// <summary>Seconds without a touch: it comes under nobody's finger, and what only passes by isn't seen.</summary>
    private const float Rest = 0.8f;

    private const float Nod = 14;

    /// <summary>Between it and the controls.</summary>
    private const float Air = 1;

    /// <summary>From here on an arrow that points down would lie over the word below the picture.</summary>
    private const float Steep = 0.4f;

    /// <summary>Controls hardly ever change while it is there.</summary>
    private const float SecondsBetweenLooks = 0.5f;

    /// <summary>The paper within the ring, on which the picture lies with all its corners.</summary>
    private const float Paper = 94;

    private static readonly RectLayout _above = RectLayout.At(0.5f, 1, 190, 36, 0, 20);
    private static readonly RectLayout _below = RectLayout.At(0.5f, 0, 190, 36, 0, -20);

    private NActivityData? _moment;
    private Vector2 _target;
    private double _nextLook;

    public required SceneObject Sign { get; init; }
    public required Image Look { get; init; }

    /// <summary>Turns around the sign's middle.</summary>
    public required SceneObject Arrow { get; init; }

    public required SceneObject Word { get; init; }

    internal static SceneObject Compose()
    {
        var arrow = Ui.Area("Arrow", RectLayout.Center(0, 0, 0, 4), Ui.Picture("icon-arrow-right", RectLayout.Center(52, 52, 78, 0)));
        var sign = Ui.RoundButton("icon-bubble", Ui.Key("Moment_New"), null, RectLayout.Center(0, 0), 0.8f).Named("New moment").Hidden();
        var look = sign.Children[0];
        sign.Children.Add(arrow);
        var way = new MomentSign { Sign = sign, Look = look.Get<Image>()!, Arrow = arrow, Word = sign.Children[1] };
        way.Look.Trimmed = true;
        sign.Button().Clicked += way.Lead;
        return Ui.Canvas("Way to a moment", 1, sign).With(way);
    }

    /// <summary>Until it was seen, or something newer comes.</summary>
    internal void PointAt(NActivityData moment)
    {
        _moment = moment;
        Look.Picture = MomentPicture.DrawingOf(moment.dataName);
        var size = Look.Picture is { } picture ? picture.TrimmedSize * (Paper / picture.TrimmedSize.Length()) : default;
        Look.Owner.Rect = RectLayout.Center(size.X, size.Y, 0, 6);
    }

    protected override void OnLateFrame()
    {
        if (_moment is not { } moment || Camera.Main is not { } camera) return;
        var there = VillageMoments.PlaceOf(moment) + new Vector2(0, Height / 3);
        var isInView = camera.ToViewport(there) is { X: > Edge and < 1 - Edge, Y: > Edge and < 1 - Edge };
        var isFree = Play.Modes == PlayMode.Free && !PassingHint.IsSpeaking; // it would lie over the words
        var isQuiet = isFree && Play.HaveHandsRested(Rest);
        if (isInView && isQuiet && moment is not NCharacterActivityData) UnseenMoments.NoteSeen(moment); // it has nothing more to say
        if ((isInView && isQuiet) || !IsThere(moment) || !UnseenMoments.IsUnseen(moment)) _moment = null;
        var isShown = _moment != null && !isInView && isFree;
        if (isShown && !Sign.Active)
        {
            if (!isQuiet) return; // not under a finger
            Sign.Active = true;
            Sign.Shake(Nod);
        }
        Sign.Active = isShown;
        if (isShown) Place(camera.ToScreen(there));
    }

    /// <summary>A balloon without a film flies off at once.</summary>
    private static bool IsThere(NActivityData moment) =>
        SnuvelActivityLoader.LoadedActivities.TryGetValue(moment, out var things) && things.Exists(static t => t.Owner.Active);

    private void Lead()
    {
        if (_moment is { } moment) CameraController.instance.OrNull()?.BringOut(VillageMoments.PlaceOf(moment), Height);
    }

    /// <summary>As near to it as the edges of the screen and the controls there allow.</summary>
    private void Place(Vector2 there)
    {
        if (Time.Seconds < _nextLook && Vector2.DistanceSquared(there, _target) < 0.25f) return;
        (_target, _nextLook) = (there, Time.Seconds + SecondsBetweenLooks);
        var half = Sign.Transform.Bounds.Through(Sign.Transform.LocalToWorld).Size * 0.8f; // with the arrow and the words
        var room = new Box(half, new Vector2(Screen.Width, Screen.Height) - half);
        var home = Vector2.Clamp(there, room.Min, room.Max);
        Box[] hidden = [.. Scenes.Find<ScreenControls>()?.SeenPlaces ?? []];
        var at = home + (ShortestWay.Out(new Box(home - half, home + half), hidden, Air,
            way => Vector2.Clamp(home + way, room.Min, room.Max) - home) ?? Vector2.Zero);
        var canvas = Owner.Transform;
        Sign.Transform.Offset = canvas.FromScreen(at) - canvas.Bounds.Center;
        var way = there - at;
        Arrow.Transform.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        Word.Rect = way.Y < -Steep * way.Length() ? _above : _below;
    }
}
