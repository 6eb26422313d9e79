/*
 * Registers two popups by the methods that compose them, so that registration itself builds
 * nothing. ContactHelp loads the warning under the name OutAppMessage, looks for a component of
 * that type, which Leaving attaches, and then sets its texts and the action for accepting.
 */
namespace Fernhallow;

/// <summary>Composes the popup that asks for a rating, and the one that warns before a mail opens outside the game.</summary>
internal static class SupportPopups
{
    /// <summary>
    /// Higher than the orders of the help window (130) and the quit window (200).
    /// </summary>
    private const int TopSortingOrder = 940;

    internal static void Add()
    {
        Popups.Add("RateUsPopup", Rate);
        Popups.Add("OutAppMessage", Leaving);
    }

    private static SceneObject Leaving()
    {
        var stay = Popups.Button(Ui.Key("OutApp_Stay"), ButtonStyle.Secondary);
        // Has no action here, because OutAppMessage replaces this button's listeners whenever its
        // message is set.
        var go = Ui.TextButton(Ui.Key("OutApp_Go"), null, RectLayout.Center(310, 92));
        var notice =
            Ui.Question(HelpWindow.ComposePostman(0.82f, -14, house: 62), Ui.Key("OutApp_Title"), Ui.Key("OutApp_Text"), null, stay, go);
        var message = new OutAppMessage
        {
            title = notice.Part("Panel/Ribbon/Title").Label(),
            message = notice.Part("Panel/Text").Label(),
            acceptButton = go.Button(),
            closeButtons = [stay.Button()],
        };
        return Ui.Canvas("Leaving", TopSortingOrder, notice).With(message);
    }

    private static SceneObject Rate()
    {
        var never = Popups.Button(Ui.Key("Rate_Never"), ButtonStyle.Secondary);
        var later = Popups.Button(Ui.Key("Rate_Later"), ButtonStyle.Secondary);
        var now = Popups.Button(Ui.Key("Rate_Now"), ButtonStyle.Primary);
        var popup = new RateMeUI
        {
            DontShowAgainButton = never.Button(),
            RemindMeLaterButton = later.Button(),
            RateItButton = now.Button(),
        };
        string[] neighbours = ["figure-hedgehog", "figure-squirrel", "figure-rabbit", "figure-bear"];
        // The four figures stand 160 apart, at -240, -80, 80 and 240. The outer two (i = 0 and 3)
        // are at height 26, the inner two at 6.
        var meadow = Ui.Meadow(neighbours.Select(static (n, i) =>
            Ui.Image(n, RectLayout.At(0.5f, 0, 184, 230, (i - 1.5f) * 160, i % 3 == 0 ? 26 : 6))));
        return Popups.Popup(popup, Ui.Question(meadow, Ui.Key("Rate_Title"), Ui.Key("Rate_Text"), popup.OnCloseButton, never, later, now));
    }
}
