namespace Fernhallow;

/// <summary>Composes the window for mails to the support, with a button for each topic, the address and the player's ID.</summary>
internal static class HelpWindow
{
    internal const string Id = "Help";

    /// <summary>Horizontal middle of the texts, which stand to the right of a picture.</summary>
    private const float Middle = 186;

    internal static SceneObject Compose()
    {
        var address = Ui.Text("", Line(34, 108), 24, FontWeight.ExtraBold);
        var id = Ui.Text("", Line(26, 70), 18);
        var version = Ui.Text("", Line(26, 40), 18);
        var contact = new ContactHelp { mailTitle = address.Label(), userIDText = id.Label(), gameVersionText = version.Label() };
        SceneObject TopicButton(string words, EInquiryHelp inquiry) => Ui.TextButton(Ui.Key(words), () =>
        {
            contact.SetInquiry(inquiry);
            contact.SendEmail();
        }, RectLayout.Center(352, 92), ButtonStyle.Secondary);
        static SceneObject Row(float y, params SceneObject[] topics) => Ui.Row(RectLayout.Center(740, 92, Middle, y), 20, topics);
        var purchase = TopicButton("Help_Purchase", EInquiryHelp.Purchase);
        var window = new MenuWindow();
        window.OnStartShowAnimation += () =>
        {
            contact.Refresh();
            purchase.Active = ZVAnalyticsAdapter.Catalogue.Count > 0; // empty if nothing costs real money
        };
        return Ui.WindowCanvas(window, Id, Ui.Window(Ui.Key("Settings_Help"), 1200, 600, Ui.GoBack,
            Ui.View(RectLayout.At(0, 0.5f, 340, 456, 44, -16), ComposePostman()),
            Ui.Text(Ui.Key("Help_Text"), RectLayout.At(0.5f, 1, 740, 84, Middle, -76), 28),
            Row(60, TopicButton("Help_Bug", EInquiryHelp.Bug), TopicButton("Help_Suggestion", EInquiryHelp.Suggestion)),
            Row(-46, purchase, TopicButton("Help_Other", EInquiryHelp.Other)),
            address,
            id,
            version).With(contact), order: 130);
    }

    private static RectLayout Line(float height, float y) => RectLayout.At(0.5f, 0, 720, height, Middle, y);

    /// <summary>Picture of the owl with a letter in front of the post office.</summary>
    /// <param name="house">Height of the post office behind the owl. Wide pictures need a lower value, because they show less of the
    /// meadow.</param>
    internal static SceneObject ComposePostman(float scale = 1, float y = 0, float house = 108) =>
        Ui.Meadow(Ui.Container("Post", RectLayout.At(0.5f, 0, 340, 440, 0, y),
            Ui.Image("building-post-office", RectLayout.At(0.5f, 0, 253, 300, -34, house)),
            Ui.Image("figure-owl", RectLayout.At(0.5f, 0, 176, 220, 74, 34)),
            Ui.Image("tool-letter", RectLayout.At(0.5f, 0, 56, 56, 34, 76))).Sized(scale));
}
