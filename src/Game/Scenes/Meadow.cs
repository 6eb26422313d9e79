/*
 * Builds a developers' village from fixed lists of places. Register hands Scenes one composing
 * method for each top object, and those methods share the cell grid of IsoGrid and the limits in
 * _bounds. Land lays the paths, and the routes in Visitors and the gaps in Forest repeat the same
 * cell numbers by hand, so a path that moves has to be moved in all three. The Hud reaches the
 * rest of the scene in one place only: its menu button calls NextMood, which looks up the Sky
 * component and changes it.
 */
using Fernhallow.Presentation;
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow;

/// <summary>A village for developers: everything the world is drawn with in one place, without rules behind it.</summary>
public static class Meadow
{
    public const string Name = "Meadow";

    /// <summary>At 1080 lines the drawings then show at seven tenths of their size.</summary>
    private const float LensSize = 4.02f;

    /// <summary>
    /// Limits the camera rig and, through IsNear, also decides how far grass and wood are laid.
    /// Widening it shows more land and creates more objects.
    /// </summary>
    private static readonly Box _bounds = new(new Vector2(-10, -5.5f), new Vector2(10, 6));

    /// <summary>
    /// Sky has to stay in this list, because NextMood looks the component up in the scene and uses
    /// it without a null check.
    /// </summary>
    public static void Register() => Scenes.Register(Name, Cameras, Sky, Land, Forest, Houses, Visitors, Air, Hud);

    /// <summary>Where the wood leaves room for the village.</summary>
    private static readonly Box _clearing = new(new Vector2(-7.5f, -4.2f), new Vector2(7.3f, 3.6f));

    private static SceneObject Cameras()
    {
        // Camera and rig are made first because other components hold references to them:
        // CameraRef points to the same camera that is added beside it, and dragging and pinching
        // both steer the one rig.
        var camera = new Camera();
        var rig = new CameraRig { LensSize = LensSize, Bounds = _bounds };
        return new SceneObject("Cameras")
        {
            Children =
            {
                new SceneObject("Main Camera") { Components = { camera, new CameraRef { MainCamera = camera } } },
                new SceneObject("Camera Rig")
                {
                    Position = new Vector2(-0.12f, 0.15f),
                    Components =
                    {
                        rig, new CameraDragController { VirtualCamera = rig, Damping = 18, Inertia = 0.3f },
                        new CameraPinchZoom { Camera = rig, ZoomClamp = true, ZoomMin = 1.3f, ZoomMax = 5 },
                    },
                },
            },
        };
    }

    private static SceneObject Sky() => new("Sky") { Components = { new Sky() } };

    private static SceneObject Land()
    {
        // The cell ranges include both ends, so the grass starts from 45 by 45 cells and keeps
        // those whose centre lies within one unit of the bounds. The first path entry is the 4 by
        // 4 square in the middle, and the others lead away from it. Forest keeps trees off the
        // long outer stretches with its own numbers in onPath.
        var ground = new Ground()
            .Grass(Cells(-22, -22, 22, 22).Where(c => IsNear(IsoGrid.Center(c.X, c.Y), margin: 1)))
            .Path([
                .. Cells(-1, -1, 2, 2),
                .. Cells(-1, 3, -1, 7), .. Cells(-18, 7, -2, 7),
                .. Cells(3, -1, 6, -1), .. Cells(6, 0, 6, 18),
                .. Cells(-6, -1, -2, -1), .. Cells(-6, -3, -6, -2), .. Cells(-22, -3, -7, -3),
                .. Cells(-1, -8, -1, -2), .. Cells(0, -8, 1, -8), .. Cells(1, -22, 1, -9),
            ])
            .Plot([.. Cells(-5, -6, -3, -5), .. Cells(7, -4, 9, -3)])
            .Patch("deco-pond", new Vector2(-4.66f, -0.44f));
        Vector2[] meadows = [new(-2.6f, 3), new(4.9f, 2.6f), new(-3.4f, -2.9f), new(5.2f, -2), new(-6.5f, 2.6f), new(2.6f, -3.6f), new(8.5f, 0), new(-9, -2)];
        // Places with an even index are mirrored, so neighbours in the list don't look the same.
        // Inserting a place in the middle turns over those that follow.
        for (var i = 0; i < meadows.Length; i++) ground.Patch("deco-meadow", meadows[i], flipX: i % 2 == 0);
        Vector2[] floors = [new(-6.4f, 3.7f), new(6.4f, 3.9f), new(-7.2f, -1.2f), new(6.9f, -1.6f), new(-9, 1), new(9, 2.5f)];
        for (var i = 0; i < floors.Length; i++) ground.Patch("deco-forest-floor", floors[i], flipX: i % 2 == 0);
        return new SceneObject("Ground") { Components = { ground } };
    }

    private static SceneObject Forest()
    {
        // Both local functions below add to this object, so it has to exist before the first call
        // of Plant.
        var forest = new SceneObject("Forest");
        Plant("tree-round", (-5.31f, 1.81f), (-2.45f, -0.1f), (-7.11f, 0.93f), (-7.01f, -0.84f), (4.12f, 2.45f), (6.42f, 0.34f), (6.03f, -2.01f), (2.01f, -3.78f),
            (6.86f, 2.55f), (-6.52f, 3.3f), (-5.59f, 3.52f), (-4.51f, 3.56f), (-3.33f, 3.43f), (-1.81f, 3.43f), (1.96f, 3.92f), (5.83f, 3.67f), (0.54f, 3.23f));
        Plant("tree-pine", (-6.52f, 0.05f), (-6.72f, -1.72f), (-5.02f, -3.83f), (-1.5f, -3.78f), (2.4f, -2.55f), (6.62f, -1.5f), (2.62f, -3.92f), (-6.81f, 2.06f),
            (-6.08f, 3.87f), (-3.92f, 3.92f), (-2.5f, 3.92f), (-1.13f, 3.08f), (1.08f, 3.53f), (2.63f, 3.38f), (5, 3.87f));
        Plant("bush", (-3.5f, 2.2f), (-6.01f, -2.16f), (-1.91f, -2.92f), (1.67f, -2.18f), (4.31f, 1.18f));
        Plant("flowers-a", (-5.41f, 0.73f), (-1.79f, 0.34f), (-2.97f, -3.19f), (-0.07f, -3.37f), (4.58f, 0.73f), (3.87f, 1.22f));
        Plant("flowers-b", (-3.3f, -0.52f), (-1.27f, -1.42f), (1.34f, -3.17f), (3.22f, -3.19f), (3.93f, 0.12f));
        Plant("rock", (-6.01f, -0.92f), (-2.79f, -3.55f), (5.39f, -2.75f));
        Plant("stump", (5.54f, -0.79f));
        Plant("lamp-post", (-3.06f, 0.93f), (2.72f, 0.88f), (-0.7f, -1.69f), (0.38f, -1.2f), (4.12f, -2.97f));
        // Fences two sides of the plot at cells 7 to 9 by -4 to -3: three pieces from corners (7,
        // -2), (8, -2) and (9, -2), and two mirrored ones from (10, -4) and (10, -3). The two
        // sides have different lengths, hence the check on i.
        for (var i = 0; i < 3; i++)
        {
            Fence(IsoGrid.Corner(7 + i, -2), flipX: false);
            if (i < 2) Fence(IsoGrid.Corner(10, -4 + i), flipX: true);
        }
        // Repeated names set the mixture: of seven entries three are round trees, two are pines,
        // and birch and apple have one each.
        string[] wood = ["tree-round", "tree-pine", "tree-round", "tree-birch", "tree-pine", "tree-apple", "tree-round"];
        foreach (var (x, y) in Cells(-22, -22, 22, 22))
        {
            // The wood around the village: two of three cells, each tree a little off the centre.
            var hash = Ground.Hash(x, y);
            // One hash gives several choices, so the wood looks the same at every start. With a
            // hash of 100 the shift is (1 - 4, 2 - 4) * 0.07, that is (-0.21, -0.14); 100 % 3 is
            // 1, so the tree is kept; and 100 / 81 % 7 is 1, which picks "tree-pine".
            var at = IsoGrid.Center(x, y) + new Vector2(hash % 9 - 4f, hash / 9 % 9 - 4f) * 0.07f;
            // Tested with the shifted place and not the cell's centre, so a tree can't lean into
            // the clearing from a cell outside it.
            var inside = _clearing.Contains(at);
            // Strips around the four outer paths of Land, given in cells and wider than the path
            // itself: the path at x = 6 keeps 4 to 8 free, the one at y = -3 keeps -4 to -2. A
            // path moved in Land needs its strip moved here, or trees will stand on it.
            var onPath = (x is >= 4 and <= 8 && y > 0) || (y is >= -4 and <= -2 && x < 0) || (x is 0 or 1 or 2 && y < 0) || (y is 6 or 7 or 8 && x < 0);
            if (inside || onPath || hash % 3 == 0 || !IsNear(at, margin: 0.5f)) continue;
            // A call with a single place has index 0, so the trees of the wood get the factor
            // 0.94; only the longer lists above vary.
            Plant(wood[hash / 81 % (uint)wood.Length], (at.X, at.Y));
        }
        return forest;

        void Fence(Vector2 at, bool flipX) => forest.Children.Add(Plants.Plant("fence", at, flipX: flipX));

        void Plant(string drawing, params (float X, float Y)[] places)
        {
            for (var i = 0; i < places.Length; i++)
            {
                // The factor follows the index in a cycle of four: i * 5 % 4 gives 0, 1, 2, 3, 0
                // and so on, which makes 0.94, 0.98, 1.02, 1.06 and again 0.94.
                forest.Children.Add(Plants.Plant(drawing, new Vector2(places[i].X, places[i].Y), 0.94f + i * 5 % 4 * 0.04f));
            }
        }
    }

    private static SceneObject Houses() => new("Houses")
    {
        Children =
        {
            House("great-tree", 0, 0, 2, 2),
            House("building-bakery", 0, 5), House("building-post-office", 0, 3), House("building-tailor", 3, 0), House("building-lumberjack", 5, 0),
            House("building-lumberjack", -3, 0), House("building-mushroom", -5, 0), House("building-post-office", 0, -3), House("building-bakery", 0, -5),
            House("building-mushroom", 7, 3), House("building-carrot-farm", 3, -3, 2, 1), House("building-carrot-farm", -5, -4, 2, 1),
            House("building-berry-farm", -4, 5, 1, 2), House("building-berry-farm", 5, -6, 1, 2),
            House("building-rest-tent", -9, 0, 2, 1), House("building-rest-tent", 2, -6, 2, 1),
        },
    };

    /// <summary>
    /// x and y are a cell, while right and left go to the picture as the number of cells it covers,
    /// one each way unless told otherwise.
    /// </summary>
    private static SceneObject House(string drawing, int x, int y, int right = 1, int left = 1)
    {
        var place = IsoGrid.Center(x, y);
        var house = new SceneObject(drawing) { Position = place, Components = { new BuildingPicture { Drawing = drawing, Cells = (right, left) } } };
        // Depth comes from the height on the ground, as it does for the animals, so houses and
        // figures are sorted by the same measure.
        house.Transform.Depth = place.Y;
        return house;
    }

    /// <summary>
    /// The corners of the longer routes lie on cells that Land paves. The last squirrel has only
    /// one cell, on the plot at (-4, -6), so its path is a single point.
    /// </summary>
    private static SceneObject Visitors() => new("Visitors")
    {
        Children =
        {
            Animal("figure-rabbit", "#D9AE86", ["clothes-pants-denim"], (-1, 4), (-1, 7), (-5, 7)),
            Animal("figure-rabbit", "", ["clothes-shirt-knit"], (3, -1), (6, -1), (6, 3)),
            Animal("figure-squirrel", "", ["clothes-head-leaf-crown"], (-1, 0), (-1, -1), (2, -1)),
            Animal("figure-fox", "", ["clothes-shirt-knit", "clothes-pants-denim"], (-1, -2), (-1, -6)),
            Animal("figure-bear", "", ["clothes-head-straw-hat", "clothes-pants-denim"], (-5, -1), (-6, -1), (-6, -3), (-9, -3)),
            Animal("figure-hedgehog", "", ["clothes-shirt-knit"], (-1, -7), (-1, -8), (1, -8), (1, -10)),
            Animal("figure-squirrel", "#B9AEB0", ["clothes-head-straw-hat"], (-4, -6)),
        },
    };

    /// <param name="skin">Another colour than the drawing's own, or nothing.</param>
    /// <param name="cells">Where it strolls, there and back.</param>
    private static SceneObject Animal(string drawing, string skin, string[] outfit, params (int X, int Y)[] cells)
    {
        // At least one cell is needed, since the first one is also the starting place; without
        // any, path[0] throws.
        var path = cells.Select(c => IsoGrid.Center(c.X, c.Y)).ToArray();
        var tones = new Tones();
        // With an empty skin no tone is entered at all, which leaves the drawing its own colour.
        if (skin.Length > 0) tones["skin"] = Color.Hex(skin);
        var animal = new SceneObject(drawing)
        {
            Position = path[0],
            Components = { new Figure { Drawing = drawing, Outfit = outfit, Tones = tones }, new Stroll { Path = path } },
        };
        animal.Transform.Depth = path[0].Y;
        return animal;
    }

    /// <summary>What flies: butterflies, the shadows of clouds, petals by day and fireflies by night.</summary>
    private static SceneObject Air()
    {
        var air = new SceneObject("Air")
        {
            Children =
            {
                new SceneObject("Petals")
                {
                    Position = new Vector2(0.2f, 2.2f),
                    Components =
                    {
                        new ParticleEmitter
                        {
                            // Petals take the light of the world and fireflies the light of the
                            // lamps, so the two follow different tints when the mood changes.
                            Picture = Pictures.Get("fx-petal"), SortingLayer = SceneryLayers.Glow, Light = Lights.World, PlaysAtStart = true, Rate = 1.6f,
                            Area = new Vector2(1.5f, 0.8f), Direction = -60, Spread = 40, Speed = (0.2f, 0.4f), Life = (4, 7), Width = (0.07f, 0.12f), EndScale = 1,
                        },
                    },
                },
                new SceneObject("Fireflies")
                {
                    Components =
                    {
                        new ParticleEmitter
                        {
                            Picture = Pictures.Get("fx-glow"), SortingLayer = SceneryLayers.Glow, Light = Glows.Lamps, PlaysAtStart = true, Rate = 9,
                            Area = new Vector2(7, 3.8f), Speed = (0.05f, 0.2f), Life = (3, 6), Width = (0.1f, 0.2f),
                        },
                    },
                },
            },
        };
        (float X, float Y, string Color)[] butterflies = [(-5.2f, 1, "#FFFFFF"), (4.4f, 1, "#FFE08A"), (-0.2f, -3, "#BFD9FF"), (-1.6f, 0.6f, "#FFC2D1")];
        foreach (var (x, y, color) in butterflies)
        {
            var butterfly = new SceneObject("Butterfly") { Position = new Vector2(x, y), Components = { new Butterfly { Color = Color.Hex(color) } } };
            // Half a unit below its own height, so a butterfly at y = 1 is sorted like something
            // standing at 0.5.
            butterfly.Transform.Depth = y - 0.5f;
            air.Children.Add(butterfly);
        }
        for (var i = 0; i < 3; i++)
        {
            // The three shadows start at (-12, 2.8), (-3, 0.2) and (6, -2.4). They share the layer
            // of petals and fireflies, and order -1 sets them apart from those.
            air.Children.Add(new SceneObject("Cloud")
            {
                Position = new Vector2(i * 9 - 12, 2.8f - i * 2.6f),
                Components = { new SpriteRenderer { Picture = Pictures.Get("cloud-shadow"), SortingLayer = SceneryLayers.Glow, Order = -1 }, new Drift() },
            });
        }
        return air;
    }

    private static SceneObject Hud()
    {
        // Declared before the window because the window's own closing action refers to it. That
        // action runs on a press, when the variable has long been set.
        SceneObject? store = null;
        (UiRarity Rarity, string Drawing, string Name, string Price)[] goods =
        [
            (UiRarity.Common, "building-lumberjack", "Lumberjack", "350"), (UiRarity.Common, "building-bakery", "Bakery", "480"),
            (UiRarity.Rare, "building-tailor", "Tailor", "900"), (UiRarity.Epic, "building-mushroom", "Mushroom", "1,400"),
        ];
        // Four cards of 208 with three gaps of 28 take 916 units in width. A fifth article would
        // begin a second row, for which this height was not measured.
        store = Ui.Window("Forest store", 1080, 510, () => store!.Active = false,
            Ui.Inset(RectLayout.Fill(44, 96, 44, 44), Ui.Area("Cards", RectLayout.Fill(28, 24, 28, 20), goods.Select(g =>
                Ui.Card(g.Rarity, Pictures.Get(g.Drawing), g.Name, Ui.PriceButton("icon-coin", g.Price, static () => { }))))
                .With(new GridLayout { CellSize = new Vector2(208, 272), Spacing = new Vector2(28, 82), Columns = 4 })));
        // Starts closed; the store button at the lower right sets it active again, so the window
        // is built once and only shown or hidden.
        store.Active = false;
        return Ui.Canvas("HUD", 0,
            Ui.Counter("icon-coin", "12,480", RectLayout.At(0, 1, 216, 64, 56, -26), static () => { }),
            Ui.Counter("icon-gem", "145", RectLayout.At(0, 1, 216, 64, 318, -26), static () => { }),
            Ui.Progress(0.6f, RectLayout.At(0.5f, 1, 330, 40, -10, -38)).Holding(
                Ui.Picture("icon-level", RectLayout.At(0, 0.5f, 72, 72, -36, 2)),
                Ui.Heading("7", RectLayout.At(0, 0.5f, 60, 40, -30, 0), 26),
                Ui.Heading("Forest level", RectLayout.Fill(20), 22)),
            Ui.RoundButton("icon-menu", "", NextMood, RectLayout.At(1, 1, 0, 0, -26, -26), 0.84f),
            Ui.RoundButton("icon-tasks", "Daily tasks", null, RectLayout.At(0, 0, 0, 0, 34, 39)).Holding(Ui.Badge("3")),
            Ui.RoundButton("icon-clothes", "Clothes", null, RectLayout.At(1, 0, 0, 0, -190, 39)),
            Ui.RoundButton("icon-store", "Store", () => store.Active = true, RectLayout.At(1, 0, 0, 0, -34, 39)),
            store);
    }

    private static void NextMood()
    {
        var sky = Scenes.Find<Sky>()!;
        // Steps through the values 0, 1, 2 and back to 0. The 3 has to grow with Mood, or a new
        // mood is never reached from here.
        sky.Show((Mood)(((int)sky.Mood + 1) % 3));
    }

    /// <summary>
    /// Grows the bounds by the margin on all four sides: with 1 they reach from (-11, -6.5) to (11,
    /// 7). Grass asks with 1 and the wood with 0.5, so the ground extends beyond the places of the
    /// trees.
    /// </summary>
    private static bool IsNear(Vector2 at, float margin) =>
        new Box(_bounds.Min - new Vector2(margin, margin), _bounds.Max + new Vector2(margin, margin)).Contains(at);

    /// <summary>
    /// Both ends belong to the range, and cells come column by column: (-1, 3) to (-1, 7) gives
    /// five. If an end lies before its start, nothing comes.
    /// </summary>
    private static IEnumerable<(int X, int Y)> Cells(int fromX, int fromY, int toX, int toY)
    {
        for (var x = fromX; x <= toX; x++)
        {
            for (var y = fromY; y <= toY; y++) yield return (x, y);
        }
    }
}
