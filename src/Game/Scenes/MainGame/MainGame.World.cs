namespace Fernhallow;

public static partial class MainGame
{
    private const float FogReach = 1.2f;
    private const float GameplayZoom = 3.3f;

    private static readonly Box _bounds = new(new Vector2(-11.5f, -3.2f), new Vector2(8.6f, 8.6f));
    private static readonly string[] _trees = ["tree-round", "tree-pine", "tree-round", "tree-birch", "tree-pine", "tree-apple", "tree-willow"];
    private static readonly string[] _wild = ["bush", "tree-round", "reeds", "tree-pine", "bush", "rock", "log"];

    private static readonly string[] _strewn = ["flowers-a", "mushrooms-a", "flowers-b", "rock"];
    private static readonly Vector3Int[] _around = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1)];

    private static readonly GridMap _map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));

    private static SceneObject Cameras()
    {
        var rig = new CameraRig { Bounds = _bounds, Heart = Heart(), LensSize = GameplayZoom };
        var (drag, zoom) = (new CameraDragController { VirtualCamera = rig, Damping = 14, Inertia = 0.92f }, new CameraPinchZoom { Camera = rig, ZoomClamp = true, ZoomMin = 1.8f, ZoomMax = 5.4f });
        var lens = new Camera { LensSize = GameplayZoom };
        return new SceneObject("Cameras")
        {
            Children =
            {
                new SceneObject("Main Camera") { Components = { lens, new SoundListener { Camera = lens } } },
                new SceneObject("Rig") { Position = new Vector2(0.1f, 1.2f), Components = { rig, drag, zoom, new CameraController { VirtualCamera = rig, _CameraDrag = drag, _CameraZoom = zoom, CameraSettingsSO = new CameraSettingsS0 { GameplayCameraZoom = GameplayZoom } } } },
            },
        };
    }

    /// <summary>The land that can be built on, closed areas included.</summary>
    private static Vector2[] Heart()
    {
        var (left, right) = (_map.Cells.Min(static c => c.x), _map.Cells.Max(static c => c.x) + 1);
        var (low, high) = (_map.Cells.Min(static c => c.y), _map.Cells.Max(static c => c.y) + 1);
        return [IsoGrid.Corner(left, low), IsoGrid.Corner(right, low), IsoGrid.Corner(right, high), IsoGrid.Corner(left, high)];
    }

    private static SceneObject Map()
    {
        var areas = _map.Areas.Select((a, i) => new GridArea
        {
            Id = a.Id,
            MyAreaGridTiles = a.Tiles,
            DefaultUnlockingState = i == 0 ? UnlockingState.UNLOCKED : UnlockingState.LOCKED,
            FocusPoint = a.Tiles.Aggregate(Vector2.Zero, static (sum, t) => sum + t.CenterWorldPosition) / a.Tiles.Length,
        }).ToList();
        var tap = new TapArea { Box = _bounds };
        var grid = new SceneObject("Grid")
        {
            Components =
            {
                new GridController { GridAreas = areas }, new GridAreas_StateController { UnlockSoundName = "AreaUnlocked_SFX_Gameplay" }, new SnuvelPathfinding(),
                new FernhallowPlaceableObjects_Builder(), new MainSceneController(), tap, new Grid_InputHandler(),
            },
        };
        grid.Transform.Depth = 1000; // everything else is nearer to the finger
        var land = Land();
        var places = _map.Plots.ToHashSet();
        foreach (var area in areas)
        {
            var plots = new TileLayer { SortingLayer = SceneryLayers.Ground, Order = 20, Opacity = 0 };
            foreach (var pass in (string[])["pass-1-rim", "pass-2-fill"])
            {
                foreach (var tile in area.MyAreaGridTiles.Where(t => places.Contains(t.Coord)))
                {
                    plots.Add(Pictures.Get($"tile-plot-{(Ground.Hash(tile.Coord.x, tile.Coord.y) % 2 == 0 ? "a" : "b")}/{pass}"), tile.CenterWorldPosition);
                }
            }
            grid.Children.Add(new SceneObject(area.Id) { Components = { area, plots, new ParticlesForUnlockingArea { areaId = area.Id, particlePoolKey = "AreaPuff" } } });
            var decorations = Decorations(area);
            grid.Children.Add(decorations);
            if (area.DefaultUnlockingState == UnlockingState.UNLOCKED) continue;
            var shade = Shade(area);
            land.Children.Add(new SceneObject(area.Id + " shade") { Components = { shade } }); // kept with the ground, as it seldom changes
            grid.Children.Add(Closed(area, shade, decorations.Hidden()));
        }
        return new SceneObject("World") { Children = { land, grid } };
    }

    private static SceneObject Land()
    {
        var ground = new Ground()
            .Grass(Cells(_bounds, 1.5f).Select(static c => (c.x, c.y)))
            .Path(_map.Paths.Select(static c => (c.x, c.y)));
        (string Drawing, float X, float Y)[] patches =
        [
            ("deco-meadow", -0.6f, 2.2f), ("deco-meadow", 2.2f, 3.4f), ("deco-meadow", -3.1f, 2.1f), ("deco-meadow", 3.9f, 1.4f), ("deco-meadow", -1.9f, 4.5f),
            ("deco-forest-floor", -6.4f, 3.7f), ("deco-forest-floor", 6.4f, 4.9f), ("deco-forest-floor", -5.2f, -1.2f), ("deco-forest-floor", 5.1f, -1.3f), ("deco-pond", -7.6f, 0.4f),
        ];
        for (var i = 0; i < patches.Length; i++) ground.Patch(patches[i].Drawing, new Vector2(patches[i].X, patches[i].Y), flipX: i % 2 == 0);
        return new SceneObject("Ground") { Components = { ground } };
    }

    /// <summary>Flowers and stones on the grass between the streets, where nothing is ever built.</summary>
    private static SceneObject Decorations(GridArea area)
    {
        var cells = area.MyAreaGridTiles.Select(static t => t.Coord).ToHashSet();
        var (low, high) = (cells.Aggregate(Least), cells.Aggregate(Most) + new Vector3Int(1, 1));
        var spawner = new Grid_PrefabSpawner
        {
            Seed = 7 * low.x + low.y,
            FillRatio = 1,
            Prefabs = [.. _strewn.Select(static drawing => new Grid_Prefab(drawing, new Template("Decorations/" + drawing, () => Plants.Plant(drawing, Vector2.Zero, 0.85f)), 1))],
            PolygonCollider = Diamond(low, high),
            ExclusionCollider = Diamond(new Vector3Int(0, 0), new Vector3Int(2, 2)), // the great tree stands there
        };
        cells.ExceptWith([.. _map.Plots, .. _map.Paths]);
        spawner.StrewPoints(at => IsoGrid.Cell(at) is var (x, y) && cells.Contains(new Vector3Int(x, y)));
        return new SceneObject(area.Id + " decorations") { Components = { spawner } };

        static Vector3Int Least(Vector3Int a, Vector3Int b) => new(Math.Min(a.x, b.x), Math.Min(a.y, b.y));
        static Vector3Int Most(Vector3Int a, Vector3Int b) => new(Math.Max(a.x, b.x), Math.Max(a.y, b.y));
        static Vector2[] Diamond(Vector3Int low, Vector3Int high) =>
            [IsoGrid.Corner(low.x, low.y), IsoGrid.Corner(high.x, low.y), IsoGrid.Corner(high.x, high.y), IsoGrid.Corner(low.x, high.y)];
    }

    /// <summary>The dark ground of a closed area.</summary>
    private static TileLayer Shade(GridArea area)
    {
        var shade = new TileLayer { SortingLayer = SceneryLayers.Ground, Order = 30 };
        foreach (var pass in (string[])["pass-1-rim", "pass-2-fill"])
        {
            foreach (var tile in area.MyAreaGridTiles)
            {
                shade.Add(Pictures.Get($"tile-locked-{(Ground.Hash(tile.Coord.x, tile.Coord.y) % 2 == 0 ? "a" : "b")}/{pass}"), tile.CenterWorldPosition);
            }
        }
        return shade;
    }

    /// <summary>What grows over an area as long as it is closed.</summary>
    private static SceneObject Closed(GridArea area, TileLayer shade, SceneObject decorations)
    {
        var growth = new SceneObject("Growth");
        foreach (var tile in area.MyAreaGridTiles)
        {
            var hash = Ground.Hash(tile.Coord.x + 71, tile.Coord.y - 13);
            var toSign = area.FocusPoint - tile.CenterWorldPosition;
            var hidesSign = MathF.Abs(toSign.X) < 0.9f && toSign.Y is > 0 and < 1.3f;
            if (hash % 5 < 2 || hidesSign || toSign.Length() < FogReach / 2) continue;
            var at = tile.CenterWorldPosition + new Vector2(hash % 7 - 3f, hash / 7 % 7 - 3f) * 0.05f;
            growth.Children.Add(Plants.Plant(_wild[hash / 49 % (uint)_wild.Length], at, 0.8f + hash / 343 % 4 * 0.06f));
        }
        growth.Children.Add(Sign(area));
        var fog = new SceneObject("Clouds");
        foreach (var tile in area.MyAreaGridTiles)
        {
            // More of them along the rim, which they hide, than within.
            var hash = Ground.Hash(tile.Coord.x - 37, tile.Coord.y + 5);
            var isRim = Array.Exists(_around, step => !Array.Exists(area.MyAreaGridTiles, t => t.Coord == tile.Coord + step));
            var isFar = Vector2.Distance(tile.CenterWorldPosition, area.FocusPoint) > FogReach * 0.75f;
            if (isFar && hash % 6 < (isRim ? 3 : 1)) fog.Children.Add(FogCloud.At(tile.CenterWorldPosition, hash));
        }
        return new SceneObject(area.Id + " closed") { Components = { new LockedArea { Area = area, Growth = growth, Shade = shade, Fog = fog, Decorations = decorations } }, Children = { growth, fog } };
    }

    /// <summary>A board in the middle of a closed area, with room for its price.</summary>
    private static SceneObject Sign(GridArea area)
    {
        var sign = Plants.Plant("area-sign", area.FocusPoint - new Vector2(0, 0.2f));
        var (coin, price) = (Ui.Picture("icon-coin", RectLayout.Center(36, 36, -42, 0)), Ui.Heading("", RectLayout.Center(92, 40, 20, 1), 28));
        var board = new SceneObject("Price")
        {
            Rect = RectLayout.Center(10, 10, 0, 0.5f),
            Components = { new Canvas { Mode = CanvasMode.World, SortingLayer = SceneryLayers.UI } },
            Children = { coin, price },
        };
        board.Transform.Scale = new Vector2(1 / BuildingSigns.PixelsPerUnit);
        sign.Children.Add(board);
        return sign.With(new TapArea { Box = new Box(new Vector2(-0.5f, 0), new Vector2(0.5f, 0.95f)) }, new AreaSign { Area = area, PriceText = price.Label(), Currency = coin.Get<Image>()! });
    }

    /// <summary>The wood around the village.</summary>
    private static SceneObject Wood()
    {
        var wood = new SceneObject("Wood");
        var village = _map.Cells.ToHashSet();
        foreach (var cell in Cells(_bounds, 0.8f))
        {
            // Two of three cells, each tree a little off the centre; none so near that it hides a house.
            var hash = Ground.Hash(cell.x, cell.y);
            var isNear = village.Contains(cell) || village.Contains(cell + new Vector3Int(1, 1)) || village.Contains(cell + new Vector3Int(2, 2)) && hash % 2 == 0;
            if (isNear || hash % 3 == 0) continue;
            var at = IsoGrid.Center(cell.x, cell.y) + new Vector2(hash % 9 - 4f, hash / 9 % 9 - 4f) * 0.07f;
            wood.Children.Add(Plants.Plant(_trees[hash / 81 % (uint)_trees.Length], at, 0.94f + hash / 567 % 4 * 0.04f));
        }
        (string Drawing, float X, float Y)[] details =
        [
            ("lamp-post", -1.12f, 0.9f), ("lamp-post", 1.6f, 0.32f), ("lamp-post", -0.55f, -0.55f), ("signpost", 0.05f, -0.78f),
            ("flowers-a", -1.5f, 0.28f), ("flowers-b", 0.55f, -0.5f), ("flowers-a", 2.3f, 0.9f), ("flowers-b", -0.4f, 2.45f), ("flowers-a", 0.9f, 2.6f),
        ];
        foreach (var (drawing, x, y) in details) wood.Children.Add(Plants.Plant(drawing, new Vector2(x, y), 0.92f));
        return wood;
    }

    /// <summary>The light of the day, and what flies through it.</summary>
    private static SceneObject Air()
    {
        var air = new SceneObject("Air") { Components = { new Sky() } };
        air.Children.Add(new SceneObject("Petals")
        {
            Position = new Vector2(0.2f, 2.2f),
            Components =
            {
                new ParticleEmitter
                {
                    Picture = Pictures.Get("fx-petal"), SortingLayer = SceneryLayers.Glow, Light = Lights.World, PlaysAtStart = true, Rate = 1.2f,
                    Area = new Vector2(1.5f, 0.8f), Direction = -60, Spread = 40, Speed = (0.2f, 0.4f), Life = (4, 7), Width = (0.07f, 0.12f), EndScale = 1,
                },
            },
        });
        (float X, float Y, string Color)[] butterflies = [(-2.2f, 1.4f, "#FFFFFF"), (2.4f, 1.9f, "#FFE08A"), (0.8f, 3.2f, "#BFD9FF"), (-1.1f, -0.4f, "#FFC2D1")];
        foreach (var (x, y, color) in butterflies)
        {
            var butterfly = new SceneObject("Butterfly") { Position = new Vector2(x, y), Components = { new Butterfly { Color = Color.Hex(color) } } };
            butterfly.Transform.Depth = y - 0.5f;
            air.Children.Add(butterfly);
        }
        for (var i = 0; i < 3; i++)
        {
            air.Children.Add(new SceneObject("Cloud")
            {
                Position = new Vector2(i * 9 - 12, 5.8f - i * 2.9f),
                Components = { new SpriteRenderer { Picture = Pictures.Get("cloud-shadow"), SortingLayer = SceneryLayers.Glow, Order = -1 }, new Drift() },
            });
        }
        return air;
    }

    private static IEnumerable<Vector3Int> Cells(Box box, float margin)
    {
        var reach = new Box(box.Min - new Vector2(margin), box.Max + new Vector2(margin));
        for (var x = -24; x <= 30; x++)
        {
            for (var y = -24; y <= 30; y++)
            {
                if (reach.Contains(IsoGrid.Center(x, y))) yield return new Vector3Int(x, y);
            }
        }
    }
}
