namespace Fernhallow;

/// <summary>
/// Finds cells where a neighbour can stand and be seen: not in the pond, on no plot, behind no house, under no bubble, and before nobody
/// who works.
/// </summary>
internal static class StandingPlaces
{
    /// <summary>How much of a figure may be hidden from the feet up.</summary>
    private const float HideableHeight = 0.12f;
    private const float Face = 0.5f;

    /// <summary>From the middle of a figure to its elbow.</summary>
    private static readonly Vector2 _arm = new(0.2f, 0);

    /// <summary>So many cells somebody goes further, so as not to stand before those who are busy.</summary>
    private const float DetourCells = 5;

    /// <summary>Further than any village is wide.</summary>
    private const float UnlimitedDistance = 100;

    /// <summary>Who says hello at the own door is soon gone, and from further away nobody would know whose door it is.</summary>
    private const float StepsFromHome = 1.5f;

    /// <summary>Two who work nearer to each other than this are in each other's way.</summary>
    private const float WorkDistance = 0.4f;

    /// <summary>Roofs are narrower than the box around them.</summary>
    private const float Slope = 0.12f;

    /// <summary>The great tree's crown hides nobody who stands here.</summary>
    internal static readonly Vector3Int BeforeTheTree = new(-1, 0);

    /// <summary>From the feet of a figure: whoever is busy there would be hidden by it.</summary>
    private static readonly RectF _behind = new(new Vector2(-0.4f, 0), new Vector2(0.4f, 0.6f));

    /// <summary>From the foot of a building's bubble or clock: whoever has the feet there has it before the face.</summary>
    private static readonly RectF _underIcon = new(new Vector2(-0.75f, -0.7f), new Vector2(0.75f, 0.4f));

    private static readonly Dictionary<string, RectF> _houses = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(_houses.Clear);

    private static IReadOnlyList<BuildingObject> Buildings => MainSceneController.Instance?.PlacedBuildings ?? [];

    /// <summary>One by chance; null when the village is full.</summary>
    /// <param name="staysLong">For hours, so that it would also be in the way of whoever comes to work later.</param>
    internal static Vector3Int? Anywhere(bool staysLong = false)
    {
        var (free, seen) = FindFreeCells();
        var busy = FindBusyPlaces(staysLong: staysLong);
        var apart = seen.FindAll(c => !IsBefore(c, busy));
        return apart.Count > 0 ? Dice.Pick(apart) : seen.Count > 0 ? Dice.Pick(seen) : free is { Length: > 0 } ? Dice.Pick(free) : null;
    }

    /// <summary>One before a building, or as near as possible.</summary>
    /// <param name="isAtHome">It says hello there. Nobody else works before that door, crops make room, signs are quiet meanwhile, and no
    /// moment comes.</param>
    /// <param name="staysLong">The same as in <see cref="Anywhere"/>. It goes as far as it takes.</param>
    internal static Vector3Int? Near(BuildingObject building, bool isAtHome = false, bool staysLong = false)
    {
        var (free, seen) = FindFreeCells(isAtHome);
        var door = building.SavedCoord + new Vector3Int(-1, -1);
        if (seen.Count == 0) return free is { Length: > 0 } ? GridController.GetClosestCoord(door, free) : null;
        var busy = FindBusyPlaces(isAtHome ? building : null, staysLong);
        var aside = isAtHome ? StepsFromHome : staysLong ? UnlimitedDistance : DetourCells;
        return seen.MinBy(c => Vector2.Distance(new Vector2(c.x, c.y), new Vector2(door.x, door.y)) + (IsBefore(c, busy) ? aside : 0)
            + (isAtHome && IsAtAnother(c, building) ? StepsFromHome : 0));
    }

    /// <summary>Whoever stands there may live in another house just as well.</summary>
    private static bool IsAtAnother(Vector3Int cell, BuildingObject home)
    {
        var feet = IsoGrid.Center(cell.x, cell.y);
        var own = To(home);
        return Buildings.Any(b => b != home && b.BuildingData?.CharacterToGive != null && To(b) < own + WorkDistance / 2);

        float To(BuildingObject house) => GroundOf(house).Min(g => Vector2.Distance(g, feet));
    }

    private static (Vector3Int[]? Free, List<Vector3Int> Seen) FindFreeCells(bool forHello = false)
    {
        var grid = GridController.Instance;
        var free = grid.GetAvailableCoordsForContent(new Vector2Int(1, 1), CharacterRequest.CHARACTER_CONTENT)?
            .Where(c => !Clearing.IsWater(grid.MyTilemap[c].CenterWorldPosition)).ToArray();
        var (seen, moments) = (new List<Vector3Int>(), forHello ? SnuvelActivitiesManager.VisibleMoments : []);
        foreach (var cell in free ?? [])
        {
            var tile = grid.MyTilemap[cell];
            var at = tile.CenterWorldPosition;
            if ((tile.Content & PlaceableContents.Plot) == 0 && !Clearing.HidesFigureAt(at)
                && !(forHello ? Array.Exists(moments, BodyOf(at).Intersects) : Glades.IsInTheWay(at))
                && (forHello ? IsClearOfHouses(at) : CanBeSeen(at) && !BackgroundRewardsController.HidesFigureAt(at))) seen.Add(cell);
        }
        return (free, seen);
    }

    /// <summary>What has to be seen of a figure.</summary>
    private static RectF BodyOf(Vector2 feet) => new(feet - _arm + new Vector2(0, HideableHeight), feet + _arm + new Vector2(0, Face));

    /// <summary>
    /// Where somebody works or rests, or may soon; farms and the like, which want to be seen themselves; and those who stand, before and
    /// behind whom nobody else should.
    /// </summary>
    /// <param name="home">Nobody is busy there yet.</param>
    private static Vector2[] FindBusyPlaces(BuildingObject? home = null, bool staysLong = false)
    {
        var standing = GridController.Instance.MyTilemap.Values.Where(static t => (t.Content & CharacterRequest.CHARACTER_CONTENT) != 0)
            .Select(static t => t.CenterWorldPosition).ToArray(); // the player's own figure, too
        var spots = Buildings.Where(b => b != home).SelectMany(SpotsOf).SelectMany(s => staysLong ? s.Places : [s.SpotPosition]);
        var beds = Buildings.Where(static b => b.HasIcons).SelectMany(GroundOf);
        return [.. spots, .. beds, .. standing, .. standing.Select(static feet => feet + new Vector2(0, IsoGrid.CellHeight))];
    }

    /// <summary>Whoever stands there hides a part of the building, or who works or rests at it.</summary>
    internal static bool IsBefore(Vector3Int cell, BuildingObject building) =>
        IsBefore(cell, [.. GroundOf(building), .. SpotsOf(building).SelectMany(static s => s.Places)]);

    private static IEnumerable<Vector2> GroundOf(BuildingObject building) =>
        building.CurrentCoords.Select(static c => IsoGrid.Center(c.x, c.y));

    private static IReadOnlyList<InteractionSpot> SpotsOf(BuildingObject building) => building.ActivityBuilding?.Spots ?? [];

    private static bool IsBefore(Vector3Int cell, Vector2[] busy) =>
        Array.Exists(busy, s => _behind.Contains(s - IsoGrid.Center(cell.x, cell.y)));

    /// <summary>Neither a building, from either side, nor what hangs over one covers somebody who stands there.</summary>
    internal static bool CanBeSeen(Vector2 feet) => IsClearOfHouses(feet) && !Buildings.Any(
        b => b.HasIcons && _underIcon.Contains(feet - b.BuildingUIController!.Icons.Owner.Transform.WorldPosition));

    private static bool IsClearOfHouses(Vector2 feet) =>
        !IsHidden(feet - _arm) && !IsHidden(feet) && !IsHidden(feet + _arm) && !IsUnderCrown(feet);

    /// <summary>Whether a building covers more than the shins of somebody who stands there.</summary>
    internal static bool IsHidden(Vector2 feet)
    {
        foreach (var building in Buildings)
        {
            if (building.Owner.Transform.WorldDepth >= feet.Y || building.BuildingData is not { } kind) continue;
            var from = feet - building.Owner.Transform.WorldPosition;
            if (BoundsOf(kind.Drawing).Contains(from + new Vector2(0, HideableHeight))) return true;
        }
        return false;
    }

    /// <summary>Whether the great tree covers the face of somebody who stands there.</summary>
    internal static bool IsUnderCrown(Vector2 feet) =>
        MainSceneController.Instance?.GetPlacedBuildingById(BuildingIds.GreatTree, out var tree) == true
        && tree!.Owner.Transform.WorldDepth < feet.Y
        && tree.Owner.GetBelow<SpriteRenderer>().Any(s => s.Owner.Name != "shadow" && s.IsOpaqueAt(feet + new Vector2(0, Face)));

    /// <summary>Whether somebody else is busy there, at another house.</summary>
    internal static bool IsCrowded(Vector2 feet, InteractionSpot own) => CharactersManager.Instance?.CharactersInScene
        .Exists(n => n.InteractionSpot is { } spot && spot != own && Vector2.Distance(spot.SpotPosition, feet) < WorkDistance) == true;

    /// <summary>What a drawing covers, from the centre of the building's first cell.</summary>
    internal static RectF BoundsOf(string drawing)
    {
        if (_houses.TryGetValue(drawing, out var known)) return known;
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var part in Sprites.Parts(drawing))
        {
            if (part.Name.EndsWith("shadow", StringComparison.Ordinal)) continue;
            (low, high) = (Vector2.Min(low, part.Trimmed.Min / part.PixelsPerUnit),
                Vector2.Max(high, part.Trimmed.Max / part.PixelsPerUnit));
        }
        var toCorner = new Vector2(0, -IsoGrid.CellHeight / 2);
        return _houses[drawing] = new RectF(low + toCorner + new Vector2(Slope, 0), high + toCorner - new Vector2(Slope));
    }
}
