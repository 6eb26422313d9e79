/*
 * Plays through the clothes store, the style store, the wardrobe and the reveal of opened boxes in
 * a running game, mostly by tapping controls and then letting game time pass. A typical test
 * places a building, adds money, opens the store with Visit, taps an offer and hands over to Open,
 * which confirms the question, waits for the reveal and closes it. Results are read from the
 * inventory, the money and the window menu. The order matters: a control can be tapped only once
 * it is showing, and the waits between steps let transitions, ads and animations finish.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Tests the clothes store and the style store with taps only, so every control must be visible and free. If the environment variable
/// PICTURES names a folder, each step saves a screenshot in two languages there.
/// </summary>
public sealed class ShopTests : VillageGame
{
    /// <summary>
    /// Null when the variable is unset. SaveScreenshot then returns at once, so a run with pictures
    /// lets 1.2 seconds more of game time pass at each call, and the checks must hold in both
    /// cases.
    /// </summary>
    private static readonly string? _screenshotFolder = Environment.GetEnvironmentVariable("PICTURES");

    /// <summary>
    /// Added by the constructor. After Restart, a test that needs an ad calls AddAds again and uses
    /// the service returned there.
    /// </summary>
    private readonly AdService _ads;
    private int _step;

    public ShopTests()
    {
        _ads = AddAds();
        Game.Run(1.5f); // waits for the end of the leaf transition
    }

    /// <summary>
    /// Reads Instance at each use instead of keeping it, so that code after Restart gets the
    /// current controller.
    /// </summary>
    private static ClothesInventoryController Clothes => ClothesInventoryController.Instance;

    private static StoreClothesController Store => StoreClothesController.Instance;

    /// <summary>Price of a box, in coins or in gems.</summary>
    private static int PriceOf(string box) => Store.ClotheBoxesDataDict[box].Price;

    /// <summary>
    /// A negative amount counts as zero, so it can't hide a copy of another piece in the total.
    /// </summary>
    private static int Copies => Clothes.SavedData.Inventory.Sum(static c => Math.Max(0, c.ClothesAmount));

    private void SaveScreenshot(string name)
    {
        if (_screenshotFolder == null) return;
        // Both languages share one number, for example 01-store-es.png and 01-store-en.png.
        // English comes last and stays selected, which suits the tests that compare English texts
        // afterwards.
        _step++;
        foreach (var language in (string[])["es", "en"])
        {
            Localization.Instance.SelectLanguage(language);
            Game.Run(0.6f);
            Game.WriteScreenshot(Path.Combine(_screenshotFolder, $"{_step:00}-{name}-{language}.png"));
        }
    }

    private void Tap(Control control)
    {
        // A control that is hidden or disabled fails here with its name. The tap itself goes to a
        // point on the screen and not to the control, so something lying on top can catch it, as
        // it would for a player.
        Assert.True(control.Owner.ActiveInScene && control.IsInteractable, $"{control.Owner.Name} can't be used.");
        Game.Tap(control.Owner.Transform.ToScreen(control.Owner.Transform.Bounds.Center));
        Game.Run(0.8f);
    }

    private void Visit()
    {
        // The building must stand in the village already, so callers run PlaceBuilding first.
        Building("clothes.store").OnSelected();
        Game.Run(0.8f);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID));
    }

    [Fact]
    public void The_style_store_offers_hair_colours_in_place_of_hair_styles_that_the_player_has()
    {
        // With all styles owned there is none left to offer, so the slots for styles have to be
        // filled with colours.
        foreach (var style in WardrobeStores.LooksStore.AllHairStyles)
            LooksInventoryController.Instance.AddHairStyleToInventory(style.ID, showNewHairStyleIcon: false);
        Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        var store = Scenes.Find<LooksStoreUI>()!;
        store.Show();
        Game.Run(0.6f);
        var offered = store._HairStyleContainers.Concat(store._HairColorContainers).ToArray();
        Assert.DoesNotContain(offered, static o => o.ItemIsNotAvailable());
        Assert.Equal(4, offered.Select(static o => o.LookData).Distinct().Count());

        var box = LooksBox("LooksBoxCoins");
        Money.AddCoins(box._looksBoxData.Price); // enough coins to pay for the box
        Tap(box._Button);
        Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        var suitcase = Scenes.Find<SuitcaseColorsAndTextures>()!.suitcase;
        Assert.Equal("box-looks-coins/base", suitcase.Single(static p => p.Part == "/base").Image.Sprite!.Name);
    }

    [Fact]
    public void An_unavailable_item_is_drawn_differently()
    {
        var tile = ItemTile.Compose(RectLayout.Center(200, 200)).Get<BasicItemDisplay>()!;
        Game.Spawn(Ui.Canvas("Tile", 9000, tile.Owner));
        var style = WardrobeStores.LooksStore.AllHairStyles[0];
        foreach (var show in (Action[])[
            () => tile.SetupAsGenericObject(showBackground: false, style.Icon, Rarity.Common),
            () => tile.SetupAsHairStyle(showBackground: false, style, Rarity.Common),
            () => tile.SetupAsHairColor(showBackground: false, Color.White, Rarity.Common)])
        {
            show();
            // From the second round on, the tile may still look unavailable from the round before,
            // so it is reset before the reference picture is taken.
            tile.SetAsNormal();
            var normal = HashScreenshot();
            tile.SetAsNoAvailable();
            Assert.NotEqual(normal, HashScreenshot());
        }

        string HashScreenshot()
        {
            using var picture = Game.TakeScreenshot();
            using var pixels = picture.ToRasterImage().PeekPixels();
            // Hashes the raw pixels, so a single changed pixel is enough to tell two pictures
            // apart.
            return Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(pixels.GetPixelSpan()));
        }
    }

    [Fact]
    public void Every_offer_has_two_cheap_pieces_of_clothing_and_missing_coins_are_explained()
    {
        PlaceBuilding("clothes.store");
        // The selection changes from one refresh to the next, so a single good offer would prove
        // little.
        for (var i = 0; i < 20; i++)
        {
            Store.OnClickRefreshClothesStore(Store.ClotheStoreData, noCost: true);
            var offered = Store.TempClothesStoreSaveData.clothesIDs.Select(static id => Clothes.GetClothesByID(id)!).ToArray();
            Assert.Equal(8, offered.Distinct().Count());
            Assert.True(offered.Count(static c => c is { CurrencyType: CurrencyType.Coins, Price: <= 1200 }) >= 2);
        }
        // 100 coins are meant to be too few for at least one piece, which the pale number below
        // confirms.
        Money.AddCoins(100);
        Visit();
        var tags = Scenes.Find<StoreSuitcaseUI>()!._storeClotheItemContainer.Select(static s => s.Price).ToArray();
        Assert.All(tags, static t => // the background's colour shows the currency, and pale numbers mean that the player can't pay
            Assert.Equal(t.Gems.Active ? t._PremiumBackgroundColor : t._BasicBackgroundColor, t._Background.Tint));
        Assert.Contains(tags, static t => t.CoinsText.Style != Ui.OutlinedStyle);
        var slot = Scenes.FindAll<StoreClotheItemContainer>().First(static s => s.StoreClotheData?.CurrencyType == CurrencyType.Coins);
        Tap(slot._itemButton);
        var question = Scenes.Find<ConfirmPurchaseUI>()!;
        Assert.StartsWith($"You’re {slot.StoreClotheData!.Price - 100} coins short", question.MissingMoneyText.Text);
        question.CancelPurchase();
        Game.Run(0.5f);
        // Brings the money to 100 + price - 101, one coin below the price, to reach the singular
        // form of the message.
        Money.AddCoins(slot.StoreClotheData.Price - 101);
        Tap(slot._itemButton);
        Assert.StartsWith("You’re 1 coin short", question.MissingMoneyText.Text);
        Tap(question.confirmButton);
        Assert.True(Menu.IsWindowShowing(WindowIDs.GEM_STORE_WINDOW_ID));
    }

    /// <summary>
    /// Single throws unless exactly one container in the scenes holds the ID. The same IDs are the
    /// keys that PriceOf looks up.
    /// </summary>
    private static StoreClotheBoxContainerUI Box(string id) =>
        Scenes.FindAll<StoreClotheBoxContainerUI>().Single(b => b._clotheBoxData.Id == id);

    private static StoreLooksBoxContainerUI LooksBox(string id) =>
        Scenes.FindAll<StoreLooksBoxContainerUI>().Single(b => b._looksBoxData.Id == id);

    /// <summary>
    /// Confirms the purchase if necessary, waits for the box to open, and closes the window without putting the piece on.
    /// </summary>
    /// <param name="isBought">Whether the box was opened in the store, which then appears again.</param>
    /// <param name="name">Name for the screenshots.</param>
    /// <param name="isAsked">Whether the game asks for a confirmation first.</param>
    private void Open(string name, bool isAsked = true, bool isBought = true)
    {
        if (isAsked)
        {
            SaveScreenshot("question-" + name);
            Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        }
        var reveal = Scenes.Find<SuitcaseBFDUI>()!;
        Assert.True(Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID));
        // The way out stays hidden while the box opens. After 3.5 seconds in all it must be there,
        // since Tap refuses a hidden button.
        Assert.False(reveal._ExitButton.ActiveInScene);
        Game.Run(0.5f);
        SaveScreenshot("opening-" + name);
        Game.Run(3);
        SaveScreenshot("reveal-" + name);
        var opened = Scenes.Find<SuitcaseColorsAndTextures>()!.suitcase.Single(static p => p.Part == "/base").Image;
        // the opened box looks like the one that the player has chosen
        if (name == "film") Assert.Equal("box-film/base", opened.Sprite!.Name);
        Tap(reveal._ExitButton.Button());
        Game.Run(1);
        // isBought gives both expected values: after a purchase the store is showing again, while
        // a gift leaves no window open at all.
        Assert.Equal((isBought, isBought), (Menu.IsShowingAnyWindow(), Menu.IsWindowShowing(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID)));
    }

    [Fact]
    public void Clothes_from_the_store_and_its_boxes_survive_a_restart()
    {
        PlaceBuilding("clothes.store");
        // The money is meant for the first piece on the shelf, which has to cost coins, and then
        // for one box of each currency. What remains must be too little for a second coin box, as
        // the end of the test needs.
        Money.AddCoins(PriceOf("ClotheBoxCoins") + 1000);
        Money.AddGems(PriceOf("ClotheBoxGems"));
        Game.Run(1);
        var (coins, copies) = (Money.Coins, Copies);
        // The building's icon stays active as long as a free box is waiting: it is checked before
        // each film and must be gone after the last one.
        var bubble = Building("clothes.store").Owner.Get<SpecialBuildingUI>()!.uiCanvas;
        Assert.True(bubble.Active);

        Visit();
        SaveScreenshot("store");
        var piece = Scenes.FindAll<StoreClotheItemContainer>().First();
        var boughtPiece = piece.StoreClotheData!;
        Tap(piece._itemButton);
        Open("piece");
        Assert.Equal((coins - boughtPiece.Price, copies + 1), (Money.Coins, Copies));

        foreach (var free in Scenes.FindAll<StoreClotheBoxContainerUI>()
        .Where(static b => b._clotheBoxData.CurrencyType == CurrencyType.Ad))
        {
            Assert.True(bubble.Active);
            Tap(free._Button);
            // Waits for the ad to end, with 0.3 seconds to spare. The box then opens without a
            // question.
            Game.Run(_ads.AdSeconds + 0.3f);
            Open("film", isAsked: false);
            // Moves the base count along with each free box. The piece bought above stays the
            // extra one in copies + 1, and the two paid boxes below make it copies + 3.
            copies++;
            Assert.Equal((coins - boughtPiece.Price, copies + 1), (Money.Coins, Copies));
        }
        Assert.False(bubble.Active);

        SaveScreenshot("nap");
        Assert.False(Box("ClotheBoxByAd")._Button.IsInteractable);
        Tap(Box("ClotheBoxCoins")._Button);
        Open("coins");
        Tap(Box("ClotheBoxGems")._Button);
        Open("gems");
        coins -= boughtPiece.Price + PriceOf("ClotheBoxCoins");
        Assert.Equal((coins, 0, copies + 3), (Money.Coins, Money.Gems, Copies));

        // A player who can't pay is led to the gem store, and from there back to the clothes store.
        Tap(Box("ClotheBoxCoins")._Button);
        Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        Assert.True(Menu.IsWindowShowing(WindowIDs.GEM_STORE_WINDOW_ID));
        Menu.GoBack();
        Game.Run(1);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID));
        Menu.GoBack();
        Game.Run(1);
        Assert.False(Menu.IsShowingAnyWindow());

        var offer = Store.TempClothesStoreSaveData.clothesIDs;
        Restart(killed: true);
        Assert.Equal((coins, copies + 3), (Money.Coins, Copies));
        Assert.Equal(offer, Store.TempClothesStoreSaveData.clothesIDs);
        Assert.True(Store.IsClotheBoxByAdTimerActive());
        // 20 minutes are enough to end the cooldown of the film box, so the building's icon has to
        // return.
        Game.Clock.Advance(TimeSpan.FromMinutes(20));
        Game.Run(1);
        Assert.True(Building("clothes.store").Owner.Get<SpecialBuildingUI>()!.uiCanvas.Active);
    }

    [Fact]
    public void The_store_warns_before_the_player_buys_the_same_clothes_twice()
    {
        PlaceBuilding("clothes.store");
        // MissingMoneyText shows both missing money and the warnings tested here. With plenty of
        // coins and gems, any text in it must be a warning.
        Money.AddCoins(60_000);
        Money.AddGems(500);
        Clothes.AddClothesToInventory("stripes", 1, NewClothes: false);
        Clothes.RemoveClothesFromInventory("stripes", 1); // removes the only copy from the wardrobe, as if a neighbour wore it
        Visit();
        var question = Scenes.Find<ConfirmPurchaseUI>()!;
        var offers = Scenes.Find<StoreSuitcaseUI>()!._storeClotheItemContainer;
        // The mark depends on having owned the piece and not on the current amount, which is zero
        // here. The loop below also relies on this piece lying in the first slot.
        Assert.Equal(["stripes"], offers.Where(static o => o.OwnedMark.ActiveInScene).Select(static o => o.StoreClotheData!.ClothesID));
        foreach (var (offer, warning) in (IEnumerable<(Button, string)>)
            [(offers[0]._itemButton, Localization.Get("Confirm_Owned")), (offers[1]._itemButton, ""), (Box("ClotheBoxGems")._Button, "")])
        {
            Ask(offer);
            Assert.Equal(warning, question.MissingMoneyText.Text);
            SaveScreenshot("known-piece");
            question.CancelPurchase();
            Game.Run(1);
        }

        // Once the player has the whole catalogue, a box can't hold anything new, so the warning
        // now concerns the box and no longer a single piece.
        foreach (var piece in Store.ClotheStoreData.AllClothes) Clothes.AddClothesToInventory(piece.ClothesID, 1, NewClothes: false);
        Game.Run(1);
        SaveScreenshot("known-store");
        Ask(Box("ClotheBoxCoins")._Button);
        Assert.Equal(Localization.Get("Confirm_NothingNew"), question.MissingMoneyText.Text);
        SaveScreenshot("known-box");
        question.CancelPurchase();
        Game.Run(1);
        Menu.GoBack();
        Game.Run(1);

        Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        Scenes.Find<LooksStoreUI>()!.Show();
        Game.Run(1);
        var box = LooksBox("LooksBoxGems");
        SaveScreenshot("known-looks");
        Ask(box._Button);
        // Owning all the clothes doesn't trigger the warning for a style box, because styles and
        // colours are still missing.
        Assert.Equal("", question.MissingMoneyText.Text);
        question.CancelPurchase();
        foreach (var style in WardrobeStores.LooksStore.AllHairStyles)
            LooksInventoryController.Instance.AddHairStyleToInventory(style.ID, showNewHairStyleIcon: false);
        foreach (var color in WardrobeStores.LooksStore.AllHairColors)
            LooksInventoryController.Instance.AddHairColorToInventory(color.ID, showNewHairColorIcon: false);
        Game.Run(1);
        SaveScreenshot("known-looks-all");
        Ask(box._Button);
        Assert.Equal(Localization.Get("Confirm_NothingNew"), question.MissingMoneyText.Text);
        SaveScreenshot("known-looks-box");

        // Makes sure that the question is open before its text is read, since the same object
        // serves all offers and could still hold the text of an earlier one.
        void Ask(Button offer)
        {
            Tap(offer);
            Assert.True(question.IsCanvasActive);
        }
    }

    /// <summary>
    /// With 0 the second tap follows in the same moment, with 0.2 while the question may still be
    /// closing.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.2f)]
    public void A_double_click_on_No_does_not_hit_the_clothes_behind_the_question(float pause)
    {
        PlaceBuilding("clothes.store");
        Money.AddCoins(PriceOf("ClotheBoxCoins") + 1000);
        Game.Run(1);
        Visit();
        var pieces = Scenes.FindAll<StoreClotheItemContainer>().Select(static p => p._itemButton)
            .Where(static b => b.IsInteractable && b.Owner.ActiveInScene).ToArray();
        Assert.NotEmpty(pieces);
        foreach (var piece in pieces)
        {
            Tap(piece);
            var question = Scenes.Find<ConfirmPurchaseUI>()!;
            Assert.True(question.IsCanvasActive);
            // The No button is found by exclusion, as the first button below the question that
            // holds a label and isn't the confirm button.
            var no = question.Owner.GetBelow<Button>().First(b => b != question.confirmButton && b.Owner.GetBelow<Label>().Count > 0);
            // The point is taken while the question is open, because later taps must hit the same
            // spot after the button has gone.
            var place = no.Owner.Transform.ToScreen(no.Owner.Transform.Bounds.Center);
            Game.Tap(place);
            Game.Run(pause);
            Game.Tap(place);
            Game.Run(1);
            Assert.Equal((false, true), (question.IsCanvasActive, Menu.IsWindowShowing(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID)));
            Game.Tap(place);
            Game.Run(1);
            // the tap opens a question, which proves that there is a piece of clothing behind the button
            Assert.True(question.IsCanvasActive);
            // Closes the question again, so that the next piece starts from the open store.
            Menu.GoBack();
            Game.Run(1);
        }
    }

    [Fact]
    public void A_box_that_was_saved_as_empty_but_without_a_cooldown_can_be_opened()
    {
        PlaceBuilding("clothes.store");
        // The record holds only its key and no end of a cooldown, a state that must not lock the
        // box. The restart makes the game work from the saved record.
        Store.SetClotheBoxSaveData(StoreClothesController._ClothesBoxByADKey, new() { Key = StoreClothesController._ClothesBoxByADKey });
        Restart();
        var ads = AddAds();
        Game.Run(1.5f);
        var copies = Copies;
        Visit();
        Tap(Box("ClotheBoxByAd")._Button);
        Game.Run(ads.AdSeconds + 0.3f);
        Open("film", isAsked: false);
        Assert.Equal(copies + 1, Copies);
    }

    [Fact]
    public void A_box_on_cooldown_shows_the_remaining_time_and_its_price()
    {
        PlaceBuilding("clothes.store");
        Store.SetClotheBoxSaveData("ClotheBoxCoins", new() { timerEndString = NumberText.ShortOf(NTimeManager.CurrentTime.AddHours(2)) });
        Visit();
        SaveScreenshot("resting");
        var box = Box("ClotheBoxCoins");
        Assert.Equal((false, true, true),
            (box._Button.Interactable, box.disableTimerText.Owner.ActiveInScene, box._CurrencyPrice.Owner.Active));
        // Visit has used up a little of the two hours, and the text drops the seconds instead of
        // rounding: 1:59:59 gives 01h 59m.
        Assert.Equal("Ready in 01h 59m", box.disableTimerText.Text);
    }

    [Fact]
    public void Neighbours_wish_for_the_clothes_store_when_the_village_is_large_enough()
    {
        var areas = GridAreas_StateController.Instance;
        // The wish is expected after three steps: an additional area, the upgrade building and
        // five benches.
        areas.UnlockArea(areas.GetNextAreaToUnlock()!, showTransition: false, null);
        PlaceBuilding("resources.upgrade");
        for (var i = 0; i < 5; i++) PlaceBuilding("bench.rest");
        Assert.Equal("BuildClotheStore", EssentialTasksController.Instance.GetNextEssentialTask()?.Id);
    }

    [Fact]
    public void An_ad_renews_the_offer_once_until_the_next_regular_change()
    {
        var store = Show<StoreSuitcaseUI>(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID);
        // Reads the slots anew at each call, so the variables below keep separate states of the
        // same shelf.
        string[] Shelf() => [.. store._storeClotheItemContainer.Select(static s => s.StoreClotheData!.ClothesID)];
        var first = Shelf();
        Tap(store._refreshButton);
        Game.Run(_ads.AdSeconds + 0.3f);
        SaveScreenshot("others");
        var second = Shelf();
        Assert.Empty(first.Intersect(second));
        Assert.False(store._refreshButton.IsInteractable);
        // 3.1 hours move the clock past the next regular change, which brings other clothes and
        // allows a new ad.
        Game.Clock.Advance(TimeSpan.FromHours(3.1));
        Game.Run(1);
        Assert.Empty(second.Intersect(Shelf()));
        Assert.True(store._refreshButton.IsInteractable);
    }

    [Fact]
    public void In_the_tutorial_only_the_free_box_can_be_pressed()
    {
        var store = Show<StoreSuitcaseUI>(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID);
        store.EnableObjectsTutorial(true);
        Game.Run(1.5f);
        SaveScreenshot("tutorial");
        // Tap accepts the button only if it is interactable, so during the tutorial it is the mask
        // that catches the press. The ad that is still available proves it, and the same tap
        // without the mask uses the ad up.
        Tap(store._refreshButton);
        Assert.True(_ads.HasAd);
        Assert.True(store.tutorialMask.showing);
        store.EnableObjectsTutorial(false);
        Game.Run(0.1f); // the spotlight disappears at once
        Assert.False(store.buttonFree.Active || store.tutorialMask.showing);
        Tap(store._refreshButton);
        Assert.False(_ads.HasAd);
    }

    [Fact]
    public void Gifts_can_be_opened_and_closed_before_there_is_a_clothes_store()
    {
        // No building is placed first, so closing the reveal must lead back to the village without
        // any window, hence isBought: false below.
        Store.BuyClotheBox(Store.ClotheBoxesDataDict["GiftBox"], noCost: true, amount: 1);
        Game.Run(0.5f);
        Assert.Equal((SuitcaseCinematic.GIFT_OPEN_ANIMATION, Rarity.Gift),
            (Scenes.Find<SuitcaseCinematic>()!.OpenAnimation, Scenes.Find<SuitcaseBFDUI>()!._SelectedRarity));
        Open("reward", isAsked: false, isBought: false);

        var tree = Scenes.Find<VadoTreeBuilding>()!;
        var gift = tree.vadoRewardsData.GetRandomClothesFromPool(1, ["stripes"])[0];
        var before = Clothes.GetInventoryAmountByID(gift.ClothesID);
        tree.GiveClothe(gift);
        Game.Run(0.5f);
        Open("tree", isAsked: false, isBought: false);
        Assert.Equal(before + 1, Clothes.GetInventoryAmountByID(gift.ClothesID));
    }

    [Fact]
    public void The_button_for_the_next_level_disappears_only_after_it_was_pressed()
    {
        var offer = Scenes.Find<LevelUpButton>()!._LevelUpButton;
        Assert.False(offer.Active);
        LevelManager.Instance.ReachTreshold();
        Game.Run(1);
        // Tap also proves that the offer has appeared, since it fails for a hidden button.
        Tap(offer.GetBelow<Button>().Single());
        Assert.Contains(Game.Lines, static l => l.Text == "Level up");
        Game.Run(0.5f);
        Assert.False(offer.Active);
    }

    [Fact]
    public void New_clothes_can_be_put_on_at_once_and_are_then_worn_in_the_wardrobe()
    {
        Money.AddCoins(2000);
        var piece = Clothes.GetClothesByID("stripes")!;
        Store.BuyClothes(piece, 1);
        // C# evaluates the tuple from left to right, so PutOn dresses the player before FindWorn
        // looks. The number is the tab that the wardrobe opens: 3 here, 2 for a hair colour, 4 for
        // the shorts and 5 for the flower.
        Assert.Equal((3, "stripes"), (PutOn(), CharCustomizeController.Instance.FindWorn(piece.ClothesCategory)));
        // Wearing the only copy takes it out of the inventory.
        Assert.Equal(0, Clothes.GetInventoryAmountByID("stripes"));
        LooksStoreController.Instance.BuyLook(LooksInventoryController.Instance.GetHairColorByID("wheat")!, isHairStyle: false);
        Assert.Equal((2, "wheat"), (PutOn(), AvatarManager.Instance.SavedData.HairColor));
        Store.BuyClothes(Clothes.GetClothesByID("shorts")!, 1);
        Assert.Equal(4, PutOn());
        LooksStoreController.Instance.BuyAccesory(Clothes.GetClothesByID("flower")!); // buys an accessory, as a box of the style store does
        Assert.Equal((5, "flower"), (PutOn(), CharCustomizeController.Instance.FindWorn(ClothesCategoryType.Head_Accesory1)));

        // Expects a reveal to be running, waits until its button can be tapped and puts the item
        // on, which opens the wardrobe at the matching tab.
        int PutOn()
        {
            Game.Run(3);
            Tap(Scenes.Find<SuitcaseBFDUI>()!._AssignButton.Button());
            Game.Run(0.5f);
            Assert.True(Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID));
            return Scenes.Find<CharCharacteristicsTab>()!.GetSelectedIndexTab();
        }
    }

    [Fact]
    public void Closing_the_wardrobe_after_a_purchase_returns_to_the_village()
    {
        PlaceBuilding("clothes.store");
        Money.AddCoins(PriceOf("ClotheBoxCoins") + 1000);
        Game.Run(1);
        Visit();
        Tap(Box("ClotheBoxCoins")._Button);
        Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        Game.Run(3);
        Tap(Scenes.Find<SuitcaseBFDUI>()!._AssignButton.Button());
        Game.Run(1);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID));
        // The store was open before the purchase, but putting the clothes on ends that visit:
        // going back must not bring the store up again.
        Menu.GoBack();
        Game.Run(1);
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void After_a_purchase_the_player_can_put_the_style_on_or_stay_in_the_style_store()
    {
        var wardrobe = Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        SaveScreenshot("wardrobe-before");
        Assert.False(wardrobe.ToLooksStore.Active); // the button is hidden, because the village has no style store yet
        Menu.GoBack();
        Game.Run(0.5f);
        PlaceBuilding("styles.store");
        Money.AddCoins(40_000);
        Money.AddGems(100); // enough for any style
        Game.Run(1);
        // The sum works whichever currency the style costs, because the price is taken off one of
        // the two.
        var money = Money.Coins + Money.Gems;
        var icon = Building("styles.store").Owner.Get<SpecialBuildingUI>()!.uiCanvas;
        Assert.True(icon.Active);
        Building("styles.store").OnSelected();
        icon.Button()!.Click(); // a second finger taps the building's icon at the same time
        Game.Run(1);
        var store = Scenes.Find<LooksStoreUI>()!;
        SaveScreenshot("style-store");
        var slot = store._HairStyleContainers[0];
        var style = slot.LookData!;
        AssertOnStand(slot.BasicItemDisplay);
        Tap(slot._itemButton);
        SaveScreenshot("question-style");
        AssertOnStand(Scenes.Find<ConfirmPurchaseUI>()!.basicItemDisplay);
        Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        Game.Run(3);
        SaveScreenshot("reveal-style");
        AssertOnStand(Scenes.Find<SuitcaseBFDUI>()!._ItemDisplay);
        Tap(Scenes.Find<SuitcaseBFDUI>()!._ExitButton.Button());
        Game.Run(1);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) && store.IsShown);
        Assert.True(LooksInventoryController.Instance.IsHairStyleInInventory(style.ID));
        Assert.True(slot._CheckmarkObject.Active);
        Assert.Equal(money - style.Price, Money.Coins + Money.Gems);

        Tap(wardrobe.CloseButton.Button()); // the store was opened without the wardrobe, so both close together
        Game.Run(1);
        Assert.False(Menu.IsShowingAnyWindow() || store.IsShown);
        Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        Tap(wardrobe.ToLooksStore.Button());
        Game.Run(0.5f);
        Assert.True(store.IsShown);
        Game.Press(Key.Escape); // closes the store but not the wardrobe around it
        Game.Run(0.5f);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) && !store.IsShown);
        store.Show();
        Game.Run(0.5f);

        var box = LooksBox("LooksBoxCoins");
        Tap(box._Button);
        Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        Game.Run(3);
        // Unlike the exit button, putting the item on leaves the store and shows the wardrobe
        // alone.
        Tap(Scenes.Find<SuitcaseBFDUI>()!._AssignButton.Button());
        Game.Run(1);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID));
        Assert.False(store.IsShown);
        Assert.Equal(money - style.Price - box._looksBoxData.Price, Money.Coins + Money.Gems);
        Menu.GoBack();
        Game.Run(1);
        Assert.False(Menu.IsShowingAnyWindow());

        // a head with a price would be a person for sale
        static void AssertOnStand(BasicItemDisplay tile)
        {
            var shown = tile.Owner.GetBelow<Image>().Select(static i => i.Sprite?.Name ?? "").ToArray();
            // The stand must be there and no part of a figure. This is checked on the shelf, in
            // the question and in the reveal.
            Assert.Contains("wig-stand/stand", shown);
            Assert.DoesNotContain(shown, static n => n.StartsWith("figure-", StringComparison.Ordinal));
        }
    }
}
