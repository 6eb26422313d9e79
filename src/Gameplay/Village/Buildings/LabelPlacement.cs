namespace Fernhallow;

/// <summary>
/// Finds a place for a label in the village. A countdown avoids bubbles, moments, older countdowns and other buildings. It can hang over
/// the roof of its building, in front of the building's walls, higher up, or a little to the side. It fades out where a button of the
/// screen would cover it. A bubble only moves down in front of its building's walls, to uncover the buildings behind it.
/// </summary>
internal sealed class LabelPlacement : Component
{
    private const float Step = 0.1f;
    private const float MaxLift = 1.2f;
    private const float SideStep = 0.35f;
    private const float SecondsBetweenChecks = 0.1f;
    private const float FadeSeconds = 0.2f;

    /// <summary>
    /// Cost of a covered label, compared with a covered building. A covered label can't be read, but most of a covered house can still be
    /// tapped.
    /// </summary>
    private const float LabelOverlapWeight = 10;

    /// <summary>Cost for each unit that a label is lowered, because it then hides its own building.</summary>
    private const float LoweringWeight = 0.15f;

    /// <summary>Cost for each unit that a label is raised. Far above its building, the label could belong to any building.</summary>
    private const float LiftWeight = 0.3f;

    /// <summary>
    /// Cost of a place that is closer to another house than to the label's own one. The countdown would seem to belong to the other house.
    /// </summary>
    private const float WrongHouseWeight = 1;

    /// <summary>Bounds of a bubble at full size, relative to the middle of its lower edge.</summary>
    private static readonly RectF _bubble = new(new Vector2(-0.3f, 0), new Vector2(0.3f, 0.62f));

    private static readonly List<LabelPlacement> _shown = [];
    private static readonly ResetAtRestart _reset = new(_shown.Clear);

    private BuildingObject? _building;
    private double _nextCheck;
    private bool _isFree = true;

    /// <summary>
    /// Whether the label stays at its place. True for the labels of moments and neighbours, and for bubbles. Only countdowns search for a
    /// place and fade out.
    /// </summary>
    public bool IsFixed { get; init; }

    /// <summary>Visible part of the label, relative to its object. Null means the whole rectangle of the object.</summary>
    public RectF? VisibleBounds { get; init; }

    /// <summary>Largest distance by which the label may be lowered in front of its own building, in world units.</summary>
    public float MaxLowering { get; init; }

    /// <summary>Bounds of the label in world coordinates.</summary>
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
        // the label of the great tree may move further to the side, because the tree's crown is wide
        var sides = _building?.BuildingData?.ID == BuildingIds.GreatTree ? 7 : 3;
        for (var lift = 0f; lift < MaxLift && least > 0; lift = lift > 0 ? lift + Step : lift - Step > -MaxLowering ? lift - Step : Step)
        {
            for (var side = 0; side < sides && least > 0; side++)
            {
                var shift = new Vector2((side + 1) / 2 * (side % 2 == 0 ? SideStep : -SideStep), lift);
                var place = Moved(own, shift);
                var hidden = OverlapAt(place) + (lift < 0 ? LoweringWeight : LiftWeight) * MathF.Abs(lift) + (IsNearerToAnotherHouse(place)
                    ? WrongHouseWeight : 0);
                if (hidden < least) (best, least) = (shift, hidden);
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

    // Runs many times a second, so it allocates neither a list nor a closure.
    private float OverlapAt(RectF place)
    {
        var (sum, older) = (0f, _shown.IndexOf(this));
        for (var i = 0; i < _shown.Count; i++)
        {
            if (_shown[i] != this && (_shown[i].IsFixed || i < older)) sum += LabelOverlapWeight * SharedArea(place, _shown[i].Place);
        }
        return sum + BuildingOverlapAt(place);
    }

    /// <summary>Returns the area of other buildings that a label at this place would hide, in square units.</summary>
    private float BuildingOverlapAt(RectF place)
    {
        var sum = 0f;
        if (MainSceneController.Instance?.PlacedBuildings is not { } placedBuildings) return sum;
        for (var i = 0; i < placedBuildings.Count; i++)
        {
            if (placedBuildings[i] != _building && placedBuildings[i].BuildingData is { } kind)
                sum += SharedArea(place, StandingPlaces.BoundsOf(kind.Drawing), placedBuildings[i].Owner.Transform.WorldPosition);
        }
        return sum;
    }

    /// <summary>Whether another house is closer to this place than the label's own house.</summary>
    private bool IsNearerToAnotherHouse(RectF place)
    {
        if (_building == null || MainSceneController.Instance?.PlacedBuildings is not { } placedBuildings) return false;
        var ownDistance = DistanceToHouse(_building, place);
        for (var i = 0; i < placedBuildings.Count; i++)
        {
            if (placedBuildings[i] != _building && DistanceToHouse(placedBuildings[i], place) < ownDistance) return true;
        }
        return false;
    }

    /// <summary>Returns the distance between a building and a place. 0 if they overlap.</summary>
    internal static float DistanceToHouse(BuildingObject building, RectF place)
    {
        if (building.BuildingData is not { } kind) return float.MaxValue;
        var (house, at) = (StandingPlaces.BoundsOf(kind.Drawing), building.Owner.Transform.WorldPosition);
        return Vector2.Max(Vector2.Max(house.Min + at - place.Max, place.Min - house.Max - at), Vector2.Zero).Length();
    }

    /// <summary>Returns the area that two rectangles share, in square units.</summary>
    /// <param name="offset">Offset of the second rectangle.</param>
    private static float SharedArea(RectF a, RectF b, Vector2 offset = default)
    {
        var (width, height) = (MathF.Min(a.Max.X, b.Max.X + offset.X) - MathF.Max(a.Min.X, b.Min.X + offset.X),
            MathF.Min(a.Max.Y, b.Max.Y + offset.Y) - MathF.Max(a.Min.Y, b.Min.Y + offset.Y));
        return width > 0 && height > 0 ? width * height : 0;
    }
}
