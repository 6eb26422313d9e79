namespace Fernhallow;

/// <summary>Builds the wild meadow, the fog and the price sign of a closed area, see <see cref="LockedArea"/>.</summary>
internal static class LockedAreaTemplate
{
    /// <summary>Distance around the sign that stays free of plants, in world units.</summary>
    private const float SignReach = 0.6f;

    private static readonly string[] _wild =
        ["bush", "fern", "tree-young", "bush-blossom",
            "flowers-a", "reeds", "tree-round", "fern", "rock", "flowers-b", "log", "tree-pine", "bush"];

    private static readonly string[] _low = ["fern", "flowers-a", "rock", "flowers-b"];

    internal static SceneObject Compose(GridArea area, TileLayer meadow, SceneObject decorations)
    {
        var (growth, mist) = (new SceneObject("Growth"), new SceneObject("Mist"));
        foreach (var tile in area.MyAreaGridTiles)
        {
            if (Grow(area, tile) is { } plant) growth.Children.Add(plant);
            var hash = Ground.Hash(tile.Coord.x - 37, tile.Coord.y + 5);
            var isFar = Vector2.Distance(tile.CenterWorldPosition, SignPositionIn(area)) > SignReach * 1.7f;
            if (isFar && hash % 7 < 2 && !Glades.WouldFogHideGlade(tile.CenterWorldPosition))
                mist.Children.Add(FogCloud.At(tile.CenterWorldPosition, hash / 7));
        }
        growth.Children.Add(Sign(area));
        var closed = new LockedArea { Area = area, Growth = growth, Shade = meadow, Fog = mist, Decorations = decorations };
        return new SceneObject(area.Id + " closed") { Components = { closed }, Children = { growth, mist } };
    }

    private static SceneObject? Grow(GridArea area, GridTile tile)
    {
        var hash = Ground.Hash(tile.Coord.x + 71, tile.Coord.y - 13);
        var toSign = SignPositionIn(area) - tile.CenterWorldPosition;
        var hidesSign = MathF.Abs(toSign.X) < 0.9f && toSign.Y is > 0 and < 1.3f;
        if (hash % 5 < 2 || hidesSign || toSign.Length() < SignReach) return null;
        var at = tile.CenterWorldPosition + new Vector2(hash % 7 - 3f, hash / 7 % 7 - 3f) * 0.05f;
        if (Glades.Contains(at)) return null;
        var kinds = IsBeforeOpenGround(area, tile) ? _low : _wild;
        return Plants.Plant(kinds[hash / 49 % (uint)kinds.Length], at, 0.8f + hash / 343 % 3 * 0.08f);
    }

    /// <summary>Whether a tree on this cell would hide a character in an area that opens before the given area.</summary>
    private static bool IsBeforeOpenGround(GridArea area, GridTile tile) => VillageMap.Cells.Areas.TakeWhile(a => a.Id != area.Id)
        .Any(a => Array.Exists(a.Tiles, t => (t.Coord.x - tile.Coord.x, t.Coord.y - tile.Coord.y) is (0 or 1, 0 or 1)));

    /// <summary>
    /// Returns the position of an area's sign. It is the middle of the area, except in one area, where the counters of the screen would
    /// cover the sign when the game starts.
    /// </summary>
    private static Vector2 SignPositionIn(GridArea area) => area.FocusPoint + (area.Id == "Area_03" ? new Vector2(1, -0.55f) : default);

    /// <summary>Creates the sign with the price of the area.</summary>
    private static SceneObject Sign(GridArea area)
    {
        var sign = Plants.Plant("area-sign", SignPositionIn(area) - new Vector2(0, 0.2f));
        var coin = Ui.Image("icon-coin", RectLayout.Center(34, 34, -46, 0));
        var price = Ui.Heading("", RectLayout.Center(86, 40, 19, 1), 28);
        var board = new SceneObject("Price")
        {
            Rect = RectLayout.Center(10, 10, 0, 0.5f),
            Components = { new Canvas { Mode = CanvasMode.World, SortingLayer = SceneryLayers.UI } },
            Children = { coin, price },
        };
        board.Transform.Scale = new Vector2(1 / BuildingIcons.PixelsPerUnit);
        sign.Children.Add(board);
        return sign.With(
            new TapArea { Rect = new RectF(new Vector2(-0.5f, 0), new Vector2(0.5f, 0.95f)) },
            new AreaSign { Area = area, PriceText = price.Label(), Currency = coin.Get<Image>()! });
    }
}
