/*
 * Connects each category's list of cards with its tab toggle. Compose first lets List make the
 * three lists, then creates the row of toggles, and SetUp joins each list to its toggle. The array
 * order carries the link: position 0 is the work tab, 1 the rest tab and 2 the special tab, for
 * the labels, the toggles and the properties of BuildingStoreUI alike. The finished parts go both
 * to that component, which holds references to them, and to the canvas that places them.
 */
namespace Fernhallow;

/// <summary>Builds the window of the building store, with three tabs of cards.</summary>
internal static class BuildingStoreWindow
{
    internal static SceneObject Compose()
    {
        BuildingStoreTab[] tabs = [List(BuildingType.TaskBuilding), List(BuildingType.RestStation), List(BuildingType.SpecialBuilding)];
        var row = Ui.Tabs(
            [Ui.Key("Store_Work"), Ui.Key("Store_Rest"), Ui.Key("Store_Special")],
            RectLayout.At(0, 1, 620, 80, 66, -58),
            i => tabs[i].ChangeTab(), size: 23);
        // The toggles exist only after the row is built, so the lists get theirs here. Inactive
        // toggles are included because a skipped one would shift the numbers and give later lists
        // the wrong toggle.
        foreach (var (i, toggle) in row.GetBelow<Toggle>(includeInactive: true).Index()) SetUp(tabs[i], toggle);
        // Each plot is drawn a little smaller than PlotWidth, so that there is a gap between the two.
        var plot = RectLayout.Center(BuildingStoreUI.PlotWidth * 0.94f, BuildingStoreUI.PlotWidth * 0.58f);
        var plots = Ui.Container("Plots", RectLayout.At(0, 0.5f, 90, 60, 16, 6),
            Ui.Image("tile-plot-a", plot), Ui.Image("tile-plot-b", plot));
        var reason = Ui.StatusPlate(RectLayout.At(0, 0, 462, 90, 420, -88)).Holding(plots);
        var window = new BuildingStoreUI
        {
            Reason = reason,
            Plots = plots,
            TaskBuldingsStoreTab = tabs[0],
            RestStationStoreTab = tabs[1],
            SpecialBuildingsStoreTab = tabs[2],
        };
        return Ui.WindowCanvas(window, WindowIDs.BUILDING_STORE_WINDOW_ID, Ui.Window(Ui.Key("Store_Title"), 1340, 830, Ui.GoBack,
            Ui.Inset(RectLayout.Fill(44, 134, 44, 44),
                [Ui.View(RectLayout.Row(0, 296, 7, 7, 7), Ui.StretchedImage("store-village", RectLayout.Fill())),
                    .. tabs.Select(static t => t.Owner)]),
            row,
            CapacityUI.Compose(RectLayout.At(0, 0, 300, 60, 60, -68)),
            reason,
            MoneyCounters.Compose(ParticleUIKeys.BUILDING_STORE_TARGET_COINS_SPOT_KEY, "BuildingStoreTargetGems",
                RectLayout.At(1, 1, 480, 70, -58, -72)).Sized(0.86f),
            FreeAdButtons.Coins(RectLayout.At(1, 0, 380, 104, -54, -62), isFromGemStore: false)
                .With(new ParticleUISpot { Id = ParticleUIKeys.BUILDING_STORE_SPAWN_SPOT_KEY })))
            .With(new CloseButtonLock(TutorialKeys.BuyTaskBuilding, TutorialKeys.BuyRestingBuilding));
    }

    /// <summary>
    /// The shade and the check mark begin hidden, and the tab keeps references to both. The shade
    /// lets touches through, so it doesn't block the toggle that holds it.
    /// </summary>
    private static void SetUp(BuildingStoreTab tab, Toggle toggle)
    {
        tab._TabButton = toggle;
        var shade = new Image { Sprite = Sprites.Get("ui-tab"), Tint = Ui.BackdropColor.Fade(0.16f), TakesTouches = false };
        tab._BlockTabImage = Ui.Container("In the shade", RectLayout.Fill(4, 12, 4, 3)).With(shade).Hidden();
        tab.TutorialButton = new UITutorialButton { button = toggle, buttonTutorialState = ButtonTutorialState.Interactable };
        tab.CheckMark = Ui.Image("icon-check", RectLayout.At(1, 1, 38, 38, 16, -5)).Hidden();
        toggle.Owner.Holding(tab._BlockTabImage, tab.CheckMark).With(tab.TutorialButton);
    }

    /// <summary>
    /// Puts the tab component on the list's own object, which is why Compose can place the tabs
    /// through their Owner. The vertical gap of 66 leaves room for the price plates, which reach 43
    /// units below each 272-high card.
    /// </summary>
    private static BuildingStoreTab List(BuildingType category)
    {
        var list = Ui.List(RectLayout.Fill(10, 12, 10, 12), new Vector2(208, 272), new Vector2(30, 66), new Margins(24, 26, 24, 60));
        var scroll = list.Get<ScrollView>()!;
        var reset = new ScrollReset { _scrollRect = scroll, _isHorizontal = false, _initialScrollPosition = 1 };
        var place = new ScrollToItem { ScrollRect = scroll };
        var tab = new BuildingStoreTab
        {
            BuildingCategory = category,
            StoreScroll = scroll,
            ScrollReset = reset,
            _ButtonSpawnTransform = list.Part("Content"),
            _ScrollToItem = place,
        };
        list.Named(category.ToString()).With(reset, place, tab);
        return tab;
    }
}
