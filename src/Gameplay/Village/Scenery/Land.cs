namespace Fernhallow;

/// <summary>Builds the ground of the village with its areas, and the wild plants over closed areas.</summary>
public static class Land
{
    /// <summary>Decorations on the grass. They are low, so that they don't hide neighbours who work behind them.</summary>
    private static readonly (string Drawing, float Scale)[] _decorations =
        [("flowers-a", 0.85f), ("mushrooms-a", 0.85f), ("flowers-b", 0.85f), ("rock", 0.6f)];

    /// <summary>Light on the plots. They are darker than the grass by day, and brighter at night.</summary>
    private static readonly Light _soil = new();

    /// <summary>Darkens the plots at dusk, because the grass is darker then, too.</summary>
    private static readonly Color _soilAtDusk = Color.Hex("#E8DEDE");

    /// <summary>
    /// Light on the plots at night. They must look brown, because a hint tells the player to look for brown plots. In white light they
    /// would look orange.
    /// </summary>
    private static readonly Color _soilAtNight = Color.Hex("#F4FFFF");

    private static readonly ResetAtRestart _reset = new(() => _soil.Tint = Color.White);

    /// <summary>Offset from a house to the strip in front of it. No decorations are placed on this strip.</summary>
    private static readonly Vector2 _toThreshold = new(0, 0.25f);

    /// <summary>
    /// Radius of the empty area around the hidden reward of an area. No decorations are placed there, so that the player finds the reward.
    /// </summary>
    private const float RewardDistance = 0.7f;

    private static readonly string[] _passes = ["pass-1-rim", "pass-2-fill"];

    private static readonly (string Drawing, float X, float Y)[] _patches =
    [
        ("deco-meadow", -0.6f, 2.2f), ("deco-meadow", 5.5f, 4.1f),
        ("deco-meadow", -5.3f, 3.6f), ("deco-meadow", 4.3f, 1.3f), ("deco-meadow", 0.8f, -1.5f),
        ("deco-meadow", 2.9f, -0.2f), ("clover", 1.35f, -0.75f),
        ("clover", 4.55f, -0.8f), ("clover", -1.75f, -0.1f), ("clover", 0.35f, 2.75f),
        ("clover", -3.4f, 2.3f), ("clover", 3.2f, 2.6f), ("daisies", 2.05f, 0.45f), ("daisies", 3.9f, 0.5f), ("daisies", -0.4f, -1.15f),
        ("daisies", -2.6f, 0.75f), ("daisies", 1.9f, 3.3f), ("daisies", -1.5f, 4.3f), ("daisies", 5.3f, 2.2f),
    ];

    /// <summary>Flowers on a plot until a house covers it. Null leaves the plot bare.</summary>
    private static readonly string?[] _wild = ["daisies", "clover", null, "daisies", null];

    /// <summary>Builds the ground, and adds the areas to the object with the grid.</summary>
    /// <returns>The object with the ground.</returns>
    public static SceneObject Compose(SceneObject grid, IReadOnlyList<GridArea> areas)
    {
        var land = Floor();
        foreach (var area in areas)
        {
            var plots = new TileLayer { SortingLayer = SceneryLayers.Ground, Order = 20, Opacity = 0, Light = _soil };
            var plotCells = VillageMap.Cells.Plots.ToHashSet();
            DrawCells(plots, "tile-plot", area.MyAreaGridTiles.Where(t => plotCells.Contains(t.Coord)));
            var dust = new ParticlesForUnlockingArea { areaId = area.Id, particlePoolKey = "AreaPuff" };
            grid.Children.Add(new SceneObject(area.Id) { Components = { area, plots, dust } });
            var decorations = Decorations(area);
            grid.Children.Add(decorations);
            if (area.DefaultUnlockingState == UnlockingState.UNLOCKED) continue;
            var meadow = new TileLayer { SortingLayer = SceneryLayers.Ground, Order = 30 };
            DrawCells(meadow, "tile-locked", area.MyAreaGridTiles);
            // The meadow is added to the ground and not to the closed area, because the ground is drawn only once and then cached.
            land.Children.Add(new SceneObject(area.Id + " meadow") { Components = { meadow } });
            grid.Children.Add(LockedAreaTemplate.Compose(area, meadow, decorations.Hidden()));
        }
        return land;
    }

    /// <summary>Sets the light that falls on the plots.</summary>
    /// <param name="dusk">0 by day and at night, 1 at dusk.</param>
    /// <param name="moon">Brightness of the moon, from 0 to 1.</param>
    internal static void SetLight(Color world, float dusk, float moon) =>
        _soil.Tint = Color.Mix(world * Color.Mix(Color.White, _soilAtDusk, dusk), _soilAtNight, moon);

    private static SceneObject Floor()
    {
        var ground = new Ground()
            .Grass(VillageMap.VisibleCells(VillageMap.Bounds, 2.7f).Select(static c => (c.x, c.y)))
            .Path(VillageMap.Cells.Paths.Select(static c => (c.x, c.y)));
        foreach (var (i, patch) in _patches.Index()) ground.Patch(patch.Drawing, new Vector2(patch.X, patch.Y), flipX: i % 2 == 0);
        foreach (var plot in VillageMap.Cells.Plots)
        {
            var hash = Ground.Hash(plot.x, plot.y);
            if (_wild[hash % _wild.Length] is { } flowers) ground.Patch(flowers, IsoGrid.Center(plot.x, plot.y), flipX: (hash & 16) == 0);
        }
        return new SceneObject("Ground") { Components = { ground } };
    }

    /// <summary>Draws the rims of all cells before their fillings, so that the cells merge.</summary>
    private static void DrawCells(TileLayer layer, string drawing, IEnumerable<GridTile> tiles)
    {
        foreach (var pass in _passes)
        {
            foreach (var tile in tiles)
            {
                var variant = Ground.Hash(tile.Coord.x, tile.Coord.y) % 2 == 0 ? "a" : "b";
                layer.Add(Sprites.Get($"{drawing}-{variant}/{pass}"), tile.CenterWorldPosition);
            }
        }
    }

    /// <summary>Creates flowers and stones on the grass between the streets, where the player can't build.</summary>
    private static SceneObject Decorations(GridArea area)
    {
        var cells = area.MyAreaGridTiles.Select(static t => t.Coord).ToHashSet();
        var (low, high) = (cells.Aggregate(Least), cells.Aggregate(Most) + new Vector3Int(1, 1));
        var spawner = new Grid_PrefabSpawner
        {
            Seed = 7 * low.x + low.y,
            FillRatio = 1,
            Prefabs = [.. _decorations.Select(static s => new Grid_Prefab(s.Drawing, Strewn(s.Drawing, s.Scale), 1))],
            PolygonCollider = VillageMap.Diamond(low, high),
            // no decorations where the great tree stands
            ExclusionCollider = VillageMap.Diamond(new Vector3Int(0, 0), new Vector3Int(2, 2)),
        };
        var plots = VillageMap.Cells.Plots.ToHashSet();
        cells.ExceptWith([.. plots, .. VillageMap.Cells.Paths]);
        var reward = HiddenReward.Compose(area);
        spawner.ScatterPoints(at => cells.Contains(CellOf(at)) && !VillageMap.IsOverPlot(at)
            && !plots.Contains(CellOf(at + _toThreshold))
            && (reward == null || Vector2.Distance(at, reward.Position) > RewardDistance));
        var decorations = new SceneObject(area.Id + " decorations") { Components = { spawner } };
        return reward == null ? decorations : decorations.Holding(reward);

        static Vector3Int CellOf(Vector2 at) => IsoGrid.CellAt(at) is var (x, y) ? new(x, y) : default;

        static Template Strewn(string drawing, float scale) =>
            new("Decorations/" + drawing, () => Plants.Plant(drawing, Vector2.Zero, scale));
        static Vector3Int Least(Vector3Int a, Vector3Int b) => new(Math.Min(a.x, b.x), Math.Min(a.y, b.y));
        static Vector3Int Most(Vector3Int a, Vector3Int b) => new(Math.Max(a.x, b.x), Math.Max(a.y, b.y));
    }
}
