namespace Fernhallow.Visitors;

/// <summary>Finds cells where a neighbour can stand and be seen: on no plot, and behind no house.</summary>
internal static class StandingPlaces
{
    /// <summary>How much of a figure may be hidden from the feet up.</summary>
    private const float Shins = 0.12f;

    /// <summary>Roofs are narrower than the box around them.</summary>
    private const float Slope = 0.12f;

    /// <summary>The great tree's crown hides nobody who stands here.</summary>
    internal static readonly Vector3Int BeforeTheTree = new(-1, 0);

    private static readonly Dictionary<string, Box> _houses = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(_houses.Clear);

    /// <summary>One by chance; null when the village is full.</summary>
    internal static Vector3Int? Anywhere()
    {
        var (free, seen) = Free();
        return seen.Count > 0 ? Dice.Pick(seen) : free is { Length: > 0 } ? Dice.Pick(free) : null;
    }

    /// <summary>One before a building, or as near as possible.</summary>
    internal static Vector3Int? Near(BuildingObject building)
    {
        var (free, seen) = Free();
        var door = building.SavedCoord + new Vector3Int(-1, -1);
        return seen.Count > 0 ? GridController.GetClosestCoord(door, seen)
            : free is { Length: > 0 } ? GridController.GetClosestCoord(door, free) : null;
    }

    private static (Vector3Int[]? Free, List<Vector3Int> Seen) Free()
    {
        var grid = GridController.Instance;
        var free = grid.GetAvailableCoordsForContent(new Vector2Int(1, 1), CharacterRequest.CHARACTER_CONTENT);
        var seen = new List<Vector3Int>();
        foreach (var cell in free ?? [])
        {
            var tile = grid.MyTilemap[cell];
            if ((tile.Content & PlaceableContents.Plot) == 0 && !IsHidden(tile.CenterWorldPosition)) seen.Add(cell);
        }
        return (free, seen);
    }

    /// <summary>Whether a building covers more than the shins of somebody who stands there.</summary>
    internal static bool IsHidden(Vector2 feet)
    {
        foreach (var building in MainSceneController.Instance?.PlacedBuildings ?? [])
        {
            if (building.Owner.Transform.WorldDepth >= feet.Y || building.BuildingData is not { } kind) continue;
            var from = feet - building.Owner.Transform.WorldPosition;
            if (HouseOf(kind.Drawing).Contains(from + new Vector2(0, Shins))) return true;
        }
        return false;
    }

    /// <summary>What a drawing covers, from the centre of the building's first cell.</summary>
    private static Box HouseOf(string drawing)
    {
        if (_houses.TryGetValue(drawing, out var known)) return known;
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var part in Pictures.Parts(drawing))
        {
            if (part.Name.EndsWith("shadow", StringComparison.Ordinal)) continue;
            (low, high) = (Vector2.Min(low, part.Trimmed.Min / part.PixelsPerUnit),
                Vector2.Max(high, part.Trimmed.Max / part.PixelsPerUnit));
        }
        var toCorner = new Vector2(0, -IsoGrid.CellHeight / 2);
        return _houses[drawing] = new Box(low + toCorner + new Vector2(Slope, 0), high + toCorner - new Vector2(Slope));
    }
}
