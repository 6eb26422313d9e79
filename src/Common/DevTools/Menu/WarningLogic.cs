/*
 * Shows a question over a darkened screen with up to two buttons. Compose builds it hidden, and
 * ShowWarning makes it visible. The handlers on the two buttons last for one showing: SetCallBacks
 * replaces them, ShowWarning adds the closing, and CloseWarning removes them all. A second showing
 * therefore needs SetCallBacks again, or its buttons will only close it.
 */
namespace Fernhallow;

/// <summary>
/// A message within the testers' menu. Call <see cref="SetTexts"/> first, then <see cref="SetCallBacks"/>, then <see cref="ShowWarning"/>.
/// </summary>
public sealed class WarningLogic : Component
{
    public required Label message { get; init; }
    public required Button yes { get; init; }
    public required Button no { get; init; }

    internal static WarningLogic Compose()
    {
        var text = DevUi.Text("", RectLayout.Fill(24, 16, 24, 70), 22);
        (text.Label().Wrap, text.Label().Align) = (true, TextAlign.Center);
        var yes = DevUi.Button("", null, RectLayout.At(1, 0, 150, 42, -20, 18), isMain: true);
        var no = DevUi.Button("", null, RectLayout.At(0, 0, 150, 42, 20, 18));
        var warning = new WarningLogic { message = text.Label(), yes = yes.Button(), no = no.Button() };
        var box = Ui.Container("Box", RectLayout.Center(640, 220), text, yes, no).With(new Image { Tint = Color.White });
        _ = Ui.Container("Warning", RectLayout.Fill(), box).With(new Image { Tint = DevUi.Ink.Fade(0.5f) }, warning).Hidden();
        return warning;
    }

    /// <summary>Sets the message and the labels of the buttons. A button without a label is hidden.</summary>
    public void SetTexts(string message, string option1 = "", string option2 = "")
    {
        this.message.Text = message;
        foreach (var (button, text) in ((Button, string)[])[(yes, option1), (no, option2)])
        {
            // With both labels left out, neither button is visible, so calling code has to end the
            // message with CloseWarning.
            button.Owner.Active = text.Length > 0;
            button.Owner.Label().Text = text;
        }
    }

    public void SetCallBacks(Action yesAction, Action? noAction = null)
    {
        // Without this, actions left from a warning that was set up but not closed would run too.
        ClearHandlers();
        yes.Clicked += yesAction;
        if (noAction != null) no.Clicked += noAction;
    }

    public void ShowWarning()
    {
        // Added for both buttons, so "no" closes the warning even when it has no action of its
        // own.
        yes.Clicked += CloseWarning;
        no.Clicked += CloseWarning;
        Owner.Active = true;
    }

    public void CloseWarning()
    {
        Owner.Active = false;
        ClearHandlers();
    }

    private void ClearHandlers()
    {
        yes.ClearListeners();
        no.ClearListeners();
    }
}
