namespace Fernhallow;

/// <summary>Builds the buttons that offer coins or gems for watching an ad.</summary>
internal static class FreeAdButtons
{
    /// <param name="isFromGemStore">Whether the button is in the gem store. The coins then fly to the counter of that store.</param>
    internal static SceneObject Coins(RectLayout rect, bool isFromGemStore)
    {
        var offer = Compose("icon-coin", Resources.Load<FreeCoinsData>("FreeCoinsData")!.CoinsToGive, Ui.Key("Gems_FreeCoins"), rect);
        return offer.Button.Owner.With(new FreeCoinsButton
        {
            _IsFromGemStore = isFromGemStore,
            _Button = offer.Button,
            _RemainginAdsText = offer.Left,
            RefillText = offer.Refill,
            disableTimerText = offer.Timer,
            groupTexts = offer.Open,
            disableFilter = offer.Closed,
        });
    }

    internal static SceneObject Gems(RectLayout rect)
    {
        var offer = Compose("icon-gem", Resources.Load<FreeGemsData>("FreeGemsData")!.GemsToGive, Ui.Key("Gems_FreeGems"), rect);
        return offer.Button.Owner.With(new FreeGemsButton
        {
            _Button = offer.Button,
            _RemainginAdsText = offer.Left,
            RefillText = offer.Refill,
            disableTimerText = offer.Timer,
            groupTexts = offer.Open,
            disableFilter = offer.Closed,
        });
    }

    private static Offer Compose(string icon, int amount, UiText title, RectLayout rect)
    {
        var left = Ui.Text("", RectLayout.At(0, 0, 200, 28, 118, 30), 20, FontWeight.SemiBold, TextAlign.Left);
        var refill = Ui.Text("", RectLayout.At(0, 0, 198, 28, 167, 30), 20, FontWeight.SemiBold, TextAlign.Left);
        var timer = Ui.Text("", RectLayout.Fill(84, 12, 14, 56), 21, align: TextAlign.Left);
        var caption = Ui.Text(title, RectLayout.Fill(84, 12, 14, 56), 23, FontWeight.ExtraBold, TextAlign.Left);
        var open = Ui.Container("Offer", RectLayout.Fill(), caption);
        var closed = Ui.Container("Empty", RectLayout.Fill(), timer).Hidden();
        var button = Ui.TextButton("", null, rect, ButtonStyle.Secondary)
            .Holding(Ui.Image(icon, RectLayout.At(0, 0.5f, 60, 60, 18, 8)),
                Ui.Heading($"+{Numbers.Format(amount)}", RectLayout.At(0, 0, 84, 30, 6, 18), 23), open, closed,
                Ui.Image("icon-video", RectLayout.At(0, 0, 28, 28, 84, 30)), left, refill);
        return new Offer(button.Button(), left.Label(), refill.Label(), timer.Label(), open, closed);
    }

    /// <summary>Parts of a button that offers a reward for watching an ad.</summary>
    /// <param name="Left">Number of ads that are left.</param>
    /// <param name="Refill">Time at which new ads become available. Visible while there are ads left.</param>
    /// <param name="Timer">Remaining time until new ads become available. Visible when no ads are left.</param>
    private sealed record Offer(Button Button, Label Left, Label Refill, Label Timer, SceneObject Open, SceneObject Closed);
}
