/*
 * Taps twice on the menu's Settings button, at three different intervals, and checks that the
 * settings window is the only one showing afterwards.
 */
namespace Fernhallow.Tests;

public sealed class DoubleClickTests : VillageGame
{
    [Theory]
    [InlineData(0)]
    [InlineData(0.15f)]
    [InlineData(0.3f)]
    public void A_double_click_on_the_settings_opens_nothing_that_lies_in_them(float between)
    {
        Game.Run(2); // the leaves have gone
        Show<MenuWindow>(WindowIDs.MENU_WINDOW_ID);
        var button = Scenes.FindAll<Button>().First(static b => b.Owner.GetBelow<Label>().Any(static l => l.Text == "Settings"))
            .Owner.Transform;
        // The place is worked out before the first tap, so the second tap hits the same point even
        // when the button is covered by then.
        var place = button.ToScreen(button.Bounds.Center);
        Game.Tap(place);
        Game.Run(between);
        Game.Tap(place);
        Game.Run(1);
        Assert.Equal(WindowIDs.SETTINGS_WINDOW_ID, Assert.Single(Menu.menuWindows, Menu.MenuSystem.IsShowingWindow).ID);
    }
}
