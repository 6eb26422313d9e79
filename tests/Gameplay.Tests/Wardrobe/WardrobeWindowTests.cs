namespace Fernhallow.Tests;

/// <summary>Dresses the player's figure and its neighbours as a finger would.</summary>
public sealed class WardrobeWindowTests() : SettledVillage(neighbours: 12)
{
    private int _step;

    private static AvatarSaveData Avatar => AvatarManager.Instance.SavedData;
    private static ClothesInventoryController Clothes => ClothesInventoryController.Instance;
    private static CharCustomatizationUI Wardrobe => Scenes.Find<CharCustomatizationUI>()!;
    private static CharCustomizeTab Targets => Wardrobe.MainLayoutCharCustomizeTab;
    private static CharCharacteristicsTab Strip => Targets.charCharacteristicsTab;
    private static string[] TabNames => [.. Targets.CharacterTabs.Select(static t => t.ForestCharacter!.ID)];

    [Fact]
    public void What_a_finger_changes_is_there_after_a_restart_and_no_copy_is_lost()
    {
        Clothes.AddClothesToInventory("knit", 2, NewClothes: true);
        Clothes.AddClothesToInventory("denim", 1, NewClothes: false);
        LooksInventoryController.Instance.AddHairColorToInventory("poppy", showNewHairColorIcon: true);
        Open();
        var isNew = Strip.tabs[2].button.Owner.Get<NewMark>()!.Mark;
        Assert.True(isNew.ActiveInScene);
        SaveScreenshot("new");

        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
        Tap(Strip.tabs[2].button);
        Assert.False(isNew.Active || LooksInventoryController.Instance.HasNewHairColorInInventory());
        Tap(Shown<AvatarHairColorButton>().Single(static b => b.HairColor.ID == "poppy"));
        var poppy = AvatarManager.Instance.GetHairColor().hairColor;
        Assert.All(Shown<AvatarHairStyleButton>(), b => AssertPoppy(b.Owner));
        Wardrobe.SwitchLooksStore();
        Game.Run(0.6f);
        Assert.All(Wardrobe.LooksStore._HairStyleContainers, c => AssertPoppy(c.Owner)); // also what is still to be bought
        Wardrobe.SwitchLooksStore();
        Game.Run(0.5f);
        Tap(Shown<AvatarHairStyleButton>().Single(static b => b.HairStyle.ID == "bob"));
        SaveScreenshot("hair");

        Tap(Targets.CharacterTabs[1].button);
        var moss = Targets.CharacterTabs[1].ForestCharacter!;
        Tap(Shown<Button>().First(static b => b.Owner.Name == "Round button" && b.Owner.Parent!.Name == "Name"));
        var name = Scenes.Find<NameChangeUI>()!;
        Assert.Equal(moss.Name, name._NameInputField.Value);
        name._NameInputField.Insert("Nibelhart the Second");
        Assert.NotEqual(0, name._NameInputField.Owner.Transform.Angle); // it shakes its head
        name._NameInputField.SelectAll();
        name._NameInputField.Insert("Nib");
        Tap(name.Owner.GetBelow<Button>().Single(static b => b.Owner.Name == "Ready"));
        Assert.Equal("Nib", Targets.CharacterTabs[1]._NameText.Text);
        Tap(Strip.tabs[4].button);
        Tap(Piece("denim"));
        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
        Assert.Equal(FigureClips.Greet, CharacterVisualizerController.Instance!._CharacterSpawnContainer.Part<Figure>().Clip);
        SaveScreenshot("dressed");
        Assert.False(Piece("knit").IsInteractable);
        Tap(Wardrobe.CloseButton.Button());
        Assert.False(Menu.IsShowingAnyWindow());

        Restart();

        Assert.True(Roster.GetCharacterById(moss.ID, out var saved));
        Assert.Equal("Nib", saved!.Name);
        Assert.Equal(("knit", "poppy", "bob"),
            (Worn(Avatar.AvatarClothes, ClothesCategoryType.Body_Clothes2), Avatar.HairColor, Avatar.HairStyle));
        Assert.Equal("knit", Worn(saved.ClothesData, ClothesCategoryType.Body_Clothes2));
        Assert.Equal("denim", Worn(saved.ClothesData, ClothesCategoryType.Pants_Clothes1));
        Assert.True(Neighbours.Single(n => n.CharacterID == moss.ID).Owner.Part<Figure>().IsWearing("clothes-shirt-knit"));
        Assert.Equal((0, 0, -1),
            (Clothes.GetInventoryAmountByID("knit"), Clothes.GetInventoryAmountByID("denim"), Clothes.GetInventoryAmountByID("leaf")));

        void AssertPoppy(SceneObject tile) =>
            Assert.Contains(tile.GetBelow<Image>(), i => i is { Palette: { } tones, ColorName: { } tone } && tones[tone] == poppy);
    }

    [Fact]
    public void The_players_profile_hears_of_each_chosen_skin_and_hair_colour_once_and_keeps_them()
    {
        LooksInventoryController.Instance.AddHairColorToInventory("poppy", showNewHairColorIcon: false);
        List<string> told = [];
        PlayerProfileManager.Instance.OnPlayerLookChanged += (look, _) => told.Add(look.ID);
        Open();
        for (var time = 0; time < 2; time++) // what is chosen already is no news
        {
            Tap(Strip.tabs[0].button);
            Tap(Shown<AvatarSkinToneButton>().Single(static b => b.SkinColor.ID == "mint" && b.Owner.ActiveInScene));
            Tap(Strip.tabs[2].button);
            Tap(Shown<AvatarHairColorButton>().Single(static b => b.HairColor.ID == "poppy"));
        }
        Tap(Shown<AvatarHairStyleButton>().Single(static b => b.HairStyle.ID == "bob"));
        Assert.Equal(["mint", "poppy"], told);
        Assert.Equal(("mint", "poppy", "bob"), (Avatar.SkinColor, Avatar.HairColor, Avatar.HairStyle));

        Restart();
        var kept = PlayerProfileManager.Instance.MainPlayerProfile;
        Assert.Equal(("mint", "poppy"), (kept.avatarSkinColor, kept.avatarHairColor));
    }

    [Fact]
    public void Whose_name_is_emptied_is_called_the_same_wherever_the_wardrobe_names_it()
    {
        Open();
        var moss = Targets.CharacterTabs[1];
        Empty(Targets._AvatarTabButton, panel: 0, "Player");
        Assert.Equal("Player", Targets._AvatarTabButton._NameText.Text);
        Assert.Equal("Player", Shown<CustomizeProfileTab>().Single()._NameText.Text);
        Empty(moss, panel: 1, "Moss");
        Assert.Equal("Moss", moss._NameText.Text);
        Assert.Equal("Moss", Shown<CustomizeInfoTab>().Single()._NameText.Text);
        Tap(Targets._AvatarTabButton.button);
        Wardrobe.OpenInventory();
        Game.Run(1);
        Assert.Equal("Player", Scenes.Find<InventoryClothesUI>()!._CharacterName.Text);
        SaveScreenshot("nameless-inventory");

        void Empty(Tab who, int panel, string left)
        {
            Tap(who.button);
            Tap(Strip.tabs[panel].button);
            Tap(Shown<Button>().First(static b => b.Owner.Name == "Round button" && b.Owner.Parent!.Name == "Name"));
            var window = Scenes.Find<NameChangeUI>()!;
            Assert.NotEqual("", window._NameInputField.Value);
            Game.Press(Key.Backspace); // all of it is marked
            SaveScreenshot("emptied");
            Assert.Equal(("", left, true),
                (window._NameInputField.Value, window.NameWithout.Text, window.NameWithout.Owner.ActiveInScene));
            Tap(window.Owner.GetBelow<Button>().Single(static b => b.Owner.Name == "Ready"));
            SaveScreenshot("nameless");
        }
    }

    [Fact]
    public void Who_taps_the_last_copy_of_a_piece_hears_who_wears_it()
    {
        Clothes.AddClothesToInventory("knit", 1, NewClothes: false);
        Open();
        var moss = Targets.CharacterTabs[1];
        Tap(moss.button);
        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
        Assert.Equal("", Answer());
        Tap(Piece("knit")); // what does the 0 on it mean?
        Assert.Equal($"{moss.ForestCharacter!.Name} is wearing this one. On the hanger: 0.", Answer());
        SaveScreenshot("worn");
        Tap(Targets.CharacterTabs[0].button);
        Tap(Strip.tabs[3].button);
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
    public void Neighbours_come_five_at_a_time_and_the_strip_follows_whom_it_shows()
    {
        Open();
        Assert.Equal(Roster.CurrentCharacters.Take(5).Select(static c => c.ID), TabNames);
        var arrow = Targets._DirectionButtonsLeft.Transform;
        var place = arrow.WorldPosition;
        Tap(Targets._DirectionButtonsLeft.Button());
        Assert.Equal(Roster.CurrentCharacters.Skip(10).Select(static c => c.ID), TabNames);
        Assert.True(Targets.CharacterTabs.Count < 5);
        SaveScreenshot("last-page");
        Assert.Equal(place, arrow.WorldPosition); // who turns on doesn't tap beside it
        Tap(Targets._DirectionButtonsRight.Button());
        Assert.Equal(Roster.CurrentCharacters.Take(5).Select(static c => c.ID), TabNames);

        Tap(Targets.CharacterTabs[0].button);
        Assert.Equal(1, Strip.GetSelectedIndexTab());
        Tap(Strip.tabs[5].button);
        Tap(Targets.CharacterTabs[2].button);
        Assert.Equal(5, Strip.GetSelectedIndexTab());
        Wardrobe.SwitchLooksStore(); // hair is for the player's own figure
        Assert.True(CharCustomizeController.Instance.IsAvatarSelected);
        Wardrobe.SwitchLooksStore(); // changed his mind while it was opening
        Game.Run(0.5f);
        Assert.Equal(Vector2.Zero, Wardrobe.LooksStore.Owner.Transform.Scale);
        Tap(Targets.CharacterTabs[2].button);
        Tap(Strip.tabs[1].button);
        Tap(Targets._AvatarTabButton.button);
        Assert.Equal(0, Strip.GetSelectedIndexTab());

        Targets.OnClothesRewarded([]);
        Targets.OnClothesRewarded([Clothes.GetClothesByID("denim")!]);
        Menu.GoBack();
        Game.Run(0.5f);
        for (var time = 0; time < 2; time++) // the clothes tab stays the next time
        {
            Open();
            Assert.Equal((true, 4), (CharCustomizeController.Instance.IsAvatarSelected, Strip.GetSelectedIndexTab()));
            Menu.GoBack();
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void Who_is_not_in_the_village_keeps_its_clothes_and_the_wardrobe_its_copies()
    {
        Clothes.AddClothesToInventory("knit", 1, NewClothes: false);
        Open();
        Tap(Targets.CharacterTabs[0].button);
        Tap(Strip.tabs[3].button);
        Neighbours.RemoveAll(static n => n.CharacterID == Targets.CharacterTabs[0].ForestCharacter!.ID);
        Tap(Piece("knit"));
        Assert.Equal(1, Clothes.GetInventoryAmountByID("knit"));
        Assert.NotEqual("knit", Worn(Targets.CharacterTabs[0].ForestCharacter!.ClothesData, ClothesCategoryType.Body_Clothes2));
    }

    [Fact]
    public void A_neighbour_can_always_change_back_into_what_it_came_in()
    {
        Open();
        var lines = Clothes.GetClothesInInventory();
        Tap(Targets.CharacterTabs[1].button);
        var moss = Neighbours.Single(static n => n.CharacterID == Targets.CharacterTabs[1].ForestCharacter!.ID).Owner.Part<Figure>();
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
        Assert.False(all.OwnPlace.Active);
        Tap(all.SpawnedButtons.Single(static b => b.StoreClothesData!.ClothesID == "leaf"));
        Assert.False(moss.IsWearing("clothes-shirt-knit"));
        SaveScreenshot("own");
        Tap(Assert.Single(all.OwnClothes.Values, static d => d.Owner.ActiveInScene));
        Assert.True(moss.IsWearing("clothes-shirt-knit"));
        Assert.False(all.OwnPlace.Active);
        Menu.GoBack();
        Game.Run(0.5f);
        Assert.Equal(lines, Clothes.GetClothesInInventory());
        Tap(Targets._AvatarTabButton.button);
        Assert.DoesNotContain(Shown<AvatarClothesButton>(), static b => b.ClothesData.ClothesID == "own");
    }

    [Fact]
    public void The_wardrobe_opens_where_the_new_piece_hangs_however_long_ago_it_came()
    {
        AvatarManager.Instance.HasFinishedFirstPlayerProfile = true;
        Restart();
        Targets.OnClothesRewarded([Clothes.GetClothesByID("denim")!]);
        Open(); // it has been rehearsed meanwhile
        Assert.Equal(CharCharacteristicsTab.UpperClothes + 1, Strip.GetSelectedIndexTab());
    }

    [Fact]
    public void All_clothes_hang_on_pages_of_nine_and_can_be_tried_on_there()
    {
        foreach (var item in Clothes.ClothesDatabase.AvailableClothes.Where(static c => c.Price > 0).Take(16))
            Clothes.AddClothesToInventory(item.ClothesID, 1, NewClothes: true);
        Open();
        Tap(Targets.CharacterTabs[1].button);
        Tap(Wardrobe.Owner.GetBelow<NewMark>().Last().Owner.Button());
        var all = Scenes.Find<InventoryClothesUI>()!;
        Assert.False(Clothes.HasNewClothesInInventory());
        Assert.Equal(("1 / 3", 9), (all._PaginationText.Text, all.SpawnedButtons.Count));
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
        Assert.Contains(Game.Lines, static l => l.Text.Contains("countCharacters: 1, countInteractions: 1", StringComparison.Ordinal));
    }

    [Fact]
    public void Whoever_was_dressed_among_all_clothes_is_the_one_that_the_wardrobe_shows_names_and_dresses_next()
    {
        Clothes.AddClothesToInventory("knit", 1, NewClothes: false);
        Clothes.AddClothesToInventory("denim", 2, NewClothes: false);
        Open();
        Tap(Targets.CharacterTabs[1].button);
        var first = Targets.CharacterTabs[1].ForestCharacter!;
        Tap(Targets._DirectionButtonsRight.Button());
        Tap(Wardrobe.Owner.GetBelow<NewMark>().Last().Owner.Button());
        var all = Scenes.Find<InventoryClothesUI>()!;
        for (var i = 0; i < 5; i++) Tap(all.rightButton);
        var denim = all.SpawnedButtons.Single(static b => b.StoreClothesData!.ClothesID == "denim");
        Tap(denim._ClothesButton);
        var second = Roster.CurrentCharacters.Single(c => c.Name == all._CharacterName.Text);
        Assert.Equal("denim", Worn(second.ClothesData, ClothesCategoryType.Pants_Clothes1));
        Game.Tap(denim.Owner.Transform.ToScreen(denim.Owner.Transform.Bounds.Center));
        Assert.NotEqual(0, denim.Owner.Transform.Angle); // it is worn already
        Tap(all.Owner.GetBelow<Button>().Single(static b => b.Owner.Name == "Close"));

        Assert.Equal(second, Chosen());
        Assert.Equal(second.Name, Shown<CustomizeInfoTab>().Single()._NameText.Text);
        SaveScreenshot("shown");
        Tap(Strip.tabs[3].button);
        Tap(Piece("knit"));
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
        Assert.Equal(second, Chosen()); // turned away and back

        static ForestCharacter? Chosen() =>
            Targets.CharacterTabs.SingleOrDefault(static t => t.state == Tab.TabState.Selected)?.ForestCharacter;
    }

    private static string? Worn(IEnumerable<CharacterClothesData> clothes, ClothesCategoryType category) =>
        clothes.FirstOrDefault(c => c.ClothesCategory == category.ToString())?.ClothesID;

    private static IReadOnlyList<T> Shown<T>() where T : class => Wardrobe.Owner.GetBelow<T>();

    private static Button Piece(string id) => Shown<AvatarClothesButton>().Single(b => b.ClothesData.ClothesID == id).Owner.Button();

    private void Open()
    {
        AvatarManager.Instance.HasFinishedFirstPlayerProfile = true;
        Game.Run(3); // the curtain of leaves
        Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
    }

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
