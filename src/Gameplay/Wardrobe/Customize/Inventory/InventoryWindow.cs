/*
 * Builds the scene tree of the clothes inventory and hands its parts to one InventoryClothesUI,
 * which receives the clicks. Compose creates the parts first, then the window that refers to them,
 * then connects the buttons and puts everything on a canvas. Display makes a single clothes tile,
 * small for the strip of own clothes or large enough for a cell of the grid from Places.
 */
namespace Fernhallow;

/// <summary>Builds the window with all clothes: a figure that tries them on, and nine pieces of clothing on each page.</summary>
internal static class InventoryWindow
{
    /// <summary>
    /// Each category listed here gets one small tile in the strip of own clothes, and is the key to
    /// that tile in OwnClothes.
    /// </summary>
    private static readonly ClothesCategoryType[] _kinds =
        [ClothesCategoryType.Head_Accesory1, ClothesCategoryType.Body_Clothes2, ClothesCategoryType.Pants_Clothes1];

    internal static SceneObject Compose()
    {
        var name = ChoiceTiles.Sheet(RectLayout.At(0.5f, 0, 330, 72, 0, 36),
            Ui.Text("", RectLayout.Fill(20, 2, 66, 6), 32, FontWeight.ExtraBold),
            Ui.Image("icon-edit", RectLayout.At(1, 0.5f, 46, 46, -16, 2))).Named("Name").With(new Button { PressDepth = 4 });
        // These two arrows step through the characters; back and on below use the same pictures
        // but turn the pages.
        var left = Arrow("icon-arrow-left", RectLayout.At(0, 0, 76, 76, 20, 32));
        var right = Arrow("icon-arrow-right", RectLayout.At(1, 0, 76, 76, -20, 32));
        var sparks = new SceneObject("Sparks")
        {
            Rect = RectLayout.Center(4, 4, 0, 40),
            Components =
            {
                new ParticleEmitter
                {
                    Sprite = Sprites.Get("fx-star"), Rate = 0, BurstCount = 18, SpawnRadius = new Vector2(260, 380),
                    Speed = (60, 200), Lifetime = (0.5f, 1.1f), Width = (26, 56),
                },
            },
        }.Hidden();
        var hand = PointingHand.At(RectLayout.Center(110, 110, 90, -120));
        var own = _kinds.ToDictionary(static k => k, static _ => Display(new Vector2(104, 112)).Get<StoreClothesDisplay>()!);
        var ownPlace = Ui.Container("Own clothes", RectLayout.At(1, 1, 130, 440, -14, -18),
            ChoiceTiles.Sheet(RectLayout.Row(1, 44), Ui.Text(Ui.Key("Wardrobe_Own"), RectLayout.Fill(8, 2, 8, 6), 22)),
            Ui.Container("Pieces", RectLayout.Fill(top: 56), own.Values.Select(static d => d.Owner))
                .With(new ColumnLayout { Spacing = 14, Align = new Vector2(0.5f, 1) })).Hidden();
        var room = WardrobeRoom.Compose(RectLayout.At(0, 1, 556, 804, 40, -64), out var previewImage, name, left, right, sparks, ownPlace);
        var grid = Ui.Container("Clothes", RectLayout.Fill()).With(Places());
        var pages = Ui.Text("1 / 1", RectLayout.At(1, 0, 160, 60, -284, 52), 32, FontWeight.ExtraBold);
        var back = Arrow("icon-arrow-left", RectLayout.At(1, 0, 76, 76, -460, 44));
        var on = Arrow("icon-arrow-right", RectLayout.At(1, 0, 76, 76, -192, 44));
        var window = new InventoryClothesUI
        {
            _CharacterName = name.Label(),
            _ButtonSpawnPosition = grid,
            _ClothesDatabase = Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!,
            _PaginationText = pages.Label(),
            PageArrows = [back.Button(), on.Button()],
            handTutorial = hand,
            leftButton = left.Button(),
            rightButton = right.Button(),
            particleInventory = sparks,
            Mirror = new CharacterRenderController { _ImageVisualizer = previewImage },
            OwnClothes = own,
            OwnPlace = ownPlace,
        };
        // The handlers belong to the window instance, which needs the buttons in its initialiser,
        // so the clicks can only be connected afterwards.
        name.Button().Clicked += window.ChangeCharactersName;
        left.Button().Clicked += window.PreviousCharacterButton;
        right.Button().Clicked += window.NextCharacterButton;
        back.Button().Clicked += window.PreviousClothesPage;
        on.Button().Clicked += window.NextClothesPage;
        // Nine hangers make three rows of three. They and the grid use layouts with equal values,
        // so that tiles lie over hangers. Before padding, 3 × 178 + 2 × 22 = 578 units fit the
        // inset's width of 644, and 3 × 192 + 2 × 22 = 620 fit its height of 690.
        return Ui.WindowCanvas(window, WindowIDs.CLOTHES_INVENTORY_WINDOW_ID, Ui.Window(Ui.Key("Wardrobe_AllClothes"), 1320, 912, Ui.GoBack,
            room, Ui.Inset(RectLayout.At(1, 1, 644, 690, -42, -66), ChoiceTiles.Hangers(9, Places()), grid, hand), back, pages, on), 115)
            .With(window.Mirror);
    }

    private static GridLayout Places() => new()
    {
        CellSize = new Vector2(178, 192), Columns = 3, Spacing = new Vector2(22, 22), Padding = new Margins(32, 36, 30, 20),
    };

    /// <summary>
    /// This size has to match CellSize in Places.
    /// </summary>
    internal static SceneObject Display() => Display(new Vector2(178, 192));

    private static SceneObject Display(Vector2 size)
    {
        // The margin grows with the tile: about 19.8 for a width of 178 and about 11.6 for 104.
        var icon = ChoiceTiles.Icon(size.X / 9);
        var (amount, words) = ChoiceTiles.Amount();
        var endless = Ui.Image("item-ornament-leaf", RectLayout.At(1, 0, 40, 40, 4, -4)).Hidden();
        var counted = Ui.Container("Counted", RectLayout.Fill());
        // Paper adds a hidden outline, which is discarded here because StoreClothesDisplay has no
        // selected state.
        var tile = ChoiceTiles.Paper("Display", RectLayout.Center(size.X, size.Y), out _, icon, counted, endless, amount);
        return tile.With(new StoreClothesDisplay
        {
            _ClothesButton = tile.Button(),
            _RemainingClothesText = words,
            _AmountObject = amount,
            _ClothesObject = counted,
            _NoClothesCross = endless,
            _IconImage = icon.Get<Image>()!,
        });
    }

    private static SceneObject Arrow(string picture, RectLayout rect) => Ui.IconButton(picture, null, rect);
}
