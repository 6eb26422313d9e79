/*
 * Builds a scene from two parts that share one texture: Model places a dressed figure in front of
 * a camera of its own, and Pages shows that camera's picture inside the wardrobe's room. Beside
 * the room are the neighbours and a tile for each row of the clothing tables. The buttons in the
 * bottom row call Show, which switches between the room and the boxes. These are composed once,
 * hidden, and then only turned on and off.
 */
namespace Fernhallow;

/// <summary>
/// Developers' scene with the wardrobe's room, a tile for each piece of clothing and each look, and the boxes of the stores.
/// </summary>
public static class WardrobeGallery
{
    public const string Name = "Wardrobe";

    /// <summary>
    /// Tables that are read for the tiles. Their order here is the order of the tiles.
    /// </summary>
    private static readonly string[] _tables = ["clothes", "pants", "accessories", "hair-styles", "eyes", "hair-colors"];

    /// <summary>
    /// The first one is drawn as the selected one. Each name completes that of a picture: "otter"
    /// gives "icon-figure-otter".
    /// </summary>
    private static readonly string[] _neighbours = ["avatar", "squirrel", "hedgehog", "rabbit", "bear", "otter", "deer"];

    private static readonly string[] _outfit = ["hair-curls", "clothes-shirt-cardigan", "clothes-pants-denim", "clothes-head-straw-hat"];

    public static void Register() => Scenes.Register(Name, static () =>
    {
        // Made anew at each load, and handed to both parts: the stage camera draws into it, and
        // the room displays it.
        var stage = new RenderTexture();
        return [() => Model(stage), () => Pages(stage)];
    });

    /// <summary>
    /// The figure and the stage camera share x = 50, away from the first camera, which isn't given
    /// a position. If one of the two is moved, the other must follow, or the room shows an empty
    /// stage.
    /// </summary>
    private static SceneObject Model(RenderTexture stage) => new("Model")
    {
        Children =
        {
            new SceneObject("Camera") { Components = { new Camera { Background = Ground.Green } } },
            new SceneObject("Stage camera")
            {
                Position = new Vector2(50, 0.42f),
                Components = { new Camera { OrthographicSize = 0.74f, Target = stage } },
            },
            new SceneObject("Figure")
            {
                Position = new Vector2(50, 0),
                Components = { new Figure { Drawing = "figure-avatar", Outfit = _outfit } },
            },
        },
    };

    private static SceneObject Pages(RenderTexture stage)
    {
        var room = Ui.Container("Room", RectLayout.Fill(), Room(stage), Neighbours(), Tiles());
        // The array matters: the canvas and Show must use the same objects, while a lazy query
        // would compose new ones each time it is gone through.
        var reveals = TableFile.Read("reveal-colors").Select(static row => RevealScenery.Compose(row).Hidden()).ToArray();
        return Ui.Canvas("Wardrobe", 0, [room, .. reveals, Ui.Row(RectLayout.Row(0, 70), 10,
            Ui.TextButton("Room", () => Show(-1, "")),
            Ui.TextButton("Suitcase", () => Show(0, "Maleta_Open_1")),
            Ui.TextButton("Precious", () => Show(1, "Maleta_Open_1")),
            Ui.TextButton("Gift", () => Show(2, "Gift_Open_1")))]);

        // A page below 0 means the room, any other the position of a row in reveal-colors. Show(1,
        // "Maleta_Open_1") hides the room and the boxes 0 and 2, and leaves box 1. The buttons
        // thus depend on the order of the rows and need at least three.
        void Show(int page, string clip)
        {
            room.Active = page < 0;
            foreach (var (i, reveal) in reveals.Index())
            {
                reveal.Active = i == page;
                reveal.Child("Opening")!.Get<Animator>()!.Play(clip);
            }
        }
    }

    private static SceneObject Room(RenderTexture stage) => Ui.Panel(RectLayout.At(0, 0.5f, 620, 890, 30), Ui.Container(
        "Room", RectLayout.Center(556, 820),
        Ui.Image("wardrobe-room", RectLayout.Fill()),
        Ui.Image("wardrobe-curtains/left", RectLayout.Fill()),
        Ui.Image("wardrobe-curtains/right", RectLayout.Fill()),
        Ui.Image("wardrobe-dummy", RectLayout.Center(150, 290, -176, -112)),
        Ui.Image("wardrobe-stage", RectLayout.Center(400, 150, 0, -290)),
        new SceneObject("Figure")
        {
            Rect = RectLayout.Center(556, 820, 0, -42),
            Components = { new RenderTextureImage { Texture = stage } }
        }));

    /// <summary>Row of neighbours' heads above boards for their names. The selected neighbour stands higher.</summary>
    private static SceneObject Neighbours() =>
        Ui.Row(RectLayout.Fill(680, 20, 30, 860), 16, _neighbours.Select(static (name, i) => Ui.Container(
        name, RectLayout.Center(140, 210),
        Ui.Image("icon-figure-" + name, RectLayout.At(0.5f, 0, 150, 120, 0, i == 0 ? 94 : 84)),
        Ui.Image("wardrobe-crate", RectLayout.At(0.5f, 0, 136, 60, 0, 42)),
        Ui.Image(i == 0 ? "wardrobe-board-chosen" : "wardrobe-board", RectLayout.At(0.5f, 0, 136, 72)))));

    /// <summary>
    /// The tiles start at 680, to the right of the room, which ends at 30 + 620 = 650.
    /// </summary>
    private static SceneObject Tiles() => Ui.List(RectLayout.Fill(680, 230, 30, 90), new Vector2(148, 148), new Vector2(12, 12), 20,
        _tables.SelectMany(static t => TableFile.Read(t)).Select(Tile));

    private static SceneObject Tile(TableRow row)
    {
        // A row without a rarity counts as common, but a word that isn't a name in Rarity throws
        // an exception.
        var rarity = Enum.Parse<Rarity>(row.Find("rarity") ?? nameof(Rarity.Common));
        var (tile, stars) = (ItemTile.Compose(RectLayout.Center(148, 148)), RarityCard.StarRow());
        var display = tile.Get<BasicItemDisplay>()!;
        // A row with a hair color shows the color itself and needs no drawing. Any other must name
        // one: "hair-curls" leads to the sprite "icon-hair-curls".
        if (row.Find("hairColor") is { } tone) display.SetupAsHairColor(showBackground: true, Color.Hex(tone), rarity);
        else display.SetupAsGenericObject(showBackground: true, Sprites.Get("icon-" + row.Text("drawing")), rarity);
        RarityCard.ShowStars(stars, rarity);
        return tile.Holding(stars);
    }
}
