/*
 * Composes the windows of the village and gathers them under one MenuController. Each builder lays
 * out its content, creates the window component with references to the parts it must fill or
 * listen to, and usually ends in Hold, which adds the canvas, the id and the opening animation.
 * Buttons with a null handler are wired by the component that receives them, while closing goes
 * through GoBack. The order decides which window covers which: placing is at 50, ordinary windows
 * at 100, credits at 130, the gem store at 150, the purchase question at 160 and quitting at 200.
 */
namespace Fernhallow;

public static partial class MainGame
{
    /// <summary>
    /// A new window needs a builder in this list, and that builder must return the object that
    /// carries the MenuWindow component.
    /// </summary>
    private static SceneObject Windows()
    {
        var menu = new MenuController();
        SceneObject[] windows = [Store(), Placing(), Expand(), GemStore(), Confirm(), Upgrades(), Menu(), Settings(), Languages(), Credits(), Quit()];
        // Each window is found through its base type on the root of its canvas. A component placed
        // deeper would not be found, and the list would get a null entry.
        menu.menuWindows.AddRange(windows.Select(static w => w.Get<MenuWindow>()!));
        return new SceneObject("Windows") { Components = { menu }, Children = { windows } };
    }

    /// <summary>
    /// Passed as the handler of close and refusal buttons. The instance is read at the press, so
    /// windows can be composed before the controller is in the scene.
    /// </summary>
    private static void GoBack() => MenuController.Instance.GoBack();

    /// <summary>Puts a composed window on a canvas of its own. Its panel pops up, while the dusk behind it fades in.</summary>
    private static SceneObject Hold(MenuWindow window, string id, SceneObject composed, int order = 100)
    {
        // Relies on the order of children in a composed window: first the shade, then the panel.
        // Swapped, the panel would fade and the shade would pop up.
        var (shade, panel) = (composed.Children[0], composed.Children[1]);
        var dusk = new Group();
        // The group is on the shade alone, so its alpha doesn't touch the panel.
        shade.Components.Add(dusk);
        window.ID = id;
        window.TargetRectTransform = panel.Transform;
        window.backgroundCanvasGroup = dusk;
        window.backgroundTargetAlpha = 1;
        return Ui.Canvas(id, order, composed).With(window);
    }

    /// <summary>
    /// The three kinds, their lists, tabs and toggles are matched by index alone. Reordering the
    /// kinds means changing the assignments to BuildingStoreUI as well, or a field would hold the
    /// tab of another category.
    /// </summary>
    private static SceneObject Store()
    {
        (string Key, BuildingType Category)[] kinds = [("Store_Work", BuildingType.TaskBuilding), ("Store_Rest", BuildingType.RestStation), ("Store_Special", BuildingType.SpecialBuilding)];
        // The array is needed because the lists are used twice, for their tabs and as content of
        // the window. A lazy query would compose them again, and the tabs would control lists that
        // are not on the screen.
        var lists = kinds.Select(k => StoreList(k.Category)).ToArray();
        var tabs = lists.Select(static l => l.Get<BuildingStoreTab>()!).ToArray();
        var row = Ui.Tabs([.. kinds.Select(static k => Ui.Key(k.Key))], RectLayout.At(0, 1, 620, 80, 66, -58), i => tabs[i].ChangeTab());
        // The toggles come in the order of the kinds, so toggle 1 belongs to the tab for resting
        // places. Inactive ones are included, since a skipped toggle would shift the ones after
        // it.
        foreach (var (i, toggle) in row.GetBelow<Toggle>(inactive: true).Index()) tabs[i]._TabButton = toggle;
        // These spot ids differ from those of the HUD, so a reward can be sent to the counters
        // inside this window.
        var money = Counters("BuildingStoreTargetCoins", "BuildingStoreTargetGems", RectLayout.At(1, 1, 480, 70, -66, -58));
        var window = new BuildingStoreUI { TaskBuldingsStoreTab = tabs[0], RestStationStoreTab = tabs[1], SpecialBuildingsStoreTab = tabs[2] };
        return Hold(window, WindowIDs.BUILDING_STORE_WINDOW_ID, Ui.Window(Ui.Key("Store_Title"), 1340, 830, GoBack, Ui.Inset(RectLayout.Fill(44, 134, 44, 44), lists), row, money));
    }

    private static SceneObject StoreList(BuildingType category)
    {
        // Five cards fit side by side: the window's 1340 less the insets of 44 and 10 and the
        // margins of 24 on both sides leaves 1184, and five cards of 208 with four gaps of 30 take
        // 1160.
        var list = Ui.List(RectLayout.Fill(10, 12, 10, 12), new Vector2(208, 272), new Vector2(30, 66), new Margins(24, 26, 24, 60)).Named(category.ToString());
        var scroll = list.Get<ScrollView>()!;
        var reset = new ScrollReset { _scrollRect = scroll, _isHorizontal = false, _initialScrollPosition = 1 };
        var place = new ScrollToItem { ScrollRect = scroll };
        // The tab gets the Content object, the part of the list that scrolls, as the parent for
        // its buttons. Buttons added to the list itself would not move with it.
        return list.With(reset, place, new BuildingStoreTab { BuildingCategory = category, StoreScroll = scroll, ScrollReset = reset, _ButtonSpawnTransform = list.Child("Content")!, _ScrollToItem = place });
    }

    /// <summary>Two buttons under the building that is being placed.</summary>
    private static SceneObject Placing()
    {
        var (confirm, cancel) = (Ui.IconButton("icon-confirm", null, RectLayout.Center(104, 104, 92, 0)), Ui.IconButton("icon-cancel", null, RectLayout.Center(104, 104, -92, 0)));
        // The hand overlaps the right edge of the confirm button, which is centred at 92, so it
        // points at confirming and not at cancelling.
        var hand = PointingHand.At(RectLayout.Center(84, 84, 136, -48));
        var controls = Ui.Area("Controls", RectLayout.Center(300, 120), cancel, confirm, hand);
        // There is no shade and no panel here, so Hold can't be used. The id and the target are
        // set by hand instead.
        var window = new PlacingBuildingUI
        {
            ID = WindowIDs.PLACING_BUILDING_WINDOW_ID, _confirmButton = confirm.Button(), _cancelButton = cancel.Button(), handTutorial = hand, TargetRectTransform = controls.Transform,
        };
        // The hint is next to the controls on the canvas and not inside them, so it keeps its
        // place at the top when the controls are moved.
        var hint = Ui.Heading(Ui.Key("Placing_Hint"), RectLayout.At(0.5f, 1, 900, 50, 0, -112), 30);
        return Ui.Canvas(window.ID, 50, controls, hint).With(window);
    }

    private static SceneObject Expand()
    {
        var price = Ui.Text("", RectLayout.Center(150, 60, 30, 0), 40, FontWeight.ExtraBold);
        var icon = Ui.Picture("icon-coin", RectLayout.Center(64, 64, -62, 2));
        var container = Ui.Area("Price", RectLayout.Center(300, 80, 0, -56), icon, price);
        // Has the same place as the price, so only one of the two can be visible at a time. The
        // window gets both for that reason.
        var free = Ui.Text(Ui.Key("GenericFree"), RectLayout.Center(300, 60, 0, -56), 40, FontWeight.ExtraBold);
        var buy = Ui.TextButton(Ui.Key("Expand_Buy"), null, RectLayout.At(0.5f, 0, 330, 100, 0, 46));
        // There is one currency image and a sprite for each currency, so the same icon can stand
        // for a price in coins or in gems.
        var window = new ExpandForestUI
        {
            priceContainer = container, freeText = free, priceText = price.Label(), currencyImage = icon.Get<Image>()!, buyButton = buy.Button(),
            coinSpriteIcon = Pictures.Get("icon-coin"), gemSpriteIcon = Pictures.Get("icon-gem"),
        };
        return Hold(window, WindowIDs.EXPAND_FOREST_WINDOW_ID, Ui.Window(Ui.Key("Expand_Title"), 820, 560, GoBack,
            Ui.Picture("tree-pine", RectLayout.At(0, 0.5f, 150, 190, 64, 40)), Ui.Picture("tree-round", RectLayout.At(1, 0.5f, 150, 190, -64, 40)),
            Ui.Text(Ui.Key("Expand_Text"), RectLayout.Center(400, 130, 0, 76), 28), container, free, buy));
    }

    /// <summary>
    /// Its order of 150 lets it open over the building store, and still leaves room for the
    /// purchase question at 160.
    /// </summary>
    private static SceneObject GemStore()
    {
        // Created before the offers, because each of them subscribes the window to its event.
        var window = new GemStoreUI();
        (int Gems, int Coins)[] rates = [(1, 100), (5, 550), (20, 2500)];
        // The three cards are centred at -262, 0 and 262. At a width of 208 that leaves 54 between
        // them. The query is lazy and may be enumerated only once, as each pass would create new
        // cards and subscribe them again.
        var offers = rates.Select((rate, i) => Exchange(window, rate.Gems, rate.Coins, new Vector2(i * 262 - 262, 70)));
        var money = Counters("GemStoreTargetCoins", "GemStoreTargetGems", RectLayout.At(0.5f, 1, 480, 70, 16, -74));
        return Hold(window, WindowIDs.GEM_STORE_WINDOW_ID, Ui.Window(Ui.Key("Gems_Title"), 960, 800, GoBack,
            [money, Ui.Inset(RectLayout.Fill(44, 156, 44, 44), [.. offers, FreeCoins(), FreeGems()]).With(new ParticleUISpot { Id = "GemStoreSpawnPoint" })]), order: 150);
    }

    private static SceneObject Exchange(GemStoreUI window, int gems, int coins, Vector2 at)
    {
        var reward = Ui.Text("", RectLayout.Center(170, 40, 0, -74), 30, FontWeight.ExtraBold);
        var button = Ui.PriceButton("icon-gem", "", null, look: UiLook.Secondary);
        var offer = new GemsToCoinsButton { amountGems = gems, amountCoins = coins, myButton = button.Button(), gemsText = button.Label(), coinsText = reward.Label() };
        // The card only reports the exchange. The window handles it for all three, so the question
        // before paying is not repeated in each card.
        offer.OnConvertGemsToCoins += window.OnClickConvertGemsToCoins;
        // The button starts with an empty price and the card without a caption; the offer
        // component holds both labels and the two amounts.
        var card = Ui.Card(UiRarity.Common, Pictures.Get("icon-coin"), "", button).At(RectLayout.Center(208, 272, at.X, at.Y)).With(offer);
        card.Children.Add(reward);
        return card;
    }

    /// <summary>
    /// Differs from FreeGems in the component and in one flag. The offers are centred at -212 and
    /// 212 and are 400 wide, so 24 remain between them.
    /// </summary>
    private static SceneObject FreeCoins()
    {
        var (row, count, timer, button, group, empty) = FreeOffer("icon-coin", Ui.Key("Gems_FreeCoins"), -212);
        return row.With(new FreeCoinsButton { _IsFromGemStore = true, _RemainginAdsText = count, disableTimerText = timer, _Button = button, groupTexts = group, disableFilter = empty });
    }

    private static SceneObject FreeGems()
    {
        var (row, count, timer, button, group, empty) = FreeOffer("icon-gem", Ui.Key("Gems_FreeGems"), 212);
        return row.With(new FreeGemsButton { _RemainginAdsText = count, disableTimerText = timer, _Button = button, groupTexts = group, disableFilter = empty });
    }

    /// <summary>
    /// Lays out a free offer and returns its parts, because the coin and gem components are
    /// different types and each must be given them by its own caller.
    /// </summary>
    private static (SceneObject Row, Label Count, Label Timer, Button Button, SceneObject Group, SceneObject Empty) FreeOffer(string icon, Words words, float x)
    {
        var count = Ui.Text("", RectLayout.At(0, 0, 210, 28, 84, 30), 20, FontWeight.SemiBold, TextAlign.Left);
        var timer = Ui.Text("", RectLayout.Fill(84, 12, 14, 56), 21, align: TextAlign.Left);
        var group = Ui.Area("Offer", RectLayout.Fill(), Ui.Text(words, RectLayout.Fill(84, 12, 14, 56), 23, FontWeight.ExtraBold, TextAlign.Left));
        // The waiting text takes the same place as the offer text, so this area starts hidden. The
        // count is outside both and stays visible in either state.
        var empty = Ui.Area("Empty", RectLayout.Fill(), timer).Hidden();
        // The caption is empty because the button gets its own children instead: the icon, both
        // texts and the count.
        var button = Ui.TextButton("", null, RectLayout.At(0.5f, 0, 400, 116, x, 24), UiLook.Secondary);
        button.Children.Add([Ui.Picture(icon, RectLayout.At(0, 0.5f, 60, 60, 18, 8)), group, empty, count]);
        return (button, count.Label(), timer.Label(), button.Button(), group, empty);
    }

    private static SceneObject Confirm()
    {
        var (gems, coins) = (Ui.Text("", RectLayout.Center(110, 60, -120, 24), 38, FontWeight.ExtraBold), Ui.Text("", RectLayout.Center(150, 60, 186, 24), 38, FontWeight.ExtraBold));
        // Has no handler, since what is confirmed depends on the purchase. ConfirmPurchaseUI gets
        // the button, while the refusal below simply goes back.
        var yes = Ui.TextButton(Ui.Key("GenericYes"), null, RectLayout.Center(230, 92));
        var window = new ConfirmPurchaseUI { amountToPayText = gems.Label(), rewardText = coins.Label(), confirmButton = yes.Button() };
        return Hold(window, WindowIDs.CONFIRM_PURCHASE_WINDOW_ID, Ui.Window(Ui.Key("Confirm_Title"), 760, 440, GoBack,
            Ui.Picture("icon-gem", RectLayout.Center(72, 72, -208, 26)), gems, Ui.Picture("icon-arrow", RectLayout.Center(56, 56, -18, 26)).Turned(90), Ui.Picture("icon-coin", RectLayout.Center(72, 72, 76, 26)), coins,
            Ui.Row(RectLayout.Row(0, 100, 46, 60, 60), 30, Ui.TextButton(Ui.Key("GenericNo"), GoBack, RectLayout.Center(230, 92), UiLook.Danger), yes)), order: 160);
    }

    private static SceneObject Upgrades()
    {
        var list = Ui.List(RectLayout.Fill(44, 70, 44, 44), default, new Vector2(0, 14), new Margins(10, 10, 10, 10));
        var scroll = list.Get<ScrollView>()!;
        var reset = new ScrollReset { _scrollRect = scroll, _isHorizontal = false, _initialScrollPosition = 1 };
        list.Components.Add(reset);
        // The list is composed empty. The window gets its Content as the parent for the rows, and
        // the scroll reset that belongs to the same view.
        return Hold(new ResourceUpgradeUI { _ParentTransform = list.Child("Content")!, _ScrollReset = reset, Scroll = scroll }, WindowIDs.RESOURCE_UPGRADE_WINDOW_ID, Ui.Window(Ui.Key("Upgrades_Title"), 980, 760, GoBack, list));
    }

    /// <summary>
    /// An entry consists of icon, text key and the id of the window it leads to, so adding one
    /// takes a single line in this list.
    /// </summary>
    private static SceneObject Menu()
    {
        (string Icon, string Key, string Window)[] entries =
        [
            ("icon-clothes", "Menu_Clothes", WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID), ("icon-photo", "Menu_Photo", WindowIDs.SCREENSHOT_WINDOW_ID),
            ("icon-constellations", "Menu_Stars", WindowIDs.CONSTELLATIONS_WINDOW_ID), ("icon-quiz", "Menu_Quiz", WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID),
            ("icon-safe", "Menu_Codes", WindowIDs.SAFECODES_WINDOW_ID), ("icon-settings", "Menu_Settings", WindowIDs.SETTINGS_WINDOW_ID),
            ("icon-credits", "Menu_Credits", WindowIDs.CREDITS_WINDOW_ID),
        ];
        // The array keeps one set of buttons for both uses below. Without it, MenuUI would listen
        // to other buttons than those in the row.
        var buttons = entries.Select(static e => Ui.RoundButton(e.Icon, Ui.Key(e.Key), null, RectLayout.Center(128, 136), onPaper: true)).ToArray();
        return Hold(new MenuUI { Entries = [.. buttons.Select((b, i) => (b.Button(), entries[i].Window))] }, WindowIDs.MENU_WINDOW_ID,
            Ui.Window(Ui.Key("Menu_Title"), 760, 400, GoBack, Ui.Row(RectLayout.Fill(60, 90, 60, 90), 64, buttons)));
    }

    private static SceneObject Settings()
    {
        var music = Switch("icon-music", "Settings_Music", -230, ACollectionGroup.MUSIC);
        var fx = Switch("icon-sound", "Settings_Sounds", 0, ACollectionGroup.SFX);
        // Vibration passes no track, so it gets a switch but no slider.
        var vibration = Switch("icon-vibration", "Settings_Vibration", 230);
        SceneObject Way(string key, UiLook look) => Ui.TextButton(Ui.Key(key), null, RectLayout.Center(204, 92), look);
        var (language, credits, help) = (Way("Settings_Language", UiLook.Primary), Way("Settings_Credits", UiLook.Secondary), Way("Settings_Help", UiLook.Secondary));
        var (films, sale) = (Way("Settings_Privacy", UiLook.Secondary), Way("Settings_Privacy", UiLook.Secondary)); // one of them, at most
        // The component is attached to the window and knows both buttons. Each has a handler of
        // its own although they share a caption, as they open different settings.
        var privacy = new ShowCCPAOrUMP { _privacyOptionsButton = films, _doNotSellMyDataButton = sale };
        films.Button().Clicked += privacy.OpenPrivacyOptionsSettings;
        sale.Button().Clicked += privacy.OpenDoNotSellMyDataSettings;
        var (version, id) = (Ui.Text("", RectLayout.At(0, 0, 160, 26, 50, 30), 17, align: TextAlign.Left), Ui.Text("", RectLayout.At(1, 0, 560, 26, -50, 30), 17, align: TextAlign.Right));
        var window = new SettingsUI { Music = music.Switch, Fx = fx.Switch, Vibration = vibration.Switch, languageButton = language.Button(), creditsButton = credits.Button() };
        var contact = new ContactHelp { userIDText = id.Label(), gameVersionText = version.Label(), helpButton = help.Button() };
        // Help and privacy are components beside SettingsUI on the same canvas, so they live
        // exactly as long as the window.
        return Hold(window, WindowIDs.SETTINGS_WINDOW_ID, Ui.Window(Ui.Key("Settings_Title"), 1000, 590, GoBack,
            music.Thing, fx.Thing, vibration.Thing, Ui.Row(RectLayout.Row(0, 100, 68, 60, 60), 22, language, credits, help, films, sale), version, id).With(contact, privacy));
    }

    /// <param name="track">What can also be made quieter, if it is a sound.</param>
    private static (SceneObject Thing, SettingsUI.Switch Switch) Switch(string icon, string key, float x, ACollectionGroup? track = null)
    {
        // Both marks take the same corner of the button, so the switch must know both and show one
        // of them.
        var off = Ui.Picture("icon-cancel", RectLayout.At(1, 1, 46, 46, 2, -4)).Named("Off");
        var on = Ui.Picture("icon-confirm", RectLayout.At(1, 1, 46, 46, 2, -4)).Named("On");
        var thing = Ui.RoundButton(icon, Ui.Key(key), null, RectLayout.Center(128, 136, x, 86), onPaper: true).Holding(on, off);
        // Without a track the button alone is the result. With one, the value is unwrapped here
        // and the slider is added below.
        if (track is not { } sounds) return (thing, new SettingsUI.Switch(thing.Button(), on, off));
        var volume = new AudioSliderControl { _audioChannel = sounds };
        // The callback is empty because the volume is the task of AudioSliderControl on the same
        // object.
        var slider = Ui.Slider(1, 0, 1, static _ => { }, RectLayout.Center(166, 40, x, -50)).With(volume);
        // The area fills the window, so button and slider keep the same centre x they would have
        // without it. It only lets the caller place two things as one.
        return (Ui.Area("Sounds", RectLayout.Fill(), thing, slider), new SettingsUI.Switch(thing.Button(), on, off, volume));
    }

    private static SceneObject Languages()
    {
        var index = Localization.Instance;
        // The names are shown as they are and not looked up by key, so each language appears in
        // its own words. Their order must match LanguageCodes, since a button and its code are
        // paired by index.
        var buttons = index.LocalizedLanguageNames.Select(static name => Ui.TextButton(name, null, RectLayout.Center(340, 92), UiLook.Secondary).With(new ButtonOptimizedAnim())).ToArray();
        // An array again: the marks hung on the buttons must be the very ones that the window
        // shows and hides.
        var marks = buttons.Select(static b => Ui.Picture("icon-check", RectLayout.At(1, 0.5f, 54, 54, -18, 6)).Hidden()).ToArray();
        foreach (var (button, mark) in buttons.Zip(marks)) button.Children.Add(mark);
        var window = new LanguagesUI
        {
            languageButtons = [.. buttons.Select(static b => b.Get<ButtonOptimizedAnim>()!)], languageCodes = index.LanguageCodes, _selectedColor = Color.White, SelectedMarks = marks,
        };
        // The height grows by 112 for each language, a button of 92 and a gap of 20. Three
        // languages give 476, of which the column gets 356 and needs 316.
        return Hold(window, WindowIDs.LANGUAGES_WINDOW_ID, Ui.Window(Ui.Key("Settings_Language"), 560, 140 + buttons.Length * 112, GoBack, Ui.Column(RectLayout.Fill(60, 80, 60, 40), 20, buttons)));
    }

    private static SceneObject Credits()
    {
        var words = Ui.Text(Ui.Key("Credits_Text"), RectLayout.Row(1, 760), 28);
        // The large last margin leaves empty space after the text, so its end can scroll well up
        // into view.
        var list = Ui.List(RectLayout.Fill(60, 76, 60, 50), default, default, new Margins(20, 90, 20, 320), words);
        var scroll = list.Get<ScrollView>()!;
        // Moves the same view that CreditsUI holds, so both must be given this one scroll.
        var glide = new SmoothAutoScroll { scrollRect = scroll };
        list.Components.Add(glide);
        return Hold(new CreditsUI { scrollRect = scroll, smoothAutoScroll = glide }, WindowIDs.CREDITS_WINDOW_ID, Ui.Window(Ui.Key("Settings_Credits"), 820, 700, GoBack, list), order: 130);
    }

    /// <summary>
    /// A plain MenuWindow is enough, because both buttons bring complete handlers. Ui.Question must
    /// give shade and panel in the same order as Ui.Window, since Hold takes them by index.
    /// </summary>
    private static SceneObject Quit() => Hold(new MenuWindow(), WindowIDs.QUIT_GAME_WINDOW_ID, Ui.Question(Ui.Key("Quit_Title"), Ui.Key("Quit_Text"), GoBack,
        Ui.TextButton(Ui.Key("Quit_Stay"), GoBack, RectLayout.Center(260, 92)), Ui.TextButton(Ui.Key("Quit_Leave"), App.Quit, RectLayout.Center(260, 92), UiLook.Danger)), order: 200);
}
