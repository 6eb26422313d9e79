/*
 * Holds the templates for three questions at the start: privacy, age and consent to advertising.
 * Each builds its window anew when it is composed and keeps its variables to itself. Privacy and
 * age leave the work to a component that gets the finished parts, while consent reports to
 * AdConsent directly and then removes its form.
 */
namespace Fernhallow;

public static partial class Splash
{
    private const int OverAll = 940;

    private static readonly Template _privacy = new("Start/Privacy", static () =>
    {
        // Empty while the notices are built, because the accept button needs the popup and the
        // popup needs the notices. The button reads it only when pressed.
        GDPRPopUp? popup = null;
        SceneObject Notice(float width, float height) => Ui.Window(Ui.Key("Privacy_Title"), width, height, null,
            Ui.Picture("figure-fox-preview", RectLayout.At(0.5f, 1, 190, 190, 0, -64)),
            Ui.Text(Ui.Key("Privacy_Text"), RectLayout.Fill(80, 226, 80, 166), 28),
            Ui.TextButton(Ui.Key("Privacy_Accept"), () => popup!.AcceptAndKill(), RectLayout.At(0.5f, 0, 320, 100, 0, 50))).Hidden();
        // The same notice in two sizes, both hidden at first; the popup holds one for upright and
        // one for wide screens.
        var (tall, wide) = (Notice(860, 900), Notice(1060, 640));
        popup = new GDPRPopUp { GDPRChildPortrait = tall, GDPRChildLandscape = wide };
        return Ui.Area("Privacy", RectLayout.Fill(), tall, wide).With(popup);
    });

    private static readonly Template _age = new("Start/Age", static () =>
    {
        var age = Ui.Text("", RectLayout.Fill(), 56, FontWeight.ExtraBold);
        SceneObject Key(string digit, int column, int row) => Ui.TextButton(digit, null, RectLayout.Center(124, 96, column * 140 - 140, row * -106 + 50), UiLook.Secondary).Named(digit);
        // Key 5 has column 4 % 3 = 1 and row 4 / 3 = 1, so it sits at (0, -56). The 0 goes below
        // at (0, -268), between back and OK. It is also last in the array, so index 0 is the digit
        // 1 and index 9 the digit 0.
        var digits = Enumerable.Range(1, 9).Select(i => Key($"{i}", (i - 1) % 3, (i - 1) / 3)).Append(Key("0", 1, 3)).ToArray();
        var (back, ok) = (Ui.TextButton("←", null, RectLayout.Center(124, 96, -140, -268), UiLook.Danger), Ui.TextButton(Ui.Key("GenericOk"), null, RectLayout.Center(124, 96, 140, -268)));
        var window = Ui.Window(Ui.Key("Age_Title"), 620, 800, null,
            [Ui.Text(Ui.Key("Age_Text"), RectLayout.Row(1, 70, -74, 60, 60), 30), Ui.Inset(RectLayout.Center(260, 90, 0, 182), age), .. digits, back, ok]);
        return window.With(new AgeGateNumpad { ageText = age.Label(), numPadButtons = [.. digits.Select(static d => d.Button())], backButton = back.Button(), okButton = ok.Button(), agegateUI = window });
    });

    private static readonly Template _consent = new(AdConsent.FormPath, static () =>
    {
        SceneObject? form = null;
        SceneObject Answer(string key, bool agrees, UiLook look) => Ui.TextButton(Ui.Key(key), () =>
        {
            // The answer is given before the form is destroyed, and both buttons end this way, so
            // the question can't stay open after a choice.
            AdConsent.Answer(agrees);
            form!.Destroy();
        }, RectLayout.Center(330, 96), look);
        // Assigned and returned at once, so that the buttons inside can reach the whole canvas and
        // not only their window.
        return form = Ui.Canvas("Consent", OverAll, Ui.Window(Ui.Key("Consent_Title"), 1060, 640, null,
            Ui.Picture("icon-video", RectLayout.At(0.5f, 1, 150, 150, 0, -76)),
            Ui.Text(Ui.Key("Consent_Text"), RectLayout.Fill(80, 210, 80, 166), 28),
            Ui.Row(RectLayout.Row(0, 100, 54, 60, 60), 30, Answer("Consent_No", false, UiLook.Secondary), Answer("Consent_Yes", true, UiLook.Primary)))).At(RectLayout.Fill());
    });
}
