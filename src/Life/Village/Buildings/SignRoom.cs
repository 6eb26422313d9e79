namespace Fernhallow;

/// <summary>
/// What wants to be seen in the village. A clock looks for a place in which it hides neither a bubble nor a moment nor an older clock nor
/// another building: over its roof, else before its own walls, else higher up, and a little aside if need be. It fades out while the
/// controls of the screen would cut it in half. A building's bubble only comes down before its own walls, for what stands behind.
/// </summary>
internal sealed class SignRoom : Component
{
    private const float Step = 0.1f;
    private const float Highest = 1.2f;
    private const float Aside = 0.35f;
    private const float SecondsBetweenLooks = 0.1f;
    private const float FadeSeconds = 0.2f;

    /// <summary>A sign behind another can't be read, and most of a house still can be tapped.</summary>
    private const float SignsWeight = 10;

    /// <summary>For each unit that it comes down: its own building wants to be seen, too.</summary>
    private const float WallsWeight = 0.15f;

    /// <summary>And for each unit that it goes up: far from its building nobody knows whose it is.</summary>
    private const float SkyWeight = 0.3f;

    /// <summary>Where it hangs at another house, it tells that one's time.</summary>
    private const float StrayWeight = 1;

    /// <summary>From its foot, when it has grown.</summary>
    private static readonly Box _bubble = new(new Vector2(-0.3f, 0), new Vector2(0.3f, 0.62f));

    private static readonly List<SignRoom> _shown = [];
    private static readonly ResetAtRestart _reset = new(_shown.Clear);

    private BuildingObject? _building;
    private double _nextLook;
    private bool _isFree = true;

    /// <summary>Only clocks look for a place and fade.</summary>
    public bool Stays { get; init; }

    /// <summary>What is seen of it, from its object; its rectangle unless set.</summary>
    public Box? Look { get; init; }

    /// <summary>How far before its own building it may come down.</summary>
    public float Lowest { get; init; }

    /// <summary>In the world.</summary>
    private Box Place => (Look ?? Owner.Transform.Bounds).Through(Owner.Transform.LocalToWorld);

    internal static bool IsUnderSign(Vector2 point) => _shown.Exists(s => s.Place.Contains(point));

    protected override void OnCreated() => _building = Owner.GetAbove<BuildingObject>();

    protected override void OnEnabled() => _shown.Add(this);

    protected override void OnDisabled() => _shown.Remove(this);

    protected override void OnLateFrame()
    {
        if ((Stays && Lowest == 0) || Time.Seconds < _nextLook) return;
        _nextLook = Time.Seconds + SecondsBetweenLooks;
        if (Stays)
        {
            ComeDown();
            return;
        }
        FindPlace();
        var isFree = InGameUIController.Instance.OrNull()?.Covers(Place) != true;
        if (_isFree == isFree) return;
        _isFree = Require<TapArea>().Enabled = isFree;
        var group = Require<Group>();
        Tweens.Kill(group);
        group.FadeTo(isFree ? 1 : 0, FadeSeconds);
    }

    private void FindPlace()
    {
        var (best, least) = (Vector2.Zero, float.MaxValue);
        var own = Moved(Place, -Owner.Transform.Offset / BuildingSigns.PixelsPerUnit);
        var sides = _building?.BuildingData?.ID == BuildingIds.GreatTree ? 7 : 3; // its crown is wide
        for (var lift = 0f; lift < Highest && least > 0; lift = lift > 0 ? lift + Step : lift - Step > -Lowest ? lift - Step : Step)
        {
            for (var side = 0; side < sides && least > 0; side++)
            {
                var way = new Vector2((side + 1) / 2 * (side % 2 == 0 ? Aside : -Aside), lift);
                var place = Moved(own, way);
                var hidden = HiddenBy(place) + (lift < 0 ? WallsWeight : SkyWeight) * MathF.Abs(lift) + (Strays(place) ? StrayWeight : 0);
                if (hidden < least) (best, least) = (way, hidden);
            }
        }
        if (Owner.Transform.Offset != best * BuildingSigns.PixelsPerUnit) Owner.Transform.Offset = best * BuildingSigns.PixelsPerUnit;
    }

    private void ComeDown()
    {
        var (best, least, foot) = (0f, float.MaxValue, Owner.Parent!.Transform.WorldPosition);
        for (var down = 0f; down <= Lowest && least > 0; down += Step)
        {
            var hidden = Houses(Moved(_bubble, foot - new Vector2(0, down))) + WallsWeight * down;
            if (hidden < least) (best, least) = (down, hidden);
        }
        var offset = new Vector2(0, -best * BuildingSigns.PixelsPerUnit);
        if (Owner.Transform.Offset != offset) Owner.Transform.Offset = offset;
    }

    private static Box Moved(Box box, Vector2 way) => new(box.Min + way, box.Max + way);

    // Many times a second, so without a list or a closure.
    private float HiddenBy(Box place)
    {
        var (sum, older) = (0f, _shown.IndexOf(this));
        for (var i = 0; i < _shown.Count; i++)
        {
            if (_shown[i] != this && (_shown[i].Stays || i < older)) sum += SignsWeight * Common(place, _shown[i].Place);
        }
        return sum + Houses(place);
    }

    /// <summary>How much of other buildings it would hide.</summary>
    private float Houses(Box place)
    {
        var sum = 0f;
        if (MainSceneController.Instance?.PlacedBuildings is not { } town) return sum;
        for (var i = 0; i < town.Count; i++)
        {
            if (town[i] != _building && town[i].BuildingData is { } kind)
                sum += Common(place, StandingPlaces.HouseOf(kind.Drawing), town[i].Owner.Transform.WorldPosition);
        }
        return sum;
    }

    /// <summary>Whether another house is nearer to it than its own.</summary>
    private bool Strays(Box place)
    {
        if (_building == null || MainSceneController.Instance?.PlacedBuildings is not { } town) return false;
        var home = FromHouse(_building, place);
        for (var i = 0; i < town.Count; i++)
        {
            if (town[i] != _building && FromHouse(town[i], place) < home) return true;
        }
        return false;
    }

    /// <summary>The gap between the two; 0 before the walls.</summary>
    internal static float FromHouse(BuildingObject building, Box place)
    {
        if (building.BuildingData is not { } kind) return float.MaxValue;
        var (house, at) = (StandingPlaces.HouseOf(kind.Drawing), building.Owner.Transform.WorldPosition);
        return Vector2.Max(Vector2.Max(house.Min + at - place.Max, place.Min - house.Max - at), Vector2.Zero).Length();
    }

    /// <summary>Square units that two boxes share.</summary>
    private static float Common(Box a, Box b, Vector2 moved = default)
    {
        var (width, height) = (MathF.Min(a.Max.X, b.Max.X + moved.X) - MathF.Max(a.Min.X, b.Min.X + moved.X),
            MathF.Min(a.Max.Y, b.Max.Y + moved.Y) - MathF.Max(a.Min.Y, b.Min.Y + moved.Y));
        return width > 0 && height > 0 ? width * height : 0;
    }
}
