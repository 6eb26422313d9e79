/*
 * Plays the whole game without a screen and clicks its controls in quick succession, to prove that
 * fast clicks neither hit something that has just appeared nor get lost. The large test walks
 * through all windows, the popups and the village: Open shows a place, Untried picks a control
 * there, and DoubleClick taps it twice and reports whatever else the second tap hit. The static
 * event Control.Used feeds the list _used, so StartGame must run before DoubleClick. The other
 * tests tap at fixed intervals and compare what was opened or counted.
 */
namespace Fernhallow.Tests;

public sealed class DoubleClickTests() : SettledVillage(3)
{
    /// <summary>
    /// Stands beside the window IDs and popup keys as a place to visit, but Open treats it
    /// specially: it shows no window and returns the controls of the whole scene.
    /// </summary>
    private const string Village = "village";

    /// <summary>Places in a control, from (0, 0) to (1, 1), each with the seconds between the two clicks.</summary>
    private static readonly (Vector2 Part, float Between)[] _clicks =
        [(new(0.5f, 0.5f), 0), (new(0.2f, 0.5f), 0.1f), (new(0.8f, 0.5f), 0.2f), (new(0.5f, 0.25f), 0.35f), (new(0.5f, 0.75f), 0.45f)];

    /// <summary>
    /// Each action looks up Zelt.PopUp only when it is called, so it still works after a restart
    /// has replaced the popups.
    /// </summary>
    private static readonly Dictionary<string, Action> _popups = new()
    {
        ["leave"] = static () => Zelt.PopUp!.AskToLeave(),
        ["privacy"] = static () => Zelt.PopUp!.GetGDPRPopup(),
        ["tracking"] = static () => Zelt.PopUp!.GetIOS14Popup(),
        ["rating"] = static () => Zelt.PopUp!.PushNavigationItem(Zelt.PopUp.GetPopup<NavigationItem>("RateUsPopup")!),
    };

    /// <summary>
    /// Filled by Control.Used and emptied between the two taps of DoubleClick, so afterwards it
    /// holds only what the second tap used.
    /// </summary>
    private readonly List<Control> _used = [];
    private readonly HashSet<Control> _tried = [];
    /// <summary>
    /// Counts control objects by the name that NameOf gives them, including those that were skipped
    /// because two others had the same name.
    /// </summary>
    private readonly Dictionary<string, int> _triedByName = [];

    public override void Dispose()
    {
        // The event is static and would otherwise keep this list, and with it the test, alive and
        // filling during later tests.
        Control.Used -= _used.Add;
        base.Dispose();
    }

    [Fact]
    public void A_double_click_never_hits_a_control_that_its_first_click_has_opened()
    {
        Dice.Seed(4); // with this seed, a neighbour wishes to be petted
        // these errors are logged when all windows are opened
        foreach (var error in (string[])["No more areas to unlock", "UnlockedItemTasks"]) Game.Expect(error);
        var problems = new List<string>();
        StartGame();
        foreach (var id in (string[])[.. Menu.menuWindows.Select(static w => w.ID), Village, .. _popups.Keys])
        {
            // The place is opened again for each control, because the clicks on the previous one
            // may have led anywhere. This can create new control objects each time, so it is the
            // limit per name in Untried that ends the loop.
            while (Untried(id, Open(id)) is { } next)
            {
                // The name is taken now, since it is needed for the search after the control has
                // been destroyed.
                var (control, name) = ((Control?)next, NameOf(id, next));
                foreach (var (part, between) in _clicks)
                {
                    if (!control.Alive() || !control.IsReachable)
                    {
                        // searches for the control again, because the game may have restarted with a new village
                        var shown = Open(id).Where(static c => c.IsReachable).ToArray();
                        control = shown.FirstOrDefault(c => c == control) ?? shown.FirstOrDefault(c => NameOf(id, c) == name);
                    }
                    // Without a control of the same name, the remaining places are skipped.
                    if (control == null) break;
                    if (DoubleClick(control, part, between) is { } problem) problems.Add($"{name}, {between} s: {problem}");
                }
            }
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
        // Guards against a test that passes only because hardly any control was found.
        Assert.InRange(_triedByName.Count, 100, 1000);
        // The part of a name before the first slash is the place where it was tried. So this lists
        // popups, or the village, in which no control was tried.
        Assert.Equal([], _popups.Keys.Append(Village).Except(_triedByName.Keys.Select(static path => path.Split('/')[0])));
    }

    /// <summary>A window changes its size while it opens. So its buttons are not at their final place yet.</summary>
    [Theory]
    [InlineData(0.12f)]
    [InlineData(0.2f)]
    [InlineData(0.25f)]
    public void Buttons_can_be_clicked_while_their_window_is_still_opening(float between)
    {
        StartGame();
        // The places are measured in fully opened windows and tapped later, when the same windows
        // are still growing.
        var menu = CenterOf(Show<MenuUI>(WindowIDs.MENU_WINDOW_ID).Entries.First(static e => e.Window == WindowIDs.SETTINGS_WINDOW_ID)
            .Cell.Button());
        var settings = CenterOf(Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID).languageButton);
        var languages =
            CenterOf(Show<MenuWindow>(WindowIDs.LANGUAGES_WINDOW_ID).Owner.GetBelow<Button>().First(static b => b.Owner.Name == "Close"));
        Menu.MenuSystem.CloseAll();
        Game.Run(1);
        var openedWindows = new List<string?>();
        foreach (var place in (Vector2[])[CenterOf(InGameUIController.Instance!.MenuButton!), menu, settings, languages])
        {
            Game.Tap(place);
            // The fourth tap hits the Close button of the languages, after which no window is
            // left, hence the null at the end of the expected list.
            openedWindows.Add(Menu.MenuSystem.CurrentWindow?.ID);
            Game.Run(between);
        }
        Assert.Equal([WindowIDs.MENU_WINDOW_ID, WindowIDs.SETTINGS_WINDOW_ID, WindowIDs.LANGUAGES_WINDOW_ID, null], openedWindows);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(8)]
    [InlineData(15)]
    public void No_click_is_lost_even_at_15_clicks_a_second(int clicksPerSecond)
    {
        StartGame();
        var (pets, sold, steps) = (0, 0, 0);
        var neighbour = Neighbours[0];
        neighbour.State = CharacterState.Pet;
        neighbour.Begin(new RequestPet());
        CameraController.instance.SetStaticPosition(neighbour.Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        // Handlers are attached to all tap areas, but only those of the chosen neighbour count, so
        // a tap that lands on somebody else lowers the result.
        foreach (var area in Scenes.FindAll<TapArea>()) area.Tapped += _ =>
            pets += area.Owner.GetAbove<CharacterRequest>() == neighbour ? 1 : 0;
        // The position is computed anew for each tap, in case the neighbour moves.
        Press(() => neighbour.Owner.Transform.ToScreen(new Vector2(0, 0.4f)));

        ResourceBarObjectUI.OnClickResource += CountSale;
        foreach (var goods in (int[])[8, 16]) // the row has room for 8 goods, so 8 of the 16 goods wait for a free place
        {
            Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
            for (var i = 0; i < goods;
                i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
            Game.Run(3);
            Menu.MenuSystem.CloseAll();
            Game.Run(0.5f);
            var cards = Scenes.FindAll<ResourceBarObjectUI>().Select(static c => CenterOf(c)).ToArray();
            // All 8 taps go to the place that the middle card had at first. Each sale therefore
            // depends on another card having moved there in time.
            Press(() => cards[cards.Length / 2]);
        }
        ResourceBarObjectUI.OnClickResource -= CountSale;

        var arrow = Show<InventoryClothesUI>(WindowIDs.CLOTHES_INVENTORY_WINDOW_ID).Owner.GetBelow<Button>()
            .First(static b => b.IsReachable && b.Owner.GetBelow<Image>().Any(static i => i.Sprite?.Name == "icon-arrow-right"));
        arrow.Clicked += () => steps++;
        Press(() => CenterOf(arrow));
        // Each series has 8 taps. Goods are sold in two series, so 16 sales are expected although
        // 24 goods were delivered.
        Assert.Equal((8, 16, 8), (pets, sold, steps));

        void CountSale(ResourceBarObjectUI card) => sold++;

        void Press(Func<Vector2> at)
        {
            for (var press = 0; press < 8; press++)
            {
                Game.Tap(at());
                // The wait is a sixtieth of a second shorter than the interval, which leaves time
                // for the tap itself. At 15 clicks a second, it is 1/15 - 1/60 = 0.05 s.
                Game.Run(1f / clicksPerSecond - 1 / 60f);
            }
        }
    }

    private void StartGame()
    {
        // Open calls this method again after a restart. Removing the handler first keeps it from
        // being registered twice, and does nothing the first time.
        Control.Used -= _used.Add;
        Control.Used += _used.Add;
        if (Zelt.Instance == null) Game.Spawn(Popups.Place(new PopupNavigationController()).With(new Zelt()));
        Game.Run(2); // waits until the transition of leaves has ended
        Money.AddCoins(100_000);
        Money.AddGems(1000);
    }

    /// <returns>The name of a different control that was hit by the second click, or null.</returns>
    private string? DoubleClick(Control control, Vector2 part, float between)
    {
        var bounds = control.Owner.Transform.Bounds;
        var at = control.Owner.Transform.ToScreen(bounds.Min + part * bounds.Size);
        if (EventSystem.HitsAt(at).FirstOrDefault()?.GetAbove<Control>() != control) return null; // another control covers this place
        Game.Tap(at);
        Game.Run(between);
        _used.Clear();
        Game.Tap(at);
        // This is read right after the second tap, before the following frames can change the
        // selection.
        var (other, world) = (_used.Find(c => c != control), EventSystem.Selected?.Get<TapArea>());
        Game.Run(0.6f);
        var clickedNeighbour = control.Owner.GetAbove<CharacterRequest>();
        // the second click may pet the same neighbour again
        if (clickedNeighbour != null && (other?.Owner ?? world?.Owner)?.GetAbove<CharacterRequest>() == clickedNeighbour) return null;
        return other != null ? NameOf("", other) : world?.Owner.Name;
    }

    /// <summary>Opens the window or popup again, or closes all windows to show the village. Restarts the game first if necessary.</summary>
    private IEnumerable<Control> Open(string id)
    {
        // Only a modal window or a pending tutorial may remain. Any other state flag survives the
        // mask, makes the result nonzero and leads to a restart.
        if (Loop.QuitRequested || Scenes.Active?.Name != MainGame.Name
            || (GameStates.Current & ~(GameState.Modal | GameState.TutorialPending)) != 0)
        {
            Restart();
            StartGame();
        }
        // Each question is destroyed and followed by a step, so that the next search no longer
        // finds it.
        while (Scenes.Find("Dialog") is { } question)
        {
            question.Destroy();
            Game.Step();
        }
        Menu.MenuSystem.CloseAll();
        // Windows still waiting in the queue could otherwise appear over the place that is opened
        // next.
        foreach (var window in Menu.menuWindows) Menu.MenuSystem.Dequeue(window);
        Zelt.PopUp!.CloseAll();
        Game.Run(0.2f);
        if (id == Village) return Scenes.FindAll<Control>();
        if (!_popups.TryGetValue(id, out var ask)) return Show<MenuWindow>(id).Owner.GetBelow<Control>();
        ask();
        Game.Run(1);
        return Scenes.FindAll<NavigationItem>().SelectMany(static q => q.Owner.GetBelow<Control>());
    }

    /// <summary>Returns a control that wasn't tried yet. Of several controls with the same name, only two are tried.</summary>
    private Control? Untried(string id, IEnumerable<Control> shown)
    {
        foreach (var control in shown)
        {
            // Unreachable controls are not remembered, so they can still be tried when they are
            // reachable on a later call.
            if (!control.IsReachable || !_tried.Add(control)) continue;
            var name = NameOf(id, control);
            _triedByName[name] = _triedByName.GetValueOrDefault(name) + 1;
            if (_triedByName[name] < 3) return control;
        }
        return null;
    }

    private static Vector2 CenterOf(Component part) => part.Owner.Transform.ToScreen(part.Owner.Transform.Bounds.Center);

    /// <summary>
    /// Parts that don't exist stay empty, but their slashes remain. Controls that differ only in
    /// their position get the same name.
    /// </summary>
    private static string NameOf(string window, Control control) => window + "/" + control.Owner.GetAbove<Canvas>()?.Owner.Name + "/"
        + control.Owner.Parent?.Name + "/" + control.Owner.Name + "/" + control.Owner.GetBelow<Label>().FirstOrDefault()?.Text;
}
