/*
 * Checks the state behind the wardrobe without its window: the player's name, look and clothes,
 * the inventories, the saved profile, and the figures that show all this. Most tests change
 * something through a controller and then compare the saved data with what a Figure wears or which
 * colours its palette has. Tests of saving call Restart in between. The properties ask for
 * Instance on each use, so assertions after Restart don't hold on to a controller from before it.
 */
namespace Fernhallow.Tests;

public sealed class WardrobeTests : VillageGame
{
    private static AvatarManager Avatar => AvatarManager.Instance;
    private static ClothesInventoryController Clothes => ClothesInventoryController.Instance;
    private static LooksInventoryController Looks => LooksInventoryController.Instance;

    [Fact]
    public void A_new_player_has_a_name_and_clothes_and_a_figure_in_the_village()
    {
        Assert.Contains(Avatar.SavedData.Name, AvatarManager.LoadRandomNames());
        Assert.Equal(Avatar.SavedData.Name, SpeakerNames.Of(SnuvelSayDialog.PlayerName));
        Assert.Equal(["leaf", "patch", "none", "round"], Avatar.SavedData.AvatarClothes.Select(static c => c.ClothesID));
        Assert.True(Avatar.Avatar!.ActiveInScene);
        // The figure has to stand exactly at the centre of a tile, not just somewhere within the
        // village.
        Assert.Contains(GridController.Instance.MyTilemap.Values, t => t.CenterWorldPosition == Avatar.Avatar.Transform.WorldPosition);
    }

    [Fact]
    public void The_players_figure_waves_after_a_tap_and_never_stands_in_water()
    {
        // The place is random, so one try would prove little. Each try looks for an opaque pixel
        // of water or shore at the figure's feet, which means that a transparent corner of such a
        // picture is allowed.
        for (var i = 0; i < 100; i++)
        {
            Avatar.SetAvatarRandomPosition();
            var feet = Avatar.Avatar!.Transform.WorldPosition;
            Assert.DoesNotContain(Scenes.FindAll<SpriteRenderer>(), s => s.Owner.Name is "water" or "shore" && s.IsOpaqueAt(feet));
        }
        Game.Run(4); // waits for the end of the leaf transition
        // The camera has to show the figure before the tap, as the tap is given in screen
        // coordinates. WorldPosition is at the feet, so the tap goes 0.3 units higher to hit the
        // body.
        CameraController.instance.SetStaticPosition(Avatar.Avatar!.Transform.WorldPosition);
        Game.Run(0.5f);
        Game.Tap(Avatar.Avatar.Transform.ToScreen(new Vector2(0, 0.3f)));
        Game.Run(0.2f);
        Assert.Equal(FigureClips.Greet, Avatar.Avatar.Get<Figure>()!.Clip);
        Assert.Null(Menu.MenuSystem.CurrentWindow);
    }

    [Fact]
    public void The_players_figure_moves_if_the_icon_of_a_new_farm_would_cover_it()
    {
        // The first farm only serves to find out which plot the builder chooses and where the icon
        // appears. It is removed again, and the figure is put 0.2 units below that icon.
        var farm = PlaceFarm();
        var plot = farm.SavedCoord;
        var under = farm.BuildingUIController!.Icons.Owner.Transform.WorldPosition - new Vector2(0, 0.2f);
        Builder.DespawnPlaceableObject(farm);
        Avatar.Avatar!.Transform.WorldPosition = under;
        Avatar.ReservePlace();
        // The second farm has to get the same plot as the first one: the figure gives way, not the
        // building. More than 0.4 units of distance show that it has really left the place under
        // the icon.
        Assert.Equal(plot, PlaceFarm().SavedCoord);
        Assert.True(Vector2.Distance(under, Avatar.Avatar.Transform.WorldPosition) > 0.4f);

        BuildingObject PlaceFarm()
        {
            PlaceBuilding("carrots.specialbuilding");
            return Building("carrots.specialbuilding");
        }
    }

    [Fact]
    public void The_players_name_and_look_and_clothes_survive_a_restart()
    {
        // The name contains characters with a meaning in dialogues. It has to be saved exactly as
        // typed, and only the name for the speaker is escaped.
        Avatar.UpdateName("Ada {$x} <b>");
        Avatar.UpdateLook(Looks.GetHairStyleByID("braids")!);
        Avatar.UpdateClothes(Clothes.GetClothesByID("sailor")!);
        Clothes.AddClothesToInventory("sailor", 2, NewClothes: true);
        Clothes.AddClothesToInventory("leaf", 5, NewClothes: true); // the number of these clothes is unlimited
        Clothes.RemoveClothesFromInventory("sailor", 1);
        Looks.AddHairColorToInventory("copper", showNewHairColorIcon: true);
        Looks.AddHairColorToInventory("copper", showNewHairColorIcon: true);

        Restart();
        Assert.Equal("Ada {$x} <b>", Avatar.SavedData.Name);
        Assert.Equal(SpeakerNames.Escape("Ada {$x} <b>"), SpeakerNames.Of(SnuvelSayDialog.PlayerName));
        Assert.Equal("braids", Avatar.SavedData.HairStyle);
        Assert.Equal("sailor", Avatar.GetCurrentClothesIDByCategory(ClothesCategoryType.Body_Clothes2));
        // For sailor, 2 copies added and 1 removed leave 1; putting it on through UpdateClothes
        // before doesn't change this count. The amount of leaf stays at -1, the mark for unlimited
        // clothes, although 5 were added. The sign for new clothes has to survive the restart as
        // well.
        Assert.Equal((1, -1, true),
            (Clothes.GetInventoryAmountByID("sailor"), Clothes.GetInventoryAmountByID("leaf"), Clothes.HasNewClothesInInventory()));
        // Copper was added twice but is listed once, after the two colours that the player has
        // from the start.
        Assert.Equal(["chestnut", "coal", "copper"], Looks.GetAllHairColorsID());
        Clothes.OnClothesInventoryOpen();
        Assert.False(Clothes.HasNewClothesInInventory());
    }

    [Fact]
    public void A_player_without_a_name_is_called_Somebody_in_dialogues()
    {
        Avatar.UpdateName(" ");
        Assert.EndsWith("The name is Somebody.", Localization.Get("TALK_CLEANVADO_2"));
        // Writes the variable directly instead of calling UpdateName, so the default name must
        // also appear when an empty name comes from the save.
        SaveManager.SetPersistentVariable("Names", SnuvelSayDialog.PlayerName, ""); // an older version saved an empty name
        Restart();
        Assert.EndsWith("The name is Somebody.", Localization.Get("TALK_CLEANVADO_2"));
    }

    [Fact]
    public void Missing_categories_are_added_to_a_neighbours_list_of_clothes()
    {
        var clothes = new CharacterClothesController();
        var figure = new Figure { Drawing = "figure-bear" };
        Game.Spawn(new SceneObject("bear") { Components = { figure, clothes } });
        List<CharacterClothesData> worn = [new("no such thing", nameof(ClothesCategoryType.Body_Clothes2)),
            new("beanie", nameof(ClothesCategoryType.Head_Accesory1))];
        clothes.SetupClothes(worn);
        // SetupClothes extends the list it is given: two entries go in, and one for each of the
        // two missing categories is added.
        Assert.Equal(4, worn.Count);
        // an unknown piece of clothing stays in the saved list, but the figure wears the default one
        Assert.Equal("no such thing", worn[0].ClothesID);
        Assert.True(figure.IsWearing("clothes-shirt-leaf"));
        Assert.True(figure.IsWearing("clothes-head-beanie"));
        // The new piece decides the category. Here none belongs to the head, so beanie is the
        // piece taken off. The method changes only the list, which is why SetupClothes has to run
        // again before the figure loses the beanie.
        Assert.True(CharacterClothesController.ChangeClothesToCurrentList(worn, Clothes.GetClothesByID("none")!, out var put,
            out var taken));
        Assert.Equal(("none", "beanie"), (put, taken));
        clothes.SetupClothes(worn);
        Assert.False(figure.IsWearing("clothes-head-beanie"));
        // An empty list has no entry for the category, so nothing can be replaced and the result
        // is false.
        Assert.False(CharacterClothesController.ChangeClothesToCurrentList([], Clothes.GetClothesByID("none")!, out _, out _));
    }

    [Fact]
    public void Clothes_that_were_saved_with_a_wrong_category_are_worn_in_the_right_category()
    {
        var clothes = new CharacterClothesController();
        var figure = new Figure { Drawing = "figure-bear" };
        Game.Spawn(new SceneObject("bear") { Components = { figure, clothes } });
        // The first category doesn't exist, and the second belongs to trousers although beanie is
        // worn on the head. The ID of the piece has to decide, which leaves the trousers free for
        // the default, patch.
        List<CharacterClothesData> worn = [new("sailor", "Body_Cl"), new("beanie", nameof(ClothesCategoryType.Pants_Clothes1))];
        clothes.SetupClothes(worn);
        Assert.True(figure.IsWearing("clothes-shirt-sailor")
            && figure.IsWearing("clothes-head-beanie") && figure.IsWearing("clothes-pants-patch"));
        Assert.True(CharacterClothesController.ChangeClothesToCurrentList(worn, Clothes.GetClothesByID("knit")!, out _, out var taken));
        Assert.Equal("sailor", taken); // the replaced piece has to return to the wardrobe
    }

    [Fact]
    public void Clothes_that_events_add_or_remove_are_counted_in_the_inventory()
    {
        foreach (var id in (string[])["sailor", "sailor", "no such thing"]) CharacterClothesController.OnClothesAdded.Raise(id);
        CharacterClothesController.OnClothesRemoved.Raise("sailor");
        // Two copies added and one removed leave 1. Clothes from events don't count as new, and
        // the unknown ID must not create an entry.
        Assert.Equal((1, false), (Clothes.GetInventoryAmountByID("sailor"), Clothes.HasNewClothesInInventory()));
        Assert.DoesNotContain(Clothes.SavedData.Inventory, static e => e.ClothesID == "no such thing");
    }

    [Fact]
    public void The_players_profile_exists_at_once_and_changes_only_when_it_is_saved()
    {
        // Has to be announced before the call with bob below, which leads to this message.
        Game.Expect("Invalid LookType: HairStyle for LookData: bob");
        var profile = PlayerProfileManager.Instance;
        // The defaults are already in the save although nothing has called SavePlayerprofile yet.
        Assert.Equal(("Player", "DefaultSkinColor", "DefaultHairColor"), Stored());
        List<AvatarLookData> changedLooks = [];
        profile.OnPlayerLookChanged += (look, _) => changedLooks.Add(look);
        profile.MainPlayerProfile = new PlayerProfileSaveData { playerName = "Ada" };
        profile.ChangeAvatarLook(Avatar.GetSkinColor("mint"));
        profile.ChangeAvatarLook(Looks.GetHairStyleByID("bob")!); // the profile doesn't contain hair styles
        Assert.Equal("mint", Assert.Single(changedLooks).ID);
        Assert.Equal(("Player", "DefaultSkinColor", "DefaultHairColor"), Stored());

        profile.SavePlayerprofile();
        // This colour is chosen after saving and is not saved itself, so after the restart the
        // hair has its default colour again while the name and mint are kept.
        profile.ChangeAvatarLook(Looks.GetHairColorByID("copper")!);
        Restart();
        var saved = PlayerProfileManager.Instance.MainPlayerProfile;
        Assert.Equal(("Ada", "mint", "DefaultHairColor"), (saved.playerName, saved.avatarSkinColor, saved.avatarHairColor));

        // Reads the save directly, past the profile in memory, so that the test can tell changed
        // values from saved ones. Without a saved profile the result is null.
        static (string, string, string)? Stored() =>
            SaveManager.GetPersistentVariable<PlayerProfileSaveData>("User", "PlayerProfile", null!) is { } stored
                ? (stored.playerName, stored.avatarSkinColor, stored.avatarHairColor) : null;
    }

    [Fact]
    public void A_save_without_a_hair_style_that_is_free_now_gets_this_style()
    {
        // Imitates a save from a time when curls was not free. Loading has to add the missing
        // style; the IDs are sorted before the comparison, so its place in the inventory doesn't
        // matter.
        Looks.SavedData.HairStyleInventory.RemoveAll(static s => s.HairStyleID == "curls");
        Looks.SaveData();
        Restart();
        Assert.Equal(["bob", "curls", "sprout"], Looks.GetAllHairStylesID().Order());
    }

    [Fact]
    public void A_style_box_can_contain_a_hair_style_that_the_player_has_but_no_such_hair_colour()
    {
        var (style, color) = (Looks.GetHairStyleByID("bob")!, Looks.GetHairColorByID("copper")!);
        Looks.OnHairStyleAdded("bob");
        Assert.Equal((LooksBoxItem.HairStyle, LooksBoxItem.HairColor), (Drawn(LooksBoxItem.HairStyle), Drawn(LooksBoxItem.HairColor)));
        Looks.OnHairColorAdded("copper");
        // Copper was the only colour in the box. Now that the player has it, an accessory is drawn
        // instead, although the ratios of the box list only colours.
        Assert.Equal(LooksBoxItem.Accesory, Drawn(LooksBoxItem.HairColor));

        // One kind with probability 1 and one item of each sort take chance out of the draw.
        LooksBoxItem Drawn(LooksBoxItem kind) => new LooksBoxData
        {
            Id = "test", HairStyles = [style], HairColors = [color],
            ItemRatios = [new LookBoxItemRatios { ItemType = kind, Probability = 1 }],
        }.GetItemTypeToGive();
    }

    [Fact]
    public void Figures_in_dialogues_have_the_current_look_of_the_player()
    {
        Avatar.UpdateLook(Looks.GetHairStyleByID("braids")!);
        // The portrait is made between the changes. The braids show that a new portrait starts
        // with the current look; the later colour and shirt show that an existing one follows each
        // update.
        var player = Portrait(SnuvelSayDialog.PlayerName);
        Assert.True(player.IsWearing("hair-braids"));
        Avatar.UpdateLook(Looks.GetHairColorByID("copper")!);
        Avatar.UpdateClothes(Clothes.GetClothesByID("sailor")!);
        Assert.Equal(Looks.GetHairColorByID("copper")!.hairColor, player.Palette["hair"]);
        Assert.True(player.IsWearing("clothes-shirt-sailor"));

        Figure Portrait(string character)
        {
            var figure = ((ZeltCharacter)NarrativeAssets.GetCharacter(character)!).Figure!();
            Game.Spawn(figure);
            return figure.Get<Figure>()!;
        }
    }

    [Fact]
    public void A_new_look_also_changes_a_figure_that_was_inactive()
    {
        var (avatar, figure) = (Avatar.Avatar!, Avatar.Avatar!.Get<Figure>()!);
        var skin = Avatar.GetSkinColor("mint");
        // Both looks are set while the figure is inactive, so it must show them as soon as it is
        // active again. A skin consists of five tones, and each has its own entry in the palette.
        avatar.Active = false;
        Avatar.UpdateLook(skin);
        Avatar.UpdateLook(Looks.GetHairStyleByID("long")!);
        avatar.Active = true;
        Assert.Equal([skin.skinTone, skin.blushTone, skin.mouthTone, skin.tongueTone, skin.noseTone],
            new[] { "skin", "blush", "mouth", "tongue", "nose" }.Select(t => figure.Palette[t]));
        Assert.True(Shown("hair-long/hair-back--hair"));
        Avatar.UpdateLook(Looks.GetHairStyleByID("sprout")!); // this hair style has no part at the back
        Assert.False(Shown("hair-long/hair-back--hair"));

        bool Shown(string picture) => avatar.GetBelow<SpriteRenderer>().Any(s => s.Sprite?.Name == picture);
    }

    [Fact]
    public void Only_dark_hair_has_highlights_and_only_dark_skin_has_darker_brows()
    {
        var figure = Avatar.Avatar!.Get<Figure>()!;
        // Each row pairs dark hair with dark skin or light with light, so one flag covers both
        // checks. The third row is dark again after a light one, which shows that highlights and
        // brows also come back.
        foreach (var (hair, skin, isDark) in (ReadOnlySpan<(string, string, bool)>)[
            ("coal", "ebony", true), ("copper", "honey", false), ("coal", "cedar", true)])
        {
            Avatar.UpdateLook(Looks.GetHairColorByID(hair)!);
            Avatar.UpdateLook(Avatar.GetSkinColor(skin));
            // Highlights are hidden by an alpha of 0. Brows on light skin keep a full red channel,
            // and a value below 1 means that they are darkened.
            Assert.Equal((isDark, isDark), (Tint("fringe", "shine").A > 0, Tint("brows", "lines").R < 1));
        }

        Color Tint(string slot, string color) =>
            figure.Owner.GetBelow<SpriteRenderer>().Single(s => (s.Owner.Name, s.ColorName) == (slot, color)).ShownTint;
    }

    [Fact]
    public void Clothes_and_looks_have_the_prices_of_their_tables()
    {
        Assert.Equal((CurrencyType.Gems, PriceOf("clothes", "raincoat")),
            (Clothes.GetClothesByID("raincoat")!.CurrencyType, Clothes.GetClothesByID("raincoat")!.Price));
        Assert.Equal((CurrencyType.Coins, PriceOf("hair-colors", "copper")),
            (Looks.GetHairColorByID("copper")!.CurrencyType, Looks.GetHairColorByID("copper")!.Price));
        Assert.Equal((CurrencyType.None, 0), (Clothes.GetClothesByID("round")!.CurrencyType, Clothes.GetClothesByID("round")!.Price));

        // Takes the expected price from the table itself, so a new price in the data doesn't break
        // the test.
        static int PriceOf(string table, string id) => TableFile.Read(table).Single(r => r.Text("id") == id).Int("buyPrice");
    }
}
