namespace Fernhallow;

/// <summary>
/// What wants to be seen in the village. A clock looks for a place in which it hides neither a bubble nor a moment nor an older clock nor
/// another building: over its roof, else before its own walls, else higher up, and a little aside if need be. It fades out while the
/// controls of the screen would cut it in half. A building's bubble only comes down before its own walls, for what stands behind.
/// </summary>
internal sealed class LabelPlacement : Component
{
    private const float Step = 0.1f;
    private const float MaxLift = 1.2f;
    private const float SideStep = 0.35f;
    private const float SecondsBetweenChecks = 0.1f;
    private const float FadeSeconds = 0.2f;

    /// <summary>A sign behind another can't be read, and most of a house still can be tapped.</summary>
    private const float LabelOverlapWeight = 10;

    /// <summary>For each unit that it comes down: its own building wants to be seen, too.</summary>
    private const float LoweringWeight = 0.15f;

    /// <summary>And for each unit that it goes up: far from its building nobody knows whose it is.</summary>
    private const float LiftWeight = 0.3f;

    /// <summary>Where it hangs at another house, it tells that one's time.</summary>
    private const float WrongHouseWeight = 1;

    /// <summary>From its foot, when it has grown.</summary>
    private static readonly RectF _bubble = new(new Vector2(-0.3f, 0), new Vector2(0.3f, 0.62f));

    private static readonly List<LabelPlacement> _shown = [];
    private static readonly ResetAtRestart _reset = new(_shown.Clear);

    private BuildingObject? _building;
    private double _nextCheck;
    private bool _isFree = true;

    /// <summary>Only clocks look for a place and fade.</summary>
    public bool IsFixed { get; init; }

    /// <summary>What is seen of it, from its object; its rectangle unless set.</summary>
    public RectF? VisibleBounds { get; init; }

    /// <summary>How far before its own building it may come down.</summary>
    public float MaxLowering { get; init; }

    /// <summary>In the world.</summary>
    private RectF Place => (VisibleBounds ?? Owner.Transform.Bounds).Transform(Owner.Transform.LocalToWorld);

    internal static bool IsUnderLabel(Vector2 point) => _shown.Exists(s => s.Place.Contains(point));

    protected override void OnCreated() => _building = Owner.GetAbove<BuildingObject>();

    protected override void OnEnabled() => _shown.Add(this);

    protected override void OnDisabled() => _shown.Remove(this);

    protected override void OnLateFrame()
    {
        if ((IsFixed && MaxLowering == 0) || Time.Seconds < _nextCheck) return;
        _nextCheck = Time.Seconds + SecondsBetweenChecks;
        if (IsFixed)
        {
            LowerBubble();
            return;
        }
        FindPlace();
        var isFree = InGameUIController.Instance.OrNull()?.Overlaps(Place) != true;
        if (_isFree == isFree) return;
        _isFree = Require<TapArea>().Enabled = isFree;
        var group = Require<Group>();
        Tweens.Kill(group);
        group.FadeTo(isFree ? 1 : 0, FadeSeconds);
    }

    private void FindPlace()
    {
        var (best, least) = (Vector2.Zero, float.MaxValue);
        var own = Moved(Place, -Owner.Transform.Offset / BuildingIcons.PixelsPerUnit);
        var sides = _building?.BuildingData?.ID == BuildingIds.GreatTree ? 7 : 3; // its crown is wide
        for (var lift = 0f; lift < MaxLift && least > 0; lift = lift > 0 ? lift + Step : lift - Step > -MaxLowering ? lift - Step : Step)
        {
            for (var side = 0; side < sides && least > 0; side++)
            {
                var way = new Vector2((side + 1) / 2 * (side % 2 == 0 ? SideStep : -SideStep), lift);
                var place = Moved(own, way);
                var hidden = OverlapAt(place) + (lift < 0 ? LoweringWeight : LiftWeight) * MathF.Abs(lift) + (IsNearerToAnotherHouse(place)
                    ? WrongHouseWeight : 0);
                if (hidden < least) (best, least) = (way, hidden);
            }
        }
        if (Owner.Transform.Offset != best * BuildingIcons.PixelsPerUnit) Owner.Transform.Offset = best * BuildingIcons.PixelsPerUnit;
    }

    private void LowerBubble()
    {
        var (best, least, foot) = (0f, float.MaxValue, Owner.Parent!.Transform.WorldPosition);
        for (var down = 0f; down <= MaxLowering && least > 0; down += Step)
        {
            var hidden = BuildingOverlapAt(Moved(_bubble, foot - new Vector2(0, down))) + LoweringWeight * down;
            if (hidden < least) (best, least) = (down, hidden);
        }
        var offset = new Vector2(0, -best * BuildingIcons.PixelsPerUnit);
        if (Owner.Transform.Offset != offset) Owner.Transform.Offset = offset;
    }

    private static RectF Moved(RectF box, Vector2 offset) => new(box.Min + offset, box.Max + offset);

    // Many times a second, so without a list or a closure.
    private float OverlapAt(RectF place)
    {
        var (sum, older) = (0f, _shown.IndexOf(this));
        for (var i = 0; i < _shown.Count; i++)
        {
            if (_shown[i] != this && (_shown[i].IsFixed || i < older)) sum += LabelOverlapWeight * Common(place, _shown[i].Place);
        }
        return sum + BuildingOverlapAt(place);
    }

    /// <summary>How much of other buildings it would hide.</summary>
    private float BuildingOverlapAt(RectF place)
    {
        var sum = 0f;
        if (MainSceneController.Instance?.PlacedBuildings is not { } town) return sum;
        for (var i = 0; i < town.Count; i++)
        {
            if (town[i] != _building && town[i].BuildingData is { } kind)
                sum += Common(place, StandingPlaces.BoundsOf(kind.Drawing), town[i].Owner.Transform.WorldPosition);
        }
        return sum;
    }

    /// <summary>Whether another house is nearer to it than its own.</summary>
    private bool IsNearerToAnotherHouse(RectF place)
    {
        if (_building == null || MainSceneController.Instance?.PlacedBuildings is not { } town) return false;
        var home = DistanceToHouse(_building, place);
        for (var i = 0; i < town.Count; i++)
        {
            if (town[i] != _building && DistanceToHouse(town[i], place) < home) return true;
        }
        return false;
    }

    /// <summary>The gap between the two; 0 before the walls.</summary>
    internal static float DistanceToHouse(BuildingObject building, RectF place)
    {
        if (building.BuildingData is not { } kind) return float.MaxValue;
        var (house, at) = (StandingPlaces.BoundsOf(kind.Drawing), building.Owner.Transform.WorldPosition);
        return Vector2.Max(Vector2.Max(house.Min + at - place.Max, place.Min - house.Max - at), Vector2.Zero).Length();
    }

    /// <summary>Square units that two boxes share.</summary>
    private static float Common(RectF a, RectF b, Vector2 moved = default)
    {
        var (width, height) = (MathF.Min(a.Max.X, b.Max.X + moved.X) - MathF.Max(a.Min.X, b.Min.X + moved.X),
            MathF.Min(a.Max.Y, b.Max.Y + moved.Y) - MathF.Max(a.Min.Y, b.Min.Y + moved.Y));
        return width > 0 && height > 0 ? width * height : 0;
    }
}
