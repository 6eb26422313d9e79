namespace Fernhallow;

/// <summary>Builds the window that shows an item and its price before the purchase.</summary>
internal static class ConfirmPurchaseWindow
{
    internal static SceneObject Compose()
    {
        var item = ItemTile.Compose(RectLayout.Center(288, 288, 0, 119));
        var coins = Ui.Image("icon-coin", RectLayout.Center(72, 72));
        var gems = Ui.Image("icon-gem", RectLayout.Center(72, 72));
        var price = Ui.Text("", RectLayout.Center(0, 70), 48, FontWeight.ExtraBold); // the text is as wide as the price
        var missing = Ui.Text("", RectLayout.Row(0, 70, 148, 50, 50), 24, FontWeight.SemiBold);
        var no = Ui.TextButton(Ui.Key("GenericNo"), Ui.GoBack, RectLayout.Center(230, 92), ButtonStyle.Danger);
        var yes = Ui.TextButton(Ui.Key("GenericYes"), null, RectLayout.Center(230, 92));
        var window = new ConfirmPurchaseUI
        {
            basicItemDisplay = item.Get<BasicItemDisplay>()!,
            coinsToPayIcon = coins,
            gemsToPayIcon = gems,
            amountToPayText = price.Label(),
            MissingMoneyText = missing.Label(),
            confirmButton = yes.Button(),
        };
        var question = Ui.Window(Ui.Key("Confirm_Title"), 700, 712, Ui.GoBack,
            item,
            Ui.Row(RectLayout.Center(400, 72, 0, -87), 14, Ui.Container("Currency", RectLayout.Center(72, 72), coins, gems), price),
            missing,
            Ui.Row(RectLayout.Row(0, 100, 46, 60, 60), 30, no, yes));
        // moves the question down, so that the title of the store stays visible
        question.Children[^1].Rect = RectLayout.Center(700, 712, 0, -111);
        return Ui.WindowCanvas(window, WindowIDs.CONFIRM_PURCHASE_WINDOW_ID, question, order: 160);
    }
}
