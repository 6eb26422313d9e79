/*
 * Lays out the question whether to change gems into coins and ties it to a ConfirmPurchaseUI. Both
 * amounts start empty and are filled by SetGemsToCoinsData.
 */
namespace Fernhallow.Economy;

/// <summary>Asks once more before gems are spent.</summary>
internal static class ConfirmPurchaseWindow
{
    internal static SceneObject Compose()
    {
        var gems = Ui.Text("", RectLayout.Center(110, 60, -120, 24), 38, FontWeight.ExtraBold);
        var coins = Ui.Text("", RectLayout.Center(150, 60, 186, 24), 38, FontWeight.ExtraBold);
        var no = Ui.TextButton(Ui.Key("GenericNo"), Ui.GoBack, RectLayout.Center(230, 92), UiLook.Danger);
        // Has no action here because ConfirmPurchaseUI adds its own in OnStarted.
        var yes = Ui.TextButton(Ui.Key("GenericYes"), null, RectLayout.Center(230, 92));
        var window = new ConfirmPurchaseUI { amountToPayText = gems.Label(), rewardText = coins.Label(), confirmButton = yes.Button() };
        // The order of 160 is above the 150 of the gem store, over which this question opens.
        return Ui.Hold(window, WindowIDs.CONFIRM_PURCHASE_WINDOW_ID, Ui.Window(Ui.Key("Confirm_Title"), 760, 440, Ui.GoBack,
            Ui.Picture("icon-gem", RectLayout.Center(72, 72, -208, 26)),
            gems,
            Ui.Picture("icon-arrow", RectLayout.Center(56, 56, -18, 26)).Turned(90),
            Ui.Picture("icon-coin", RectLayout.Center(72, 72, 76, 26)),
            coins,
            Ui.Row(RectLayout.Row(0, 100, 46, 60, 60), 30, no, yes)), order: 160);
    }
}
