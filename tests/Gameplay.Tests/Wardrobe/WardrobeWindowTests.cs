/*
 * Opens the wardrobe window, taps its tabs and buttons, and checks both what it shows and what
 * reaches the saved player and neighbours. A typical test first puts clothes into the inventory,
 * then calls Open, picks a figure in Targets and a category in Strip, and taps a Piece. Tap lets
 * the game run for half a second, so the window has reacted before the next step. The properties
 * search the scene anew on each use, and therefore also work after Restart. SaveScreenshot numbers
 * its pictures in the order of the steps.
 */
namespace Fernhallow.Tests;

/// <summary>Tests the wardrobe with taps: the player dresses the neighbours and the player's own figure.</summary>
public sealed class WardrobeWindowTests() : SettledVillage(neighbours: 12)
{
    /// <summary>
    /// Counts the screenshots of one test. The number is raised before use, so the first picture
    /// gets 01, and it starts again with each test because xUnit creates a new instance of the
    /// class for it.
    /// </summary>
    private int _step;

    private static AvatarSaveData Avatar => AvatarManager.Instance.SavedData;
    private static ClothesInventoryController Clothes => ClothesInventoryController.Instance;
    private static CharCustomatizationUI Wardrobe => Scenes.Find<CharCustomatizationUI>()!;
    private static CharCustomizeTab Targets => Wardrobe.MainLayoutCharCustomizeTab;
    /// <summary>
    /// The tests address the tabs by number: 0 has the player's profile and skin, 1 a neighbour's
    /// info, 2 hair, 3 shirts, 4 trousers and 5 things for the head.
    /// </summary>
    private static CharCharacteristicsTab Strip => Targets.charCharacteristicsTab;
    private static string[] TabNames => [.. Targets.CharacterTabs.Select(static t => t.ForestCharacter!.ID)];

    [Fact]
    public void The_players_figure_never_yawns_or_stretches_while_the_player_chooses_its_looks()
    {
        Open();
        var figure = AvatarVisualizerController.Instance!._CharacterSpawnContainer.Part<Figure>();
        var arm = figure.Owner.Part("Puppet/Rig/Body/ArmR").Transform;
        // Looks 60 times within 30 seconds. The angle of the arm is checked in addition to the
        // clip, as a stretch would lift the arm far beyond 20 degrees.
        for (var second = 0f; second < 30; second += 0.5f)
        {
            Game.Run(0.5f);
            Assert.Equal(FigureClips.Idle, figure.Clip);
            Assert.InRange(arm.Angle, -20, 20);
        }
    }

    [Fact]
    public void Changes_in_the_wardrobe_survive_a_restart_and_no_piece_of_clothing_is_lost()
    {
        // Two copies of knit, one for the player and one for the neighbour; both are used up at
        // the end.
        Clothes.AddClothesToInventory("knit", 2, NewClothes: true);
        Clothes.AddClothesToInventory("denim", 1, NewClothes: false);
        LooksInventoryController.Instance.AddHairColorToInventory("poppy", showNewHairColorIcon: true);
        Open();
        // The new hair colour has to put a mark on the hair tab. The shirt tab is opened first,
        // and the mark must disappear once the hair tab itself is opened.
        var isNew = Strip.tabs[2].button.Owner.Get<NewMark>()!.Mark;
        Assert.True(isNew.ActiveInScene);
        SaveScreenshot("new");

        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
        Tap(Strip.tabs[2].button);
        Assert.False(isNew.Active || LooksInventoryController.Instance.HasNewHairColorInInventory());
        Tap(Shown<AvatarHairColorButton>().Single(static b => b.HairColor.ID == "poppy"));
        var poppy = AvatarManager.Instance.GetHairColor().hairColor;
        // Choosing a colour has to repaint the pictures of all hair styles on offer, not just the
        // player's figure.
        Assert.All(Shown<AvatarHairStyleButton>(), b => AssertPoppy(b.Owner));
        Wardrobe.SwitchLooksStore();
        Game.Run(0.6f);
        // the hair styles in the store have the new colour, too
        Assert.All(Wardrobe.LooksStore._HairStyleContainers, c => AssertPoppy(c.Owner));
        Wardrobe.SwitchLooksStore();
        Game.Run(0.5f);
        Tap(Shown<AvatarHairStyleButton>().Single(static b => b.HairStyle.ID == "bob"));
        SaveScreenshot("hair");

        Tap(Targets.CharacterTabs[1].button);
        var moss = Targets.CharacterTabs[1].ForestCharacter!;
        Tap(Shown<Button>().First(static b => b.Owner.Name == "Round button" && b.Owner.Parent!.Name == "Name"));
        var name = Scenes.Find<NameChangeUI>()!;
        Assert.Equal(moss.Name, name._NameInputField.Value);
        // This name is too long. The field refuses it with a wiggle, which is checked right after
        // the insertion, before the game runs on.
        name._NameInputField.Insert("Nibelhart the Second");
        Assert.NotEqual(0, name._NameInputField.Owner.Transform.Angle); // the text field wiggles, as the name is too long
        name._NameInputField.SelectAll();
        name._NameInputField.Insert(" \u3164한"); // a blank and an invisible letter, which don't belong to a name
        // The second syllable is still being composed when Ready is tapped. It must be taken over,
        // so the name becomes 한글 and not 한, without the blank and the invisible letter.
        TextEntry.Compose("글", 1); // the player clicks before the letter is complete
        Tap(name.Owner.GetBelow<Button>().Single(static b => b.Owner.Name == "Ready"));
        Assert.Equal("한글", Targets.CharacterTabs[1]._NameText.Text);
        Tap(Strip.tabs[4].button);
        Tap(Piece("denim"));
        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
        Assert.Equal(FigureClips.Greet, CharacterVisualizerController.Instance!._CharacterSpawnContainer.Part<Figure>().Clip);
        SaveScreenshot("dressed");
        // A piece that the selected figure already wears can't be chosen again.
        Assert.False(Piece("knit").IsInteractable);
        Tap(Wardrobe.CloseButton.Button());
        Assert.False(Menu.IsShowingAnyWindow());

        Restart();

        // The neighbour is looked up again by ID, because the object from before the restart would
        // only show the old state in memory.
        Assert.True(Roster.GetCharacterById(moss.ID, out var saved));
        Assert.Equal("한글", saved!.Name);
        Assert.Equal(("knit", "poppy", "bob"),
            (Worn(Avatar.AvatarClothes, ClothesCategoryType.Body_Clothes2), Avatar.HairColor, Avatar.HairStyle));
        Assert.Equal("knit", Worn(saved.ClothesData, ClothesCategoryType.Body_Clothes2));
        Assert.Equal("denim", Worn(saved.ClothesData, ClothesCategoryType.Pants_Clothes1));
        Assert.True(Neighbours.Single(n => n.CharacterID == moss.ID).Owner.Part<Figure>().IsWearing("clothes-shirt-knit"));
        // Knit: 2 copies minus one each for the player and the neighbour is 0. Denim: 1 minus 1 is
        // 0. Leaf stays at -1, as its number is unlimited.
        Assert.Equal((0, 0, -1),
            (Clothes.GetInventoryAmountByID("knit"), Clothes.GetInventoryAmountByID("denim"), Clothes.GetInventoryAmountByID("leaf")));

        // A tile passes if at least one of its images is painted with a palette colour that equals
        // poppy. Images without a palette or a colour name are skipped.
        void AssertPoppy(SceneObject tile) =>
            Assert.Contains(tile.GetBelow<Image>(), i => i is { Palette: { } palette, ColorName: { } color } && palette[color] == poppy);
    }

    [Fact]
    public void The_players_profile_reports_and_saves_each_new_skin_and_hair_colour_once()
    {
        LooksInventoryController.Instance.AddHairColorToInventory("poppy", showNewHairColorIcon: false);
        List<string> changedLooks = [];
        PlayerProfileManager.Instance.OnPlayerLookChanged += (look, _) => changedLooks.Add(look.ID);
        Open();
        for (var time = 0; time < 2; time++) // the second round chooses the same colours again, which must not be reported
        {
            Tap(Strip.tabs[0].button);
            Tap(Shown<AvatarSkinToneButton>().Single(static b => b.SkinColor.ID == "mint" && b.Owner.ActiveInScene));
            Tap(Strip.tabs[2].button);
            Tap(Shown<AvatarHairColorButton>().Single(static b => b.HairColor.ID == "poppy"));
        }
        Tap(Shown<AvatarHairStyleButton>().Single(static b => b.HairStyle.ID == "bob"));
        // Two rounds with two colours give two reports, in the order of the first taps. The hair
        // style is not reported, as the profile has no place for it, but the player's own save
        // keeps it.
        Assert.Equal(["mint", "poppy"], changedLooks);
        Assert.Equal(("mint", "poppy", "bob"), (Avatar.SkinColor, Avatar.HairColor, Avatar.HairStyle));

        Restart();
        var profile = PlayerProfileManager.Instance.MainPlayerProfile;
        // The test doesn't save the profile itself, so the colours must have been saved by
        // choosing them in the wardrobe.
        Assert.Equal(("mint", "poppy"), (profile.avatarSkinColor, profile.avatarHairColor));
    }

    [Fact]
    public void An_empty_name_is_replaced_by_the_same_default_everywhere_in_the_wardrobe()
    {
        Open();
        var moss = Targets.CharacterTabs[1];
        ClearName(Targets._AvatarTabButton, panel: 0, "Player");
        Assert.Equal("Player", Targets._AvatarTabButton._NameText.Text);
        Assert.Equal("Player", Shown<CustomizeProfileTab>().Single()._NameText.Text);
        ClearName(moss, panel: 1, "Moss");
        Assert.Equal("Moss", moss._NameText.Text);
        Assert.Equal("Moss", Shown<CustomizeInfoTab>().Single()._NameText.Text);
        // Selects the player again, because the window with all clothes shows the name of the
        // figure that is selected in the wardrobe.
        Tap(Targets._AvatarTabButton.button);
        Wardrobe.OpenInventory();
        Game.Run(1);
        Assert.Equal("Player", Scenes.Find<InventoryClothesUI>()!._CharacterName.Text);
        SaveScreenshot("nameless-inventory");

        // Opens the window for names from the given panel, empties the field and confirms. The
        // field itself must stay empty while the default name is shown in its place, so that the
        // default never counts as typed text.
        void ClearName(Tab tab, int panel, string defaultName)
        {
            Tap(tab.button);
            Tap(Strip.tabs[panel].button);
            Tap(Shown<Button>().First(static b => b.Owner.Name == "Round button" && b.Owner.Parent!.Name == "Name"));
            var window = Scenes.Find<NameChangeUI>()!;
            Assert.NotEqual("", window._NameInputField.Value);
            Game.Press(Key.Backspace); // the whole name is selected
            SaveScreenshot("emptied");
            Assert.Equal(("", defaultName, true),
                (window._NameInputField.Value, window.NameWithout.Text, window.NameWithout.Owner.ActiveInScene));
            Tap(window.Owner.GetBelow<Button>().Single(static b => b.Owner.Name == "Ready"));
            SaveScreenshot("nameless");
        }
    }

    [Fact]
    public void A_tap_on_clothes_without_free_copies_tells_who_wears_them()
    {
        // One copy is enough for one figure, so everybody else has to get the answer about who
        // wears it.
        Clothes.AddClothesToInventory("knit", 1, NewClothes: false);
        Open();
        var moss = Targets.CharacterTabs[1];
        Tap(moss.button);
        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
        Assert.Equal("", Answer());
        Tap(Piece("knit")); // the neighbour already wears the only copy, so the answer explains why none is left
        Assert.Equal($"{moss.ForestCharacter!.Name} is wearing this one. On the hanger: 0.", Answer());
        SaveScreenshot("worn");
        Tap(Targets.CharacterTabs[0].button);
        Tap(Strip.tabs[3].button);
        // Choosing another neighbour clears the old answer. The same sentence below can therefore
        // only come from the new tap.
        Assert.Equal("", Answer());
        Tap(Piece("knit"));
        Assert.Equal($"{moss.ForestCharacter!.Name} is wearing this one. On the hanger: 0.", Answer());
        SaveScreenshot("taken");

        Wardrobe.OpenInventory();
        Game.Run(1);
        var all = (InventoryClothesUI)Menu.GetWindowByID(WindowIDs.CLOTHES_INVENTORY_WINDOW_ID)!;
        Tap(all.SpawnedButtons.Single(static b => b.StoreClothesData!.ClothesID == "knit")._ClothesButton);
        Assert.NotEqual("", Answer());
        SaveScreenshot("taken-all");

        static string Answer() => Scenes.Find<IgnoredTapFeedback>()!.ShownReason;
    }

    [Fact]
    public void The_wardrobe_shows_five_neighbours_at_a_time_and_keeps_the_selected_tab()
    {
        Open();
        Assert.Equal(Roster.CurrentCharacters.Take(5).Select(static c => c.ID), TabNames);
        var arrow = Targets._DirectionButtonsLeft.Transform;
        var place = arrow.WorldPosition;
        Tap(Targets._DirectionButtonsLeft.Button());
        // Twelve neighbours make pages of 5, 5 and 2. The left arrow on the first page leads round
        // to the last one, and the right arrow leads from there back to the first.
        Assert.Equal(Roster.CurrentCharacters.Skip(10).Select(static c => c.ID), TabNames);
        Assert.True(Targets.CharacterTabs.Count < 5);
        SaveScreenshot("last-page");
        Assert.Equal(place, arrow.WorldPosition); // the arrow stays at its place, so that the player can tap it repeatedly
        Tap(Targets._DirectionButtonsRight.Button());
        Assert.Equal(Roster.CurrentCharacters.Take(5).Select(static c => c.ID), TabNames);

        Tap(Targets.CharacterTabs[0].button);
        // Choosing a neighbour after the player opens the info tab. From then on the chosen
        // category is kept: tab 5 stays open when the next neighbour is selected.
        Assert.Equal(1, Strip.GetSelectedIndexTab());
        Tap(Strip.tabs[5].button);
        Tap(Targets.CharacterTabs[2].button);
        Assert.Equal(5, Strip.GetSelectedIndexTab());
        Wardrobe.SwitchLooksStore(); // only the player's own figure can change its hair
        Assert.True(CharCustomizeController.Instance.IsAvatarSelected);
        Wardrobe.SwitchLooksStore(); // closes the store while it is still opening
        Game.Run(0.5f);
        // The store was closed in the middle of its opening animation. It must end at a scale of 0
        // and not be left half open.
        Assert.Equal(Vector2.Zero, Wardrobe.LooksStore.Owner.Transform.Scale);
        Tap(Targets.CharacterTabs[2].button);
        Tap(Strip.tabs[1].button);
        Tap(Targets._AvatarTabButton.button);
        // The player's figure has no info tab like the neighbours, so the selection falls back to
        // tab 0.
        Assert.Equal(0, Strip.GetSelectedIndexTab());

        // A reward without clothes must do no harm. The one with denim then has to select the
        // player and tab 4 when the window opens next.
        Targets.OnClothesRewarded([]);
        Targets.OnClothesRewarded([Clothes.GetClothesByID("denim")!]);
        Menu.GoBack();
        Game.Run(0.5f);
        for (var time = 0; time < 2; time++) // the window opens with the tab of the new piece every time
        {
            Open();
            Assert.Equal((true, 4), (CharCustomizeController.Instance.IsAvatarSelected, Strip.GetSelectedIndexTab()));
            Menu.GoBack();
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void A_neighbour_who_has_left_the_village_can_not_be_dressed()
    {
        Clothes.AddClothesToInventory("knit", 1, NewClothes: false);
        Open();
        Tap(Targets.CharacterTabs[0].button);
        Tap(Strip.tabs[3].button);
        // The neighbour leaves while its tab is still in the window. A tap must then neither take
        // the copy out of the inventory nor change the neighbour's saved clothes.
        Neighbours.RemoveAll(static n => n.CharacterID == Targets.CharacterTabs[0].ForestCharacter!.ID);
        Tap(Piece("knit"));
        Assert.Equal(1, Clothes.GetInventoryAmountByID("knit"));
        Assert.NotEqual("knit", Worn(Targets.CharacterTabs[0].ForestCharacter!.ClothesData, ClothesCategoryType.Body_Clothes2));
    }

    [Fact]
    public void A_neighbour_can_always_put_its_original_clothes_on_again()
    {
        Open();
        // Kept for the comparison at the end: putting original clothes off and on again must not
        // add them to the inventory or take anything from it.
        var inventory = Clothes.GetClothesInInventory();
        Tap(Targets.CharacterTabs[1].button);
        var moss = Neighbours.Single(static n => n.CharacterID == Targets.CharacterTabs[1].ForestCharacter!.ID).Owner.Part<Figure>();
        // Each row names a tab, a piece to put on instead, and the picture of the neighbour's own
        // piece that has to disappear and come back.
        foreach (var (tab, other, own) in new[] { (3, "leaf", "clothes-shirt-knit"), (5, "none", "clothes-head-acorn") })
        {
            Tap(Strip.tabs[tab].button);
            Tap(Piece(other));
            Assert.False(moss.IsWearing(own));
            Tap(Piece("own"));
            Assert.True(moss.IsWearing(own));
        }
        Wardrobe.OpenInventory();
        Game.Run(1);
        var all = Scenes.Find<InventoryClothesUI>()!;
        // The place for own clothes is hidden as long as the neighbour wears them all. Leaf
        // replaces the shirt, so exactly one button for an own piece appears, and it vanishes
        // again once the shirt is back.
        Assert.False(all.OwnPlace.Active);
        Tap(all.SpawnedButtons.Single(static b => b.StoreClothesData!.ClothesID == "leaf"));
        Assert.False(moss.IsWearing("clothes-shirt-knit"));
        SaveScreenshot("own");
        Tap(Assert.Single(all.OwnClothes.Values, static d => d.Owner.ActiveInScene));
        Assert.True(moss.IsWearing("clothes-shirt-knit"));
        Assert.False(all.OwnPlace.Active);
        Menu.GoBack();
        Game.Run(0.5f);
        Assert.Equal(inventory, Clothes.GetClothesInInventory());
        Tap(Targets._AvatarTabButton.button);
        Assert.DoesNotContain(Shown<AvatarClothesButton>(), static b => b.ClothesData.ClothesID == "own");
    }

    [Fact]
    public void The_wardrobe_opens_with_the_tab_of_the_latest_new_clothes()
    {
        // Has to be set before the restart, so that the game prepares the window while it loads.
        // The reward then reaches a window that exists but has not been shown.
        AvatarManager.Instance.HasFinishedFirstPlayerProfile = true;
        Restart();
        Targets.OnClothesRewarded([Clothes.GetClothesByID("denim")!]);
        Open(); // opens the window, which was already prepared before the player got the piece of clothing
        // Denim is a pair of trousers, and their tab comes directly after the one for upper
        // clothes.
        Assert.Equal(CharCharacteristicsTab.UpperClothes + 1, Strip.GetSelectedIndexTab());
    }

    [Fact]
    public void The_window_with_all_clothes_has_pages_of_nine_pieces_that_can_be_put_on()
    {
        // Sixteen pieces with a price join the three that are there already. These 19 fill pages
        // of 9, 9 and 1.
        foreach (var item in Clothes.ClothesDatabase.AvailableClothes.Where(static c => c.Price > 0).Take(16))
            Clothes.AddClothesToInventory(item.ClothesID, 1, NewClothes: true);
        Open();
        Tap(Targets.CharacterTabs[1].button);
        Tap(Wardrobe.Owner.GetBelow<NewMark>().Last().Owner.Button());
        var all = Scenes.Find<InventoryClothesUI>()!;
        Assert.False(Clothes.HasNewClothesInInventory());
        Assert.Equal(("1 / 3", 9), (all._PaginationText.Text, all.SpawnedButtons.Count));
        // Goes back from page 1, which leads round to page 3 with its single piece. The two steps
        // forward after that pass page 1 and end on page 2.
        all.PreviousClothesPage();
        Assert.Equal(("3 / 3", 1), (all._PaginationText.Text, all.SpawnedButtons.Count));
        all.NextClothesPage();
        all.NextClothesPage();
        Game.Run(0.1f);
        var shirt = all.SpawnedButtons.First(static b => b.StoreClothesData is StoreShirtItemData { Price: > 0 });
        Tap(shirt._ClothesButton);
        SaveScreenshot("all-clothes");
        Assert.False(shirt._ClothesButton.Interactable);
        Assert.Equal(shirt.StoreClothesData!.ClothesID,
            Worn(Targets.CharacterTabs[1].ForestCharacter!.ClothesData, ClothesCategoryType.Body_Clothes2));
        Menu.GoBack();
        Game.Run(0.5f);
        // One piece was put on one neighbour, so the line that is logged must count one of each.
        Assert.Contains(Game.Lines, static l => l.Text.Contains("countCharacters: 1, countInteractions: 1", StringComparison.Ordinal));
    }

    [Fact]
    public void The_neighbour_selected_among_all_clothes_stays_selected_in_the_wardrobe()
    {
        Clothes.AddClothesToInventory("knit", 1, NewClothes: false);
        Clothes.AddClothesToInventory("denim", 2, NewClothes: false);
        Open();
        Tap(Targets.CharacterTabs[1].button);
        var first = Targets.CharacterTabs[1].ForestCharacter!;
        // Turns the page, so the selected neighbour is no longer among the visible tabs when the
        // other window opens.
        Tap(Targets._DirectionButtonsRight.Button());
        Tap(Wardrobe.Owner.GetBelow<NewMark>().Last().Owner.Button());
        var all = Scenes.Find<InventoryClothesUI>()!;
        // Moves five neighbours on from the first one. The name in the window then tells which
        // neighbour this is.
        for (var i = 0; i < 5; i++) Tap(all.rightButton);
        var denim = all.SpawnedButtons.Single(static b => b.StoreClothesData!.ClothesID == "denim");
        Tap(denim._ClothesButton);
        var second = Roster.CurrentCharacters.Single(c => c.Name == all._CharacterName.Text);
        Assert.Equal("denim", Worn(second.ClothesData, ClothesCategoryType.Pants_Clothes1));
        // Uses Game.Tap directly, as Tap would let half a second pass and the wiggle could be over
        // before the angle is read.
        Game.Tap(denim.Owner.Transform.ToScreen(denim.Owner.Transform.Bounds.Center));
        Assert.NotEqual(0, denim.Owner.Transform.Angle); // the button wiggles, as the piece is already worn
        Tap(all.Owner.GetBelow<Button>().Single(static b => b.Owner.Name == "Close"));

        // The wardrobe has to turn to the page of the neighbour chosen in the other window and
        // select its tab.
        Assert.Equal(second, Chosen());
        Assert.Equal(second.Name, Shown<CustomizeInfoTab>().Single()._NameText.Text);
        SaveScreenshot("shown");
        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
        // Knit must go to the neighbour chosen last and not to the one that was selected before
        // the other window was opened.
        Assert.Equal((true, false),
            (Worn(second.ClothesData, ClothesCategoryType.Body_Clothes2) == "knit",
            Worn(first.ClothesData, ClothesCategoryType.Body_Clothes2) == "knit"));
        Tap(Strip.tabs[1].button);
        Tap(Shown<Button>().First(static b => b.Owner.Name == "Round button" && b.Owner.Parent!.Name == "Name"));
        Assert.Equal(second.Name, Scenes.Find<NameChangeUI>()!._NameInputField.Value);
        Menu.GoBack();
        Game.Run(0.5f);

        Tap(Targets._DirectionButtonsLeft.Button());
        Assert.Null(Chosen());
        Tap(Targets._DirectionButtonsRight.Button());
        Assert.Equal(second, Chosen()); // the neighbour is still selected after two changes of the page

        // Gives null if the selected neighbour is on another page, and throws if two visible tabs
        // are selected at once.
        static ForestCharacter? Chosen() =>
            Targets.CharacterTabs.SingleOrDefault(static t => t.state == Tab.TabState.Selected)?.ForestCharacter;
    }

    /// <summary>
    /// Categories are saved as text, so the enum value is compared by its name. The result is null
    /// if the list has no entry for the category.
    /// </summary>
    private static string? Worn(IEnumerable<CharacterClothesData> clothes, ClothesCategoryType category) =>
        clothes.FirstOrDefault(c => c.ClothesCategory == category.ToString())?.ClothesID;

    private static IReadOnlyList<T> Shown<T>() where T : class => Wardrobe.Owner.GetBelow<T>();

    /// <summary>
    /// Searches again on each call, as the buttons depend on the open tab. Single makes the test
    /// fail if the piece is missing there or appears twice.
    /// </summary>
    private static Button Piece(string id) => Shown<AvatarClothesButton>().Single(b => b.ClothesData.ClothesID == id).Owner.Button();

    private void Open()
    {
        // Must be set before the window is shown, because these tests are about a player who has
        // already finished the first profile.
        AvatarManager.Instance.HasFinishedFirstPlayerProfile = true;
        Game.Run(3); // waits for the end of the leaf transition
        Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
    }

    /// <summary>
    /// Taps the centre of the control on the screen instead of calling its handler, so a control
    /// that is covered or out of place is noticed too. The half second afterwards gives animations
    /// and lists time to settle.
    /// </summary>
    private void Tap(Component control)
    {
        var place = control.Owner.Transform;
        Game.Tap(place.ToScreen(place.Bounds.Center));
        Game.Run(0.5f);
    }

    private void SaveScreenshot(string name)
    {
        Game.SaveScreenshot($"{++_step:00}-{name}");
    }
}
