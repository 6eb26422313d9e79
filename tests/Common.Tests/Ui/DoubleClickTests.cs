namespace Fernhallow.Tests;

public sealed class DoubleClickTests() : SettledVillage(3)
{
    private const string Village = "village";

    /// <summary>Parts of a control, and seconds between the clicks.</summary>
    private static readonly (Vector2 Part, float Between)[] _clicks =
        [(new(0.5f, 0.5f), 0), (new(0.2f, 0.5f), 0.1f), (new(0.8f, 0.5f), 0.2f), (new(0.5f, 0.25f), 0.35f), (new(0.5f, 0.75f), 0.45f)];

    private static readonly Dictionary<string, Action> _questions = new()
    {
        ["leave"] = static () => Zelt.PopUp!.AskToLeave(),
        ["privacy"] = static () => Zelt.PopUp!.GetGDPRPopup(),
        ["tracking"] = static () => Zelt.PopUp!.GetIOS14Popup(),
        ["rating"] = static () => Zelt.PopUp!.PushNavigationItem(Zelt.PopUp.GetPopup<NavigationItem>("RateUsPopup")!),
    };

    private readonly List<Control> _used = [];
    private readonly HashSet<Control> _tried = [];
    private readonly Dictionary<string, int> _alike = [];

    public override void Dispose()
    {
        Control.Used -= _used.Add;
        base.Dispose();
    }

    [Fact]
    public void A_double_click_presses_nothing_that_its_first_click_has_brought()
    {
        Dice.Seed(4); // somebody would like to be stroked
        foreach (var told in (string[])["No more areas to unlock", "UnlockedItemTasks"]) Game.Expect(told); // all windows open here
        var faults = new List<string>();
        StartGame();
        foreach (var id in (string[])[.. Menu.menuWindows.Select(static w => w.ID), Village, .. _questions.Keys])
        {
            while (Untried(id, Open(id)) is { } untried)
            {
                var (control, name) = ((Control?)untried, NameOf(id, untried));
                foreach (var (part, between) in _clicks)
                {
                    if (!control.Alive() || !control.IsReachable)
                    {
                        var shown = Open(id).Where(static c => c.IsReachable).ToArray(); // perhaps in a new village
                        control = shown.FirstOrDefault(c => c == control) ?? shown.FirstOrDefault(c => NameOf(id, c) == name);
                    }
                    if (control == null) break;
                    if (DoubleClick(control, part, between) is { } fault) faults.Add($"{name}, {between} s: {fault}");
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.InRange(_alike.Count, 100, 1000);
        Assert.Equal([], _questions.Keys.Append(Village).Except(_alike.Keys.Select(static tried => tried.Split('/')[0])));
    }

    /// <summary>On the way to its place a window is too small, and then too large.</summary>
    [Theory]
    [InlineData(0.12f)]
    [InlineData(0.2f)]
    [InlineData(0.25f)]
    public void Who_knows_the_way_waits_for_no_window(float between)
    {
        StartGame();
        var menu = PlaceOf(Show<MenuUI>(WindowIDs.MENU_WINDOW_ID).Entries.First(static e => e.Window == WindowIDs.SETTINGS_WINDOW_ID)
            .Cell.Button());
        var settings = PlaceOf(Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID).languageButton);
        var languages =
            PlaceOf(Show<MenuWindow>(WindowIDs.LANGUAGES_WINDOW_ID).Owner.GetBelow<Button>().First(static b => b.Owner.Name == "Close"));
        Menu.MenuSystem.CloseAll();
        Game.Run(1);
        var way = new List<string?>();
        foreach (var place in (Vector2[])[PlaceOf(InGameUIController.Instance!.MenuButton!), menu, settings, languages])
        {
            Game.Tap(place);
            way.Add(Menu.MenuSystem.CurrentWindow?.ID);
            Game.Run(between);
        }
        Assert.Equal([WindowIDs.MENU_WINDOW_ID, WindowIDs.SETTINGS_WINDOW_ID, WindowIDs.LANGUAGES_WINDOW_ID, null], way);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(8)]
    [InlineData(15)]
    public void Quick_hands_lose_no_press(int aSecond)
    {
        StartGame();
        var (strokes, sold, steps) = (0, 0, 0);
        var friend = Neighbours[0];
        friend.State = CharacterState.Pet;
        friend.Begin(new RequestPet());
        CameraController.instance.SetStaticPosition(friend.Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        foreach (var area in Scenes.FindAll<TapArea>()) area.Tapped += _ =>
            strokes += area.Owner.GetAbove<CharacterRequest>() == friend ? 1 : 0;
        Press(() => friend.Owner.Transform.ToScreen(new Vector2(0, 0.4f)));

        ResourceBarObjectUI.OnClickResource += Count;
        foreach (var goods in (int[])[8, 16]) // half of them wait for room
        {
            Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
            for (var i = 0; i < goods;
                i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
            Game.Run(3);
            Menu.MenuSystem.CloseAll();
            Game.Run(0.5f);
            var cards = Scenes.FindAll<ResourceBarObjectUI>().Select(static c => PlaceOf(c)).ToArray();
            Press(() => cards[cards.Length / 2]);
        }
        ResourceBarObjectUI.OnClickResource -= Count;

        var arrow = Show<InventoryClothesUI>(WindowIDs.CLOTHES_INVENTORY_WINDOW_ID).Owner.GetBelow<Button>()
            .First(static b => b.IsReachable && b.Owner.GetBelow<Image>().Any(static i => i.Sprite?.Name == "icon-arrow-right"));
        arrow.Clicked += () => steps++;
        Press(() => PlaceOf(arrow));
        Assert.Equal((8, 16, 8), (strokes, sold, steps));

        void Count(ResourceBarObjectUI card) => sold++;

        void Press(Func<Vector2> at)
        {
            for (var press = 0; press < 8; press++)
            {
                Game.Tap(at());
                Game.Run(1f / aSecond - 1 / 60f);
            }
        }
    }

    private void StartGame()
    {
        Control.Used -= _used.Add;
        Control.Used += _used.Add;
        if (Zelt.Instance == null) Game.Spawn(Popups.Place(new PopupNavigationController()).With(new Zelt()));
        Game.Run(2); // the leaves have gone
        Money.AddCoins(100_000);
        Money.AddGems(1000);
    }

    /// <returns>What the second click has pressed, though it was not there at the first one.</returns>
    private string? DoubleClick(Control control, Vector2 part, float between)
    {
        var box = control.Owner.Transform.Bounds;
        var at = control.Owner.Transform.ToScreen(box.Min + part * box.Size);
        if (EventSystem.HitsAt(at).FirstOrDefault()?.GetAbove<Control>() != control) return null; // something else lies there
        Game.Tap(at);
        Game.Run(between);
        _used.Clear();
        Game.Tap(at);
        var (other, world) = (_used.Find(c => c != control), EventSystem.Selected?.Get<TapArea>());
        Game.Run(0.6f);
        var stroked = control.Owner.GetAbove<CharacterRequest>();
        if (stroked != null && (other?.Owner ?? world?.Owner)?.GetAbove<CharacterRequest>() == stroked) return null; // and once more
        return other != null ? NameOf("", other) : world?.Owner.Name;
    }

    /// <summary>Opens a window or question anew, or shows the free village, whatever has happened.</summary>
    private IEnumerable<Control> Open(string id)
    {
        if (Loop.QuitRequested || Scenes.Active?.Name != MainGame.Name
            || (GameStates.Current & ~(GameState.Modal | GameState.TutorialPending)) != 0)
        {
            Restart();
            StartGame();
        }
        while (Scenes.Find("Dialog") is { } question)
        {
            question.Destroy();
            Game.Step();
        }
        Menu.MenuSystem.CloseAll();
        foreach (var window in Menu.menuWindows) Menu.MenuSystem.Dequeue(window);
        Zelt.PopUp!.CloseAll();
        Game.Run(0.2f);
        if (id == Village) return Scenes.FindAll<Control>();
        if (!_questions.TryGetValue(id, out var ask)) return Show<MenuWindow>(id).Owner.GetBelow<Control>();
        ask();
        Game.Run(1);
        return Scenes.FindAll<NavigationItem>().SelectMany(static q => q.Owner.GetBelow<Control>());
    }

    /// <summary>Of many alike two are enough.</summary>
    private Control? Untried(string id, IEnumerable<Control> shown)
    {
        foreach (var control in shown)
        {
            if (!control.IsReachable || !_tried.Add(control)) continue;
            var name = NameOf(id, control);
            _alike[name] = _alike.GetValueOrDefault(name) + 1;
            if (_alike[name] < 3) return control;
        }
        return null;
    }

    private static Vector2 PlaceOf(Component part) => part.Owner.Transform.ToScreen(part.Owner.Transform.Bounds.Center);

    private static string NameOf(string window, Control control) => window + "/" + control.Owner.GetAbove<Canvas>()?.Owner.Name + "/"
        + control.Owner.Parent?.Name + "/" + control.Owner.Name + "/" + control.Owner.GetBelow<Label>().FirstOrDefault()?.Text;
}
