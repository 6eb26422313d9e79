/*
 * Builds the store window from three lists, a row of tab toggles and the money counters. List
 * makes each scrolling list and hangs its BuildingStoreTab on it; Compose then joins the tabs to
 * their toggles and hands them to the BuildingStoreUI. The three are matched by position alone, so
 * the tabs, their titles and the window's properties must keep one order.
 */
namespace Fernhallow.Village;

/// <summary>The building store: three lists of cards behind three tabs.</summary>
internal static class BuildingStoreWindow
{
    internal static SceneObject Compose()
    {
        BuildingStoreTab[] tabs = [List(BuildingType.TaskBuilding), List(BuildingType.RestStation), List(BuildingType.SpecialBuilding)];
        var row = Ui.Tabs(
            [Ui.Key("Store_Work"), Ui.Key("Store_Rest"), Ui.Key("Store_Special")],
            RectLayout.At(0, 1, 620, 80, 66, -58),
            i => tabs[i].ChangeTab());
        // The toggles exist only after the row is made, so each tab gets its own here: toggle 0
        // goes to the work list, 1 to rest, 2 to special. ChangeTab in BuildingStoreUI switches
        // them on.
        foreach (var (i, toggle) in row.GetBelow<Toggle>(inactive: true).Index()) tabs[i]._TabButton = toggle;
        var window = new BuildingStoreUI { TaskBuldingsStoreTab = tabs[0], RestStationStoreTab = tabs[1], SpecialBuildingsStoreTab = tabs[2] };
        return Ui.Hold(window, WindowIDs.BUILDING_STORE_WINDOW_ID, Ui.Window(Ui.Key("Store_Title"), 1340, 830, Ui.GoBack,
            Ui.Inset(RectLayout.Fill(44, 134, 44, 44), tabs.Select(static t => t.Owner)),
            row,
            MoneyCounters.Compose("BuildingStoreTargetCoins", "BuildingStoreTargetGems", RectLayout.At(1, 1, 480, 70, -66, -58))));
    }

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
