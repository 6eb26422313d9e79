namespace Fernhallow;

/// <summary>
/// Popups about privacy and age. They appear before the player plays for the first time. The answers can be changed later in the settings.
/// </summary>
internal static class PrivacyQuestions
{
    private const int TopSortingOrder = 940;

    /// <summary>Horizontal middle of the keypad for the age, which stands to the right of a picture.</summary>
    private const float KeysX = 246;

    /// <summary>Key of the text that says what this copy of the game reports. It depends on the services that have an address.</summary>
    private static string NoticeKey =>
        AnalyticsSender.IsOn ? "Privacy_Text" : ServiceAddresses.IsAnySet ? "Privacy_TextUncounted" : "Privacy_TextOffline";

    internal static void Add()
    {
        Resources.Register(new Template("Start/Privacy", Notice));
        Resources.Register(new Template("Start/Age", Age));
        Resources.Register(new Template(AdConsent.FormPath, Consent));
        Popups.Add("GDPR_OptOut", Reminder);
        Popups.Add("CCPA_OptOut", Reminder);
        Popups.Add("IOS14PopUp", static () => Popups.Confirm(
            Ui.Key("GDPR_Heading"), Ui.Key("GDPR_Body"), Ui.Key("Consent_No"), Ui.Key("Consent_Yes"), picture: Guarded(0.84f)));
    }

    private static SceneObject Notice()
    {
        GDPRPopUp? popup = null;
        SceneObject Sized(float width, float height) => Ui.Window(Ui.Key("Privacy_Title"), width, height, null,
            Ui.View(RectLayout.Row(1, height - 372, -52, 44, 44), Guarded()),
            Ui.Text(Ui.Key(NoticeKey), RectLayout.Row(0, 136, 164, 80, 80), 28),
            Ui.TextButton(Ui.Key("Privacy_Accept"), () => popup!.AcceptAndKill(), RectLayout.At(0.5f, 0, 320, 100, 0, 44))).Hidden();
        var (tall, wide) = (Sized(860, 900), Sized(1060, 740));
        popup = new GDPRPopUp { GDPRChildPortrait = tall, GDPRChildLandscape = wide };
        return Ui.Container("Privacy", RectLayout.Fill(), tall, wide).With(popup);
    }

    /// <summary>Picture of the village under a locked glass dome, with a fox and a rabbit as guards.</summary>
    private static SceneObject Guarded(float scale = 1) => Ui.Meadow(Ui.Container("Guarded", RectLayout.At(0.5f, 0, 720, 340),
        Ui.Image("figure-fox", RectLayout.At(0.5f, 0, 232, 290, -236, 8)),
        Ui.Image("figure-rabbit", RectLayout.At(0.5f, 0, 232, 290, 236, 8)),
        Ui.Image("privacy-globe", RectLayout.At(0.5f, 0, 310, 310, 0, 10))).Sized(scale));

    private static SceneObject Age()
    {
        var age = Ui.Text("", RectLayout.Fill(), 56, FontWeight.ExtraBold);
        var digits = Enumerable.Range(1, 9).Select(static i => Key($"{i}", (i - 1) % 3, (i - 1) / 3, ButtonStyle.Secondary))
            .Append(Key("0", 1, 3, ButtonStyle.Secondary)).ToArray();
        var back = Key("", 0, 3, ButtonStyle.Danger).Named("Back");
        back.Children.Add(Ui.Image("icon-erase", RectLayout.Center(66, 50, 0, 9)));
        var ok = Key(Ui.Key("GenericOk"), 2, 3, ButtonStyle.Primary);
        var window = Ui.Window(Ui.Key("Age_Title"), 1060, 800, null,
        [
            Birthday(RectLayout.At(0, 0.5f, 470, 656, 44, -14)),
            Ui.Text(Ui.Key("Age_Text"), RectLayout.Center(450, 44, KeysX, 306), 30),
            Ui.Text(Ui.Key("Age_Why"), RectLayout.Center(450, 34, KeysX, 270), 22),
            Ui.Inset(RectLayout.Center(260, 90, KeysX, 204), age),
            .. digits[..9],
            back, // before the 0, because Tab follows this order
            digits[9],
            ok,
        ]);
        return window.With(new AgeGateNumpad
        {
            ageText = age.Label(),
            numPadButtons = [.. digits.Select(static d => d.Button())],
            backButton = back.Button(),
            okButton = ok.Button(),
            agegateUI = window,
        });
    }

    /// <summary>Picture of two neighbours with a birthday cake.</summary>
    private static SceneObject Birthday(RectLayout rect) => Ui.View(rect, Ui.Meadow(
        Ui.Image("figure-squirrel", RectLayout.At(0.5f, 0, 240, 300, -108, 176)),
        Ui.Image("figure-hedgehog", RectLayout.At(0.5f, 0, 240, 300, 108, 176)),
        Ui.Image("privacy-cake", RectLayout.At(0.5f, 0, 300, 319, 0, 24))));

    private static SceneObject Consent()
    {
        SceneObject? form = null;
        SceneObject Answer(UiText words, bool agrees, ButtonStyle look) => Ui.TextButton(words, () =>
        {
            AdConsent.Answer(agrees);
            form!.Destroy();
        }, RectLayout.Center(330, 96), look);
        return form = Ui.Canvas("Consent", TopSortingOrder, Ui.Window(Ui.Key("GDPR_Heading"), 1060, 850, null,
            CinemaScenery.Small(asleep: false, y: 170),
            Ui.Text(Ui.Key("GDPR_Body"), RectLayout.Fill(80, 440, 80, 166), 28),
            Ui.Row(RectLayout.Row(0, 100, 54, 60, 60), 30,
                Answer(Ui.Key("Consent_No"), false, ButtonStyle.Secondary),
                Answer(Ui.Key("Consent_Yes"), true, ButtonStyle.Primary))).With(new FadeInWhenLoaded())).At(RectLayout.Fill())
                    .With(new BackKeyHandler
                    {
                        Pressed = () =>
                        {
                            if (AdConsent.IsObtained) form!.Destroy(); // without an earlier answer, the player has to choose one now
                        },
                    });
    }

    private static SceneObject Reminder() => Popups.Confirm(
        Ui.Key("Privacy_Title"), Ui.Key(NoticeKey), Ui.Key("GenericClose"), Ui.Key("GenericOk"), picture: Guarded(0.84f));

    private static SceneObject Key(UiText text, int column, int row, ButtonStyle look) =>
        Ui.TextButton(text, null, RectLayout.Center(124, 96, KeysX + column * 140 - 140, row * -106 + 72), look).Named(text.Text);
}
