/*
 * Builds the help window: an explanation, four buttons that each start a mail on one kind of
 * inquiry, and three lines of text. One ContactHelp serves them all; it holds the labels and is
 * attached to the window's content.
 */
namespace Fernhallow.Core;

/// <summary>What a mail to the support is about, who answers it, and the facts by which a player is found.</summary>
internal static class HelpWindow
{
    internal const string Id = "Help";

    internal static SceneObject Compose()
    {
        var address = Ui.Text("", RectLayout.Row(0, 34, 108, 60, 60), 24, FontWeight.ExtraBold);
        var id = Ui.Text("", RectLayout.Row(0, 26, 70, 60, 60), 18);
        var version = Ui.Text("", RectLayout.Row(0, 26, 40, 60, 60), 18);
        // The labels start empty; Refresh is hooked to the start of the show animation below, so
        // it runs on each showing.
        var contact = new ContactHelp { mailTitle = address.Label(), userIDText = id.Label(), gameVersionText = version.Label() };
        SceneObject Way(string words, EInquiryHelp inquiry, float x, float y) => Ui.TextButton(Ui.Key(words), () =>
        {
            // The inquiry is set first, as all four buttons share this contact.
            contact.SetInquiry(inquiry);
            contact.SendEmail();
        }, RectLayout.Center(370, 92, x, y), UiLook.Secondary);
        var window = new MenuWindow();
        window.OnStartShowAnimation += contact.Refresh;
        return Ui.Hold(window, Id, Ui.Window(Ui.Key("Settings_Help"), 900, 580, Ui.GoBack,
            Ui.Text(Ui.Key("Help_Text"), RectLayout.Row(1, 84, -70, 70, 70), 28),
            Way("Help_Bug", EInquiryHelp.Bug, -198, 60),
            Way("Help_Purchase", EInquiryHelp.Purchase, 198, 60),
            Way("Help_Suggestion", EInquiryHelp.Suggestion, -198, -46),
            Way("Help_Other", EInquiryHelp.Other, 198, -46),
            address,
            id,
            version).With(contact), order: 130);
    }
}
