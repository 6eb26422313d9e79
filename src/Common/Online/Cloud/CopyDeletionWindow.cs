/*
 * Both the button and the password field lead to the local Delete, which passes the typed values
 * to CopyDeletion.Delete. That call either ends by hiding the window or returns a text for the red
 * label, and the player can then try again. The controls hold the only state: a button that isn't
 * interactable means that a request is running.
 */
namespace Fernhallow;

/// <summary>
/// Composes the window in which a player deletes the cloud copy after signing out, while the online services are stopped
/// (<see cref="CopyDeletion"/>).
/// </summary>
internal static class CopyDeletionWindow
{
    internal const string Id = "CopyDeletion";

    private const float Middle = 176;
    private const float FieldWidth = 660;

    internal static SceneObject Compose()
    {
        var (email, password) = (Field("Account_Email", 66, TextInputKind.Email), Field("Account_Password", -26, TextInputKind.Password));
        var (emailField, passwordField) = (email.Get<InputField>()!, password.Get<InputField>()!);
        var message = Ui.Text("", RectLayout.Center(FieldWidth, 64, Middle, -106), 25);
        message.Label().Tint = Color.Hex("#A63A2C");
        var delete = Ui.TextButton(Ui.Key("Cloud_Delete"), null, RectLayout.Center(360, 92, Middle, -198), ButtonStyle.Danger);
        Spinner.AddTo(delete);
        delete.Button().Clicked += Delete;
        passwordField.Submitted += _ => Delete();
        var window = new MenuWindow { HoldsUnsavedWork = true };
        // Clearing at both ends means that a typed password doesn't stay in the hidden window. It
        // also enables the button again, which stays disabled after a successful deletion.
        window.OnStartShowAnimation += Clear;
        window.OnStartHideAnimation += Clear;
        return Ui.WindowCanvas(window, Id, Ui.Window(Ui.Key("Cloud_Delete"), 1160, 640, Ui.GoBack,
            Dialogs.ComposeOwl(500),
            Ui.Text(Ui.Key("Cloud_DeleteFor"), RectLayout.Center(FieldWidth, 104, Middle, 168), 26),
            email, password, message, delete), order: 135);

        void Clear()
        {
            (emailField.Value, passwordField.Value, message.Label().Text) = ("", "", "");
            delete.Button().Interactable = true;
        }

        void Delete()
        {
            // Submitting the password field gets here without the button, so a second submit
            // during a request has to be stopped here.
            if (!delete.Button().Interactable) return;
            delete.Button().Interactable = false;
            message.Label().Text = "";
            CopyDeletion.Delete(emailField.Value, passwordField.Value, static () => MenuController.Instance.HideWindow(Id), reason =>
            {
                message.Label().Text = reason;
                delete.Button().Interactable = true;
            });
        }
    }

    private static SceneObject Field(string hint, float y, TextInputKind kind) =>
        Ui.Field(Ui.Key(hint), static _ => { }, RectLayout.Center(FieldWidth, 78, Middle, y), kind, 120);
}
