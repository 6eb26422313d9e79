/*
 * Plays through the menu as a player would, on the village that VillageGame sets up. Taps are sent
 * to places on the screen and game time is run on, then Shown tells which window is current. The
 * helpers at the end find a button by its text or its name and pass it to the one Tap that does
 * the work. Each test first runs two seconds, so that the opening transition no longer stands in
 * the way.
 */
namespace Fernhallow.Tests;

public sealed class MenuTests : VillageGame
{
    [Fact]
    public void Only_the_settings_and_the_window_for_codes_lead_back_to_the_menu()
    {
        Game.Run(2); // waits for the end of the leaf transition
        var menu = Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        foreach (var (cell, window) in menu.Entries.Where(static e => e.Cell.Active))
        {
            Tap(cell.Button());
            Assert.Equal(window, Shown());
            TapCross();
            var leadsBack = window is WindowIDs.SETTINGS_WINDOW_ID or WindowIDs.SAFECODES_WINDOW_ID;
            // Null means that the cross led straight back to the village. The menu must then be
            // opened again, or the next cell could not be tapped.
            Assert.Equal(leadsBack ? WindowIDs.MENU_WINDOW_ID : null, Shown());
            if (Shown() == null) Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        }
        TapCross();
        Assert.Null(Shown());
    }

    [Fact]
    public void A_tap_outside_closes_the_menu_but_only_shakes_the_close_button_of_other_windows()
    {
        Game.Run(2);
        var beside = new Vector2(60, Screen.Height - 60);
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Game.Run(1);
        Game.Tap(beside);
        // Short enough to catch the close button in the middle of its shake, while its angle is
        // not zero.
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
    public void From_the_clothes_store_the_player_returns_to_the_wardrobe_and_to_the_village()
    {
        Game.Run(2);
        var menu = Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        Tap(menu.Entries.First(static e => e.Window == WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID).Cell.Button());
        ((CharCustomatizationUI)Menu.MenuSystem.CurrentWindow!).OpenClothesStore();
        Game.Run(1);
        var windows = new List<string?> { Shown() };
        // The limit of nine ends the loop if windows lead back to each other in a circle; the
        // comparison below then fails instead of the test hanging.
        while (windows[^1] != null && windows.Count < 9)
        {
            TapCross();
            windows.Add(Shown());
        }
        Assert.Equal([WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, null], windows);
    }

    [Fact]
    public void A_double_click_on_the_quit_button_opens_the_question_but_does_not_answer_it()
    {
        Game.Run(2);
        var menu = Show<MenuUI>(WindowIDs.MENU_WINDOW_ID);
        var place = menu.LeaveButton.Owner.Transform;
        // Fractions of the button's width: one place near its left edge and one near its right,
        // both at half its height. The second tap comes 0.2 seconds after the first on the same
        // spot, where the question may already be, and must neither leave nor stay.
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
        // A single tap followed by the answer does quit, which shows that the checks above did not
        // pass merely because quitting never works.
        Tap(menu.LeaveButton);
        Tap("Leave");
        Assert.True(Loop.QuitRequested);
    }

    [Fact]
    public void Escape_asks_whether_to_quit_even_during_the_animation_of_a_new_building()
    {
        Game.Run(2);
        Money.AddCoins(100);
        Buy("lumberjack.building");
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.Run(0.3f);
        // Proves that the animation is still going on when Escape is pressed; without this the
        // test could pass after its end.
        Assert.True(SpawnBuildingParticlesManager.Instance.CurrentBuilding.Alive());
        Game.Press(Key.Escape);
        Game.Run(0.5f);
        Assert.Equal(WindowIDs.QUIT_GAME_WINDOW_ID, Shown());
    }

    private static string? Shown() => Menu.MenuSystem.CurrentWindow?.ID;

    /// <summary>
    /// Looks only below the current window, and First throws if no button there carries the text,
    /// so a missing button fails the test.
    /// </summary>
    private void Tap(string text) => Tap(Menu.MenuSystem.CurrentWindow!.Owner.GetBelow<Button>()
        .First(b => b.Owner.GetBelow<Label>().Any(l => l.Text == text)));

    private static Button Cross() => Menu.MenuSystem.CurrentWindow!.Owner.GetBelow<Button>().First(static b => b.Owner.Name == "Close");

    private void TapCross() => Tap(Cross());

    /// <summary>
    /// Taps the middle of the button on the screen instead of calling its handler, so a button that
    /// is covered or out of reach is noticed. The second afterwards lets windows change before
    /// Shown is asked.
    /// </summary>
    private void Tap(Button button)
    {
        var place = button.Owner.Transform;
        Game.Tap(place.ToScreen(place.Bounds.Center));
        Game.Run(1);
    }
}
