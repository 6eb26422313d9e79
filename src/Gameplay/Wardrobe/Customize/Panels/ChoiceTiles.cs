namespace Fernhallow;

/// <summary>Builds the buttons with which the player chooses clothes and looks in the wardrobe.</summary>
internal static class ChoiceTiles
{
    internal const float Size = 152;

    /// <summary>Creates the empty clothes hangers behind a list. They are visible where the list has no clothes yet.</summary>
    internal static SceneObject Hangers(int count, GridLayout places, string drawing = "wardrobe-hanger") =>
        Ui.Container("Hangers", RectLayout.Fill(), Enumerable.Range(0, count).Select(_ =>
            Ui.StretchedImage(drawing, RectLayout.Center(0, 0)))).With(places, new LayoutItem { Ignored = true });

    internal static SceneObject Clothes()
    {
        var icon = Icon(18);
        var (amount, words) = Amount();
        var hand = PointingHand.At(RectLayout.Center(90, 90, 40, -50));
        var tile = Paper("Clothes", RectLayout.Center(Size, Size), out var outline, icon).Holding(amount, hand);
        return tile.With(new AvatarClothesButton
        {
            _Outline = outline,
            _ClothesImage = icon.Get<Image>()!,
            _QuantityContainer = amount,
            _QuantityText = words,
            _TutorialHand = hand,
            _TutorialClothesID = WardrobeStores.TutorialGift,
        });
    }

    internal static SceneObject HairStyle()
    {
        var (icon, portrait) = (Icon(8), new HairPortrait { HeadSize = Size - 16 });
        icon.Get<Image>()!.Enabled = false; // the portrait replaces the icon, which has a fixed hair colour
        var head = Ui.Container("Portrait", RectLayout.Fill()).With(portrait);
        return Paper("Hair style", RectLayout.Center(Size, Size), out var outline, icon, head)
            .With(new AvatarHairStyleButton { _Outline = outline, _StyleImage = icon.Get<Image>()!, Portrait = portrait });
    }

    internal static SceneObject HairColor()
    {
        var hair = Icon(13, "icon-wardrobe-hair-color");
        return Plate("Hair colour", RectLayout.Center(78, 78), out var outline, hair)
            .With(new AvatarHairColorButton { _Outline = outline, _ColorImage = hair.Get<Image>()! });
    }

    internal static SceneObject Skin(AvatarSkinColorData skin)
    {
        var color = Icon(15, "icon-wardrobe-skin");
        return Plate(skin.ID, RectLayout.Center(104, 104), out var outline, color)
            .With(new AvatarSkinToneButton { _Outline = outline, _ColorImage = color.Get<Image>()!, SkinColor = skin });
    }

    internal static SceneObject Eyes(StoreClotheItemData eyes)
    {
        var icon = Icon(12);
        return Paper(eyes.ClothesID, RectLayout.Center(116, 104), out var outline, icon)
            .With(new AvatarEyesShapeButton { _Outline = outline, _EyeImage = icon.Get<Image>()!, EyesShape = eyes });
    }

    /// <summary>Returns all pairs of eyes that the player's figure can have.</summary>
    internal static IEnumerable<StoreClotheItemData> AllEyes() =>
        Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!.GetAllClothesByType(ClothesCategoryType.Eyes1)
            .Where(static e => e.Icon != null);

    /// <summary>
    /// Creates the label for the number of copies, at the lower right corner of a button. An image of a hanger beside the number shows that
    /// clothes are counted.
    /// </summary>
    internal static (SceneObject Whole, Label Words) Amount()
    {
        var words = Ui.Text("", RectLayout.Fill(40, 2, 8, 2), 24, FontWeight.ExtraBold);
        var plate = new SceneObject("Amount")
        {
            Rect = RectLayout.At(1, 0, 84, 42, 10, -8),
            Components = { new Image { Sprite = Sprites.Get("item-count"), TakesTouches = false } },
            Children = { Ui.Image("icon-hanger", RectLayout.At(0, 0.5f, 32, 32, 11, 0)), words },
        };
        return (plate, words.Label());
    }

    internal static SceneObject Icon(float margin, string? picture = null) => new("Icon")
    {
        Rect = RectLayout.Fill(margin, margin, margin, margin),
        Components =
        {
            new Image
            {
                Sprite = picture == null ? null : Sprites.Get(picture), KeepAspect = true, TakesTouches = false,
                Trimmed = picture == null,
            },
        },
    };

    /// <summary>Creates a strip of paper for a short text.</summary>
    internal static SceneObject Sheet(RectLayout rect, params IEnumerable<SceneObject> children) =>
        Ui.Container("Sheet", rect, children).With(new Image { Sprite = Sprites.Get("item-paper") });

    /// <summary>Creates a sheet of paper that can be selected.</summary>
    internal static SceneObject Paper(string name, RectLayout rect, out SceneObject outline, params IEnumerable<SceneObject> children)
    {
        outline = Ui.Container("Outline", RectLayout.Fill(-6, -6, -6, -5), Ui.Image("icon-check", RectLayout.At(1, 1, 52, 52, 14, 12)))
            .With(new Image { Sprite = Sprites.Get("item-outline"), TakesTouches = false }).Hidden();
        return Ui.Container(name, rect, [.. children, outline]).With(new Image { Sprite = Sprites.Get("item-paper") }, Choosing());
    }

    private static SceneObject Plate(string name, RectLayout rect, out SceneObject outline, SceneObject color)
    {
        outline = Ui.Image("item-ring", RectLayout.Fill(-6, -6, -6, -6)).Named("Outline").Hidden();
        return Ui.Container(name, rect, color, outline).With(new Image { Sprite = Sprites.Get("item-swatch"), IsRound = true }, Choosing());
    }

    private static Button Choosing()
    {
        var button = new Button { DisabledTint = Ui.DisabledTint, PressDepth = 4 };
        return button;
    }
}
