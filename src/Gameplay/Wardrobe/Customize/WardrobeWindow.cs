/*
 * Composes the wardrobe window and wires its controllers together. Compose creates the profile
 * panels, the room and the category tabs, then the row of figures, and then CharCustomatizationUI,
 * which needs many of these parts; its clicks are connected last. A click on a figure goes to
 * CharCustomizeTab, which also selects a category in CharCharacteristicsTab, while a click on a
 * category goes to CharCharacteristicsTab directly. Other code finds tabs, panels and places in
 * the row by index, so their order must not change on its own.
 */
namespace Fernhallow;

/// <summary>Builds the window of the wardrobe, with the selected figure at the left and its clothes at the right.</summary>
internal static class WardrobeWindow
{
    /// <summary>
    /// A tab is 134 wide, so this step leaves a gap of 6 between neighbouring tabs.
    /// </summary>
    private const float TabStep = 140;

    /// <summary>
    /// The left margin equals the x position of the strip and the row of figures. Together with
    /// their width and the right margin it fills the panel: 627 + 903 + 39 = 1569.
    /// </summary>
    private static readonly RectLayout _inset = RectLayout.Fill(627, 288, 39, 38);

    internal static SceneObject Compose()
    {
        var profile = ProfilePanels.Avatar();
        var about = ProfilePanels.Neighbour(out var info);
        var hair = ProfilePanels.Hair();
        var room = WardrobeRoom.Compose(RectLayout.At(0, 1, 556, 820, 39, -54), out var previewImage);
        // The strip begins at 182 and is 110 high, so it ends at 292, which is 4 below the upper
        // edge of the inset at 288. This lets the tabs reach over that edge.
        var strip = Ui.Container("Characteristics", RectLayout.At(0, 1, 903, 110, 627, -182));
        // The order has to match the indices in CharCharacteristicsTab, such as 2 for hair and 3
        // for upper clothes. The place on the strip is independent of it: hair has index 2 but
        // stands last, at place 4. Profile and About share place 0, because only one of them is
        // active for any selected figure.
        var characteristics = new CharCharacteristicsTab
        {
            tabs =
            [
                Tab(strip, 0, "Profile", "Wardrobe_Profile", "icon-wardrobe-profile", profile),
                Tab(strip, 0, "About", "Wardrobe_About", "icon-wardrobe-about", about),
                Tab(strip, 4, "Hair", "Wardrobe_Hair", "icon-wardrobe-hair", hair),
                Tab(strip, 1, "Tops", "Wardrobe_Tops", "icon-wardrobe-tops", Clothes(ClothesCategoryType.Body_Clothes2)),
                Tab(strip, 2, "Trousers", "Wardrobe_Trousers", "icon-wardrobe-pants", Clothes(ClothesCategoryType.Pants_Clothes1)),
                Tab(strip, 3, "Extras", "Wardrobe_Extras", "icon-wardrobe-extras", Clothes(ClothesCategoryType.Head_Accesory1)),
            ],
        };
        var avatar = TargetTabs.Avatar();
        var (left, right) = (Arrow("icon-arrow-left"), Arrow("icon-arrow-right"));
        var shade = Ui.Container("Before", default).Hidden();
        var missing = Ui.Container("Missing", default).Hidden();
        // CharCustomizeTab inserts the neighbours from sibling index 3, after shade (0), left (1)
        // and avatar (2), which pushes missing and right to the end. Without the hidden shade, the
        // first neighbour would stand behind missing.
        var row = Ui.Row(RectLayout.At(0, 1, 903, 200, 627, 20), 10, shade, left, avatar, missing, right);
        // The activations show Profile and Hair for the player's figure and About for a neighbour.
        // Fernhallow.Tab is written in full, because the plain name Tab means the method of this
        // class here.
        var targets = new CharCustomizeTab
        {
            _AvatarTabButton = avatar.Get<AvatarTabSelect>()!,
            _CharacterButtonsContainer = row,
            Missing = missing,
            _DirectionButtonsLeft = left,
            _DirectionButtonsRight = right,
            charCharacteristicsTab = characteristics,
            globalActivations =
            [
                new("Profile", characteristics.tabs[0].button.Owner, Fernhallow.Tab.TabType.Avatar),
                new("About", characteristics.tabs[1].button.Owner, Fernhallow.Tab.TabType.Characters),
                new("Hair", characteristics.tabs[2].button.Owner, Fernhallow.Tab.TabType.Avatar),
            ],
        };
        left.Button().Clicked += targets.LeftButtonPressed;
        right.Button().Clicked += targets.RightButtonPressed;

        var styles = LooksStorePanel.Compose(RectLayout.At(1, 0.5f, 958, 912));
        var all = Ui.PriceButton("icon-wardrobe-all", Ui.Key("Wardrobe_All"), null, RectLayout.At(1, 1, 190, 86, -44, -188),
            ButtonStyle.Secondary);
        // The inventory is looked up when the check runs, not while the window is being composed.
        New(all, 54, static () => ClothesInventoryController.Instance.HasNewClothesInInventory());
        hair.Get<CustomizeHairTab>()!.IsNew = New(characteristics.tabs[2].button.Owner, 42, static () =>
            LooksInventoryController.Instance is var looks && (looks.HasNewHairColorInInventory() || looks.HasNewHairStyleInInventory()),
            overhang: 2); // the mark stays almost inside the button's corner, because the button "All" is directly beside it
        var clothesStore = Store("icon-wardrobe-store", "BUILDING_CLOTHES_STORE", 84);
        var styleStore = Store("icon-wardrobe-style", "BUILDING_STYLES_STORE", 422);
        var title = Ui.Ribbon(Ui.Key("Wardrobe_Title")).At(RectLayout.At(0, 1, 320, 104, 158, 50));
        // The layout is active from the start, so that its texts are measured before the player opens the window.
        var main = Ui.Panel(RectLayout.Fill(), room, title, clothesStore, styleStore, row,
            Ui.Inset(_inset, characteristics.tabs.Select(static t => t.objectsToDeactivate[0].gameObject)), strip,
            all, styles).Named("Main layout");
        // Shares the panel with the main layout and comes after it, so it starts hidden.
        var first = FirstProfile.Compose().Hidden();
        var cross = Ui.CloseButton(null);
        var window = new CharCustomatizationUI
        {
            MainLayout = main,
            TutorialLayout = first,
            MainLayoutCharCustomizeTab = targets,
            MainLayoutCharRenderController = new CharacterRenderController { _ImageVisualizer = previewImage },
            CloseButton = cross,
            ToLooksStore = styleStore,
            LooksStore = styles.Get<LooksStoreUI>()!,
        };
        // These clicks are connected only now, because their handlers are methods of the window,
        // which itself needs the finished layout and some of the buttons when it is created.
        cross.Button().Clicked += window.Leave;
        all.Button().Clicked += window.OpenInventory;
        clothesStore.Button().Clicked += window.OpenClothesStore;
        styleStore.Button().Clicked += window.SwitchLooksStore;
        var whole = new SceneObject("Window")
        {
            Rect = RectLayout.Fill(),
            Components = { new Group() },
            // The close button has its own container, because other code looks for it at the path "Panel/Close".
            Children =
            {
                Ui.Backdrop(),
                Ui.Container("Panel", RectLayout.Center(1569, 912, 0, -22), main, first, Ui.Container("Close", RectLayout.Fill(), cross)),
            },
        };
        // The group belongs to an object that is built after the window, so it cannot be set in
        // the initializer above.
        window.Content = whole.Get<Group>()!;
        // Until here the controllers are only held in variables. They become components of the
        // canvas together.
        return Ui.WindowCanvas(window, WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, whole)
            .With(characteristics, info, targets, window.MainLayoutCharRenderController);
    }

    private static SceneObject Clothes(ClothesCategoryType category)
    {
        // The grid and the scrolling list both use these three values, so a change here keeps them
        // in agreement.
        var (cell, gap, around) = (new Vector2(ChoiceTiles.Size), new Vector2(18, 24), new Margins(18, 22, 18, 26));
        var hangers = ChoiceTiles.Hangers(15, new GridLayout { CellSize = cell, Spacing = gap, Padding = around });
        var list = Ui.List(RectLayout.Fill(14, 10, 14, 10), cell, gap, around, hangers);
        // New tiles belong in the part named "Content", which is looked up by name inside the
        // list.
        return list.With(new CustomizeClothesTab { ClothesTabCategory = category, _ClothesContainer = list.Part("Content") });
    }

    private static SceneObject Store(string icon, string name, float x) =>
        Ui.RoundButton(icon, Ui.Key(name), null, RectLayout.At(0, 0, 0, 0, x, 76), 0.9f);

    /// <summary>Adds a star to a corner of a button. It is visible while there is something new behind the button.</summary>
    private static NewMark New(SceneObject button, float size, Func<bool> isNew, float overhang = 16)
    {
        // A positive overhang moves the star past the right edge of the button, while its height
        // above the upper edge stays at 16.
        var star = Ui.Image("icon-wardrobe-new", RectLayout.At(1, 1, size, size, overhang, 16)).Hidden();
        var mark = new NewMark { Mark = star, IsNew = isNew };
        // As a child of the button's object, the star moves along when a selected tab is raised.
        button.Holding(star).With(mark);
        return mark;
    }

    /// <summary>
    /// Hidden until CharCustomizeTab finds more than one page. With five tabs per page, five
    /// neighbours need no arrows, but six do.
    /// </summary>
    private static SceneObject Arrow(string picture) => Ui.IconButton(picture, null, RectLayout.Center(48, 48)).Hidden();

    /// <summary>Creates a tab at the upper edge of the panel. The selected tab is higher than the others and covers the edge.</summary>
    private static CharCharacteristicsTab.Tab Tab(
        SceneObject strip, int place, string name, string key, string icon, SceneObject content)
    {
        var closed = Ui.StretchedImage("ui-tab", RectLayout.Fill(bottom: 3));
        // A selected tab is raised by 8 and this picture reaches 5 below it, so its lower edge is
        // at 8 - 5 = 3. That is the same height as for the closed picture, which ends 3 above a
        // tab at 0.
        var open = Ui.StretchedImage("ui-tab-active", RectLayout.Fill(bottom: -5)).Hidden();
        // Hovering and pressing leave the tab in place, so that only the selection moves it.
        var button = new Button { HoverScale = 1, PressDepth = 0 };
        var words = Ui.Text(Ui.Key(key), RectLayout.At(0.5f, 0, 98, 32, 0, 10), 20);
        words.Label().Tint = Ui.InkOnWood;
        var tab = Ui.Container(name, RectLayout.At(0, 0, 134, 92), closed, open,
            Ui.Image(icon, RectLayout.At(0.5f, 1, 50, 50, 0, 4)), words)
            .With(new Image { Tint = Color.Clear }, button);
        strip.Children.Add(tab);
        // Compose places this panel in the inset by taking the first entry of objectsToDeactivate,
        // so it must remain first there.
        var panel = Ui.Container(name, RectLayout.Fill(), content).Hidden();
        // Place 2, for example, gives 8 + 2 * 140 = 288. Both positions share this x, so selecting
        // a tab moves it only vertically.
        var at = 8 + place * TabStep;
        // The panel comes first in both lists, so that it is disabled before its content. When another tab is selected, the content becomes
        // active for a moment, and must not be filled then.
        return new CharCharacteristicsTab.Tab
        {
            name = name,
            button = button,
            objectsToActivate = [new(panel, false), new(closed, true), new(content, true)],
            objectsToDeactivate = [new(panel, false), new(open, false), new(content, false)],
            selectedPosition = new Vector2(at, 8),
            deselectedPosition = new Vector2(at, 0),
            scaleVelocity = 0.25f,
        };
    }
}
