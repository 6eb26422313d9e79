/*
 * Registers the popups as templates under the paths by which Resources finds them, and composes
 * each from a question window and the component that runs it. Most go through Confirm; Rate has
 * three buttons, and Notification builds on Alert. The buttons are made without an action of their
 * own and handed to the component's fields, and Popup finally joins component, window and the
 * shared animation.
 */
namespace Fernhallow;

/// <summary>What may be asked over any scene.</summary>
internal static class Popups
{
    /// <summary>
    /// Far above the 0 that the scenes give their own canvases.
    /// </summary>
    private const int Order = 800;

    internal static void Register()
    {
        Resources.Register(new Template("Popups/AppExitPopup", Exit));
        Resources.Register(new Template("Popups/RateUsPopup", Rate));
        // Two paths lead to the same question, so either name can be asked for.
        foreach (var name in (string[])["GDPR_OptOut", "CCPA_OptOut"]) Resources.Register(new Template("Popups/" + name, Privacy));
        Resources.Register(new Template("Popups/AlertPopup", static () => Alert(new AlertPopup())));
        Resources.Register(new Template("Popups/NotificationPopup", Notification));
        Resources.Register(new Template("Popups/OutAppMessage", LeaveForMail));
    }

    /// <summary>Where popups appear.</summary>
    internal static SceneObject Place(PopupNavigationController popups) => Ui.Canvas("Popups", Order).With(popups);

    /// <summary>For scenes that have no windows, such as the first ones.</summary>
    private static SceneObject Exit() => Confirm("Quit_Title", "Quit_Text", "Quit_Stay", "Quit_Leave", UiLook.Danger);

    private static SceneObject LeaveForMail() => Confirm("OutApp_Title", "OutApp_Text", "OutApp_Stay", "OutApp_Go", UiLook.Primary);

    private static SceneObject Confirm(string title, string text, string no, string yes, UiLook look)
    {
        // Made before the window because the same two buttons are needed twice, in the popup's
        // fields and in the question.
        var (cancel, accept) = (Button(no, UiLook.Secondary), Button(yes, look));
        return Popup(new ConfirmationPopup { _acceptButton = accept.Button(), _cancelButton = cancel.Button() }, Ui.Question(Ui.Key(title), Ui.Key(text), null, cancel, accept));
    }

    private static SceneObject Rate()
    {
        var (never, later, now) = (Button("Rate_Never", UiLook.Secondary), Button("Rate_Later", UiLook.Secondary), Button("Rate_Now", UiLook.Primary));
        // The popup has to exist before the window, whose closing action is the popup's own
        // OnCloseButton.
        var popup = new RateMeUI { DontShowAgainButton = never.Button(), RemindMeLaterButton = later.Button(), RateItButton = now.Button() };
        var question = Ui.Question(Ui.Key("Rate_Title"), Ui.Key("Rate_Text"), popup.OnCloseButton, never, later, now);
        return Popup(popup, question);
    }

    private static SceneObject Privacy() => Confirm("Privacy_Title", "Privacy_Text", "GenericClose", "GenericOk", UiLook.Primary);

    /// <summary>Title and message are set by whoever opens it.</summary>
    private static SceneObject Alert(AlertPopup popup)
    {
        var ok = Button("GenericOk", UiLook.Primary);
        var window = Ui.Question(" ", "", null, ok);
        // The labels are found by the names "Panel", "Ribbon" and "Text" that Ui.Question gives
        // its parts. Renaming one there breaks this at the moment the popup is composed, not when
        // compiling.
        var panel = window.Child("Panel")!;
        (popup._acceptButton, popup.title, popup.message) = (ok.Button(), panel.Child("Ribbon")!.Label(), panel.Child("Text")!.Label());
        return Popup(popup, window);
    }

    private static SceneObject Notification()
    {
        // Passed to Alert as an AlertPopup, which fills in button, title and message; only the
        // icon is added here. It starts without a picture, and iconRenderer is the way to set one.
        var popup = new NotificationPopup();
        var window = Alert(popup);
        var icon = Ui.Picture(default(Picture), RectLayout.At(0, 0.5f, 110, 110, 56, 20));
        popup.iconRenderer = icon.Get<Image>();
        window.Child("Panel")!.Children.Add(icon);
        return window;
    }

    private static SceneObject Button(string key, UiLook look) => Ui.TextButton(Ui.Key(key), null, RectLayout.Center(220, 92), look);

    private static SceneObject Popup(NavigationItem popup, SceneObject window) =>
        window.With(popup, new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Popup") });
}
