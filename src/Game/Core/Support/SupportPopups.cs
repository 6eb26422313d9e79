/*
 * Registers two popups by name: the rating question, whose content Rate builds, and a confirmation
 * with a way to stay and a way to go. Add has to run before either name is asked for.
 */
namespace Fernhallow.Core;

/// <summary>Asks how the game is liked, and warns before a mail takes the player out of it.</summary>
internal static class SupportPopups
{
    internal static void Add()
    {
        Popups.Add("RateUsPopup", Rate);
        Popups.Add("OutAppMessage", static () =>
            Popups.Confirm(Ui.Key("OutApp_Title"), Ui.Key("OutApp_Text"), Ui.Key("OutApp_Stay"), Ui.Key("OutApp_Go")));
    }

    private static SceneObject Rate()
    {
        var never = Popups.Button(Ui.Key("Rate_Never"), UiLook.Secondary);
        var later = Popups.Button(Ui.Key("Rate_Later"), UiLook.Secondary);
        var now = Popups.Button(Ui.Key("Rate_Now"), UiLook.Primary);
        // The buttons are made first because the component refers to them; the same three objects
        // are then laid out in the question.
        var popup = new RateMeUI
        {
            DontShowAgainButton = never.Button(),
            RemindMeLaterButton = later.Button(),
            RateItButton = now.Button(),
        };
        return Popups.Popup(popup, Ui.Question(Ui.Key("Rate_Title"), Ui.Key("Rate_Text"), popup.OnCloseButton, never, later, now));
    }
}
