namespace Fernhallow;

/// <summary>Builds the tiles that show items and rewards.</summary>
internal static class ItemTile
{
    /// <summary>Width of the empty edge around the rays, as a fraction of their drawing.</summary>
    private const float RaysMargin = 0.06f;

    /// <summary>Distance between the edge of the tile and the middle of its frame.</summary>
    private const float Frame = 7;

    private static readonly (string Picture, Vector2 Corner)[] _ornaments =
        [("leaf", new Vector2(-1, 1)), ("petal", new Vector2(1, 1)), ("heart", new Vector2(1, -1))];

    /// <summary>
    /// Creates a square tile. It stays empty until one of the SetupAs methods of its <see cref="BasicItemDisplay"/> is called.
    /// </summary>
    internal static SceneObject Compose(RectLayout rect)
    {
        var size = rect.Size.X;
        var margin = size * 0.13f;
        var back = Background(rect.Size, out var colors).Hidden();
        var clothes = Icon("Clothes", null, margin);
        var box = Icon("Box", null, margin * 0.7f);
        var genericObject = Icon("Thing", null, margin);
        var hair = Icon("Hair colour", "icon-wardrobe-hair-color", margin * 1.5f);
        var (portrait, style) = (new HairPortrait { HeadSize = size - 2 * margin, OnStand = true }, new Group());
        var head = Ui.Container("Hair style", RectLayout.Fill()).With(portrait, style);
        var random = Icon("Random clothes", "icon-wardrobe-random", margin * 1.5f);
        var (coins, gems) = (Icon("Coins", "icon-coin", 0), Icon("Gems", "icon-gem", 0));
        var amount = Ui.Heading("", RectLayout.Row(0, size * 0.26f, size * 0.05f, 8, 8), size * 0.19f);
        var money = Ui.Container("Money", RectLayout.Fill(),
            Ui.Container("Icons", RectLayout.Fill(margin * 1.4f, margin * 0.7f, margin * 1.4f, margin * 2.3f), coins, gems), amount);
        var ornaments = _ornaments.Select(o => Ornament(o.Picture, o.Corner, size)).ToArray();
        var animation = new BasicItemBackgroundAnimation { particleImages = [back], spawnConfigs = ornaments };
        var display = new BasicItemDisplay
        {
            clothesContainer = clothes,
            clotheImage = clothes.Get<Image>()!,
            randomClothesContainer = random,
            clotheBoxContainer = box,
            clotheBoxImage = box.Get<Image>()!,
            currencyContainer = money,
            coinsImage = coins,
            gemsImage = gems,
            currencyAmountText = amount.Label(),
            backgroundAnimation = animation,
            backgroundColorController = colors,
            genericObjectContainer = genericObject,
            genericObjectIcon = genericObject.Get<Image>()!,
            hairColorIcon = hair.Get<Image>()!,
            HairStyle = portrait,
            HairStyleFade = style,
        };
        SceneObject[] shown = [clothes, box, genericObject, hair, head, random, money];
        foreach (var one in shown) one.Active = false;
        return Ui.Container("Item", rect, [back, .. shown, .. ornaments.Select(static o => o.target.Owner)]).With(animation, display);
    }

    /// <summary>
    /// Creates the background of a tile: paper, rays, light and frame. All of them are white until the colours of a rarity are applied.
    /// </summary>
    internal static SceneObject Background(Vector2 size, out BasicItemBackgroundColorController colors)
    {
        var pattern = new Palette();
        var paper = Layer("item-back").Toned(pattern, PatternColors.Base);
        var rays = Layer("item-rays").Toned(pattern, PatternColors.Icon);
        var glow = Layer("item-glow").Toned(pattern, PatternColors.Base1);
        var frame = Layer("item-frame");
        // The drawing of the rays has an empty edge, which gets wider with the tile. So the rays are enlarged until the frame covers this
        // edge.
        var reach = Vector2.Max((size * RaysMargin - new Vector2(Frame)) / (1 - 2 * RaysMargin), Vector2.Zero);
        rays.Rect = RectLayout.Fill(-reach.X, -reach.Y, -reach.X, -reach.Y);
        colors = new BasicItemBackgroundColorController
        {
            imageAssociations = [new(frame.Get<Image>()!, ColorType.BaseColor)],
            materialAssociations = [new(pattern, ColorType.BackgroundColor, ColorType.BasicAlphaColor, ColorType.PatternColor)],
        };
        return Ui.Container("Background", RectLayout.Fill(), Layer("item-shadow"), paper, rays, glow, frame).With(colors);
    }

    private static SceneObject Layer(string picture) => Ui.StretchedImage(picture, RectLayout.Fill()).Named(picture);

    private static SceneObject Icon(string name, string? picture, float margin) => new(name)
    {
        Rect = RectLayout.Fill(margin, margin, margin, margin),
        Components =
        {
            new Image { Sprite = picture == null ? null : Sprites.Get(picture), KeepAspect = true, Trimmed = true, TakesTouches = false },
        },
    };

    private static SpawnConfig Ornament(string picture, Vector2 corner, float size)
    {
        var made = Ui.Image("item-ornament-" + picture, RectLayout.Center(size * 0.21f, size * 0.21f));
        return new SpawnConfig
        {
            target = made.Transform, initialPosition = corner * size * 0.3f, finalPosition = corner * size * 0.44f, duration = 0.3f,
        };
    }
}
