/*
 * Composes the controls that lie over the village, and the templates of the rewards that fly to
 * them. Each builder lays out plain scene objects, creates the controller that will fill them, and
 * hands it the labels, images and hidden parts it needs, so the layout stays here and the
 * behaviour in the controllers. One InGameUIController is shared between the canvas and the
 * tutorial buttons for menu and store. Counters also serves the store windows, which pass other
 * spot ids so that each pair of counters is a destination of its own.
 */
namespace Fernhallow;

public static partial class MainGame
{
    /// <summary>
    /// The controls are at order 0, below the windows, which start at 50. The flying rewards are at
    /// 600, so they pass over windows, whose highest order is 200, but stay below dialogs at 950.
    /// </summary>
    private static SceneObject Hud()
    {
        // Created before the buttons, because StoreButton writes its own parts into the controller
        // while it composes them.
        var hud = new InGameUIController();
        // The menu controller is looked up at the press and not here, so the HUD can be composed
        // before the windows exist.
        var (store, menu) = (StoreButton(hud), Ui.RoundButton("icon-menu", "", static () => MenuController.Instance.ShowWindow(WindowIDs.MENU_WINDOW_ID, hideOtherWindows: true), RectLayout.At(1, 1, 0, 0, -26, -26), 0.84f));
        // The tutorial button is needed twice: as a component on the menu button and as a field
        // through which the HUD controller reaches it.
        hud.MenuButton = new UITutorialButton { buttonTutorialState = ButtonTutorialState.SetActive, NeededTutorialKey = TutorialKeys.FinalMessage };
        menu.Components.Add(hud.MenuButton);
        return new SceneObject("HUD")
        {
            Children =
            {
                Ui.Canvas("Controls", 0, Counters("InGameCoins", "InGameGems", RectLayout.At(0, 1, 520, 80, 56, -26)), Objective(), ResourceBar(), QuickUpgrade(), menu, store).With(hud),
                Ui.Canvas("Flying rewards", 600).With(new ParticlesUIManager { prefabsDictionary = FlyingRewards() }),
            },
        };
    }

    /// <summary>Coins and gems side by side, and the places to which rewards fly.</summary>
    private static SceneObject Counters(string coinSpot, string gemSpot, RectLayout rect)
    {
        // The component is created before the counters, because both of them pass their clicks to
        // its one handler.
        var money = new CurrencyUI { Id = coinSpot };
        var coins = Ui.Counter("icon-coin", "", RectLayout.At(0, 1, 216, 64), money.OnClickButton);
        // The second counter starts at 262, which leaves 46 after the 216 of the first. Together
        // they end at 478, so a rect for this pair needs a width of about 480.
        var gems = Ui.Counter("icon-gem", "", RectLayout.At(0, 1, 216, 64, 262), money.OnClickButton);
        (money.coinsText, money.gemsText) = (coins.Label(), gems.Label());
        // Spot turns the icon into a landing place and returns its feedback, which the currency
        // component keeps for the moment a coin or gem arrives.
        money.onCoinParticleArrivedFeedback = Spot(coins, coinSpot);
        money.onGemParticleArrivedFeedback = Spot(gems, gemSpot);
        return Ui.Area("Counters", rect, coins, gems).With(money);
    }

    /// <summary>Makes the icon of a counter a place to fly to, which hops when something lands.</summary>
    private static FeedbackPlayer Spot(SceneObject counter, string id)
    {
        // The icon is recognised by the name of its picture, since a counter has other children
        // too. First throws if neither picture is there, so renaming one of them means changing
        // this pattern and the choice of sound below.
        var icon = counter.Children.First(static c => c.Get<Image>() is { Picture.Name: "icon-coin" or "icon-gem" });
        // The icon grows to 1.22 of its size in 0.16 seconds and returns. The pattern above lets
        // only two pictures through, so whatever is not the gem gets the coin sound.
        var hop = new FeedbackPlayer { Steps = { new ScaleStep { Target = icon, To = new Vector2(1.22f), Seconds = 0.16f, Returns = true }, new FeedbackSoundSnuvel { soundName = icon.Get<Image>()!.Picture!.Name == "icon-gem" ? "Gem_SFX_UI" : "Coin_SFX_UI" } } };
        icon.Components.Add(new ParticleUISpot { Id = id });
        icon.Components.Add(hop);
        return hop;
    }

    private static SceneObject StoreButton(InGameUIController hud)
    {
        // The badge starts hidden. The same object hangs on the button and is known to
        // BuildingStoreButton, which can therefore show it without searching.
        var badge = Ui.Badge("!").Hidden();
        // No handler is passed here, because the click belongs to BuildingStoreButton, which is
        // only created on the next line. It is attached further down.
        var button = Ui.RoundButton("icon-store", Ui.Key("Hud_Store"), null, RectLayout.At(1, 0, 0, 0, -34, 39)).Holding(badge);
        hud.BuildingStoreButton = new BuildingStoreButton { _NewBuildingNotification = badge, _BouncingEffect = new BouncingJelly { bounceHeight = 9, bounceDuration = 0.5f, SquashScale = new Vector2(1.02f, 0.97f), StretchScale = new Vector2(0.98f, 1.04f) } };
        hud.StoreButton = new UITutorialButton { buttonTutorialState = ButtonTutorialState.SetActive, NeededTutorialKey = TutorialKeys.CleanVado };
        button.Button().Clicked += hud.BuildingStoreButton.OnClick;
        // The bouncing effect is referenced by BuildingStoreButton but must also be a component of
        // the button to have an object to move.
        return button.With(hud.BuildingStoreButton, hud.BuildingStoreButton._BouncingEffect, hud.StoreButton);
    }

    /// <summary>The next workshop to save up for.</summary>
    private static SceneObject Objective()
    {
        // The picture is empty until the controller, which gets this image as Icon, sets one.
        var icon = Ui.Picture(default(Picture), RectLayout.At(0, 0.5f, 82, 82, 12, 2));
        icon.Get<Image>()!.Trimmed = true;
        var (price, name) = (Ui.Text("", RectLayout.At(0, 1, 110, 34, 150, -14), 25, FontWeight.ExtraBold, TextAlign.Left), Ui.Text("", RectLayout.Fill(left: 104, top: 12, right: 14, bottom: 46), 24, FontWeight.ExtraBold, TextAlign.Left));
        var saved = Ui.Progress(0, RectLayout.At(0, 0, 178, 32, 104, 16));
        // This area and the next both fill the sign to the right of the icon, and their texts
        // overlap. They are handed over as separate objects so that one can be shown without the
        // other.
        var coins = Ui.Area("Saving up", RectLayout.Fill(), Ui.Picture("icon-coin", RectLayout.At(0, 1, 36, 36, 106, -14)), price, saved);
        var building = Ui.Area("Build it", RectLayout.Fill(), name, Ui.Text(Ui.Key("Objective_Build"), RectLayout.At(0, 0, 180, 30, 104, 16), 20, FontWeight.SemiBold, TextAlign.Left));
        var sign = Ui.Inset(RectLayout.Fill(), icon, coins, building);
        // The controller sits on the outer area and not on the sign, so hiding the sign leaves the
        // controller's own object active.
        return Ui.Area("Objective", RectLayout.At(0, 1, 304, 108, 34, -116), sign).With(new ObjectiveSignUI
        {
            _ObjectiveSignObject = sign, _CoinsMissionObject = coins, _BuildingMissionObject = building, _CoinObjectiveText = price.Label(), _BuildingObjectiveText = name.Label(),
            _FillImage = saved.Get<Slider>()!, Icon = icon.Get<Image>(),
        });
    }

    private static SceneObject ResourceBar()
    {
        // The first one never leaves: from it the bar grows, and to it everything flies.
        var landing = Ui.Area("Landing", RectLayout.Center(4, 100)).With(new ParticleUISpot { Id = "ResourceBarTargetSpot" });
        var row = Ui.Row(RectLayout.Fill(), 8, landing);
        // The controller gets the row itself and not the area around it, since the row is what
        // lines up its children, 8 apart.
        return Ui.Area("Resources", RectLayout.At(0.5f, 0, 1000, 124, 0, 26), row).With(new ResourceBarController { _ResourceContainer = row });
    }

    private static SceneObject QuickUpgrade()
    {
        var icon = Ui.Picture(default(Picture), RectLayout.At(0, 0.5f, 62, 62, 12, 4));
        var (level, price) = (Ui.Text("", RectLayout.At(0, 1, 100, 30, 84, -10), 20, align: TextAlign.Left), Ui.Text("", RectLayout.At(0, 0, 100, 34, 118, 16), 24, FontWeight.ExtraBold, TextAlign.Left));
        // Both marks are hidden at first and go to ResourceUpgradeIcon, while
        // ResourceUpgradeButton takes care of icon, level and price.
        var (badge, glow) = (Ui.Badge("!").At(RectLayout.At(1, 1, 40, 40, 14, 14)).Hidden(), Ui.Picture("fx-glow", RectLayout.At(1, 0.5f, 104, 104, 13, 4)).Hidden());
        var button = Ui.Inset(RectLayout.Fill(), icon, level, Ui.Picture("icon-coin", RectLayout.At(0, 0, 32, 32, 82, 16)), price, glow, Ui.Picture("icon-upgrade", RectLayout.At(1, 0.5f, 50, 50, -14, 4)), badge);
        // An inset has no click of its own, so a Button is made here and added to it below.
        // Without that step the handler would never be called.
        var (click, offer) = (new Button(), new ResourceUpgradeButton { _ButtonObject = button, _ResourceIcon = icon.Get<Image>()!, _LevelText = level.Label(), _PriceText = price.Label() });
        click.Clicked += offer.UpgradeCurrentResource;
        button.Components.Add(click);
        return Ui.Area("Quick upgrade", RectLayout.At(1, 0, 226, 96, -34, 208), button).With(offer, new ResourceUpgradeIcon { _NotificationIcon = badge, _Outline = glow });
    }

    /// <summary>
    /// The keys are the names under which ParticlesUIManager holds the templates, so a changed key
    /// must also change where it is asked for. Only the resource particle sets AlwaysHide.
    /// </summary>
    private static Dictionary<string, Template> FlyingRewards() => new()
    {
        ["CoinParticle"] = Flying("Coin", "icon-coin", 56),
        ["GemParticle"] = Flying("Gem", "icon-gem", 60),
        ["ThingParticle"] = Flying("Thing", "icon-coin", 90),
        ["ResourceParticle"] = Flying("Resource", "icon-coin", 66, hidesUnderWindows: true),
    };

    /// <summary>
    /// The picture and components are created inside the factory, so each run gives a new particle
    /// with an image of its own. Created outside, one image would be shared by all of them.
    /// </summary>
    private static Template Flying(string name, string picture, float size, bool hidesUnderWindows = false) => new("Particles/" + name, () =>
    {
        var look = Ui.Picture(picture, RectLayout.Fill());
        return new SceneObject(name) { Rect = RectLayout.Center(size, size), Components = { new ParticleUI(), new HideParticleController { _ResourceImage = look, AlwaysHide = hidesUnderWindows } }, Children = { look } };
    });
}
