namespace Fernhallow.Tests;

public sealed class MenuTests : VillageGame
{
    [Fact]
    public void From_the_settings_and_the_red_door_one_comes_back_to_the_menu_and_from_the_others_to_the_village()
    {
        Game.Run(2); // the leaves have gone
        var menu = Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        foreach (var (cell, window) in menu.Entries.Where(static e => e.Cell.Active))
        {
            Tap(cell.Button());
            Assert.Equal(window, Shown());
            TapCross();
            var leadsBack = window is WindowIDs.SETTINGS_WINDOW_ID or WindowIDs.SAFECODES_WINDOW_ID;
            Assert.Equal(leadsBack ? WindowIDs.MENU_WINDOW_ID : null, Shown());
            if (Shown() == null) Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        }
        TapCross();
        Assert.Null(Shown());
    }

    [Fact]
    public void A_tap_beside_the_menu_closes_it_and_beside_another_window_its_cross_stirs()
    {
        Game.Run(2);
        var beside = new Vector2(60, Screen.Height - 60);
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Game.Run(1);
        Game.Tap(beside);
        Game.Run(0.15f);
        Assert.Equal(WindowIDs.SETTINGS_WINDOW_ID, Shown());
        Assert.NotEqual(0, Cross().Owner.Transform.Angle);
        TapCross();
        Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        Game.Run(1);
        Game.Tap(beside);
        Game.Run(1);
        Assert.Null(Shown());
    }

    [Fact]
    public void From_the_wardrobe_s_shop_one_comes_back_before_the_mirror_and_then_to_the_village()
    {
        Game.Run(2);
        var menu = Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        Tap(menu.Entries.First(static e => e.Window == WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID).Cell.Button());
        ((CharCustomatizationUI)Menu.MenuSystem.CurrentWindow!).OpenClothesStore();
        Game.Run(1);
        var way = new List<string?> { Shown() };
        while (way[^1] != null && way.Count < 9)
        {
            TapCross();
            way.Add(Shown());
        }
        Assert.Equal([WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, null], way);
    }

    [Fact]
    public void The_mouse_finds_a_way_out_of_the_game_and_a_double_click_doesn_t_take_it()
    {
        Game.Run(2);
        var menu = Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        var place = menu.LeaveButton.Owner.Transform;
        foreach (var x in (float[])[0.1f, 0.9f])
        {
            var at = place.ToScreen(place.Bounds.Min + new Vector2(x, 0.5f) * place.Bounds.Size);
            Game.Tap(at);
            Game.Run(0.2f);
            Game.Tap(at);
            Game.Run(1);
            Assert.False(Loop.QuitRequested);
            Assert.Equal(WindowIDs.QUIT_GAME_WINDOW_ID, Shown());
            Tap("Stay");
            Assert.Null(Shown());
            Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
            Game.Run(1);
        }
        Tap(menu.LeaveButton);
        Tap("Leave");
        Assert.True(Loop.QuitRequested);
    }

    [Fact]
    public void The_back_key_asks_whether_to_leave_also_while_a_house_grows()
    {
        Game.Run(2);
        Money.AddCoins(100);
        Buy("lumberjack.building");
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.Run(0.3f);
        Assert.True(SpawnBuildingParticlesManager.Instance.CurrentBuilding.Alive());
        Game.Press(Key.Escape);
        Game.Run(0.5f);
        Assert.Equal(WindowIDs.QUIT_GAME_WINDOW_ID, Shown());
    }

    private static string? Shown() => Menu.MenuSystem.CurrentWindow?.ID;

    private void Tap(string words) => Tap(Menu.MenuSystem.CurrentWindow!.Owner.GetBelow<Button>()
        .First(b => b.Owner.GetBelow<Label>().Any(l => l.Text == words)));

    private static Button Cross() => Menu.MenuSystem.CurrentWindow!.Owner.GetBelow<Button>().First(static b => b.Owner.Name == "Close");

    private void TapCross() => Tap(Cross());

    private void Tap(Button button)
    {
        var place = button.Owner.Transform;
        Game.Tap(place.ToScreen(place.Bounds.Center));
        Game.Run(1);
    }
}
