/*
 * Collects a name, an e-mail address and a password and passes them to the
 * EmailAuthenticationManager. The outcome comes back through events of the FirebaseManager, to
 * which OnEnabled subscribes. The create button also serves as a lock: it is disabled when a
 * request is sent, and enabled again by a failure, a cancellation, an error text or the next
 * opening of the panel.
 */
namespace Fernhallow;

/// <summary>The panel for creating an account.</summary>
public sealed class RegisterView : AccountPanel
{
    public required InputField displayNameField { get; init; }
    public required InputField emailField { get; init; }
    public required InputField passwordField { get; init; }
    public required Button createAccountButton { get; init; }
    public required Button backToLoginButton { get; init; }
    /// <summary>
    /// Looked up on first use and then kept, so the panel must already be below the controller's
    /// object.
    /// </summary>
    public AuthViewController authViewController => field ??= Owner.GetAbove<AuthViewController>()!;

    protected override void OnEnabled()
    {
        createAccountButton.Interactable = true;
        (emailField.Value, passwordField.Value) = ("", "");
        createAccountButton.Clicked += Create;
        passwordField.Submitted += OnSubmitted;
        backToLoginButton.Clicked += authViewController.SwitchToSignInScreen;
        Listen(Hub, h => h.AuthOnCreateFailure += OnFailed, h => h.AuthOnCreateFailure -= OnFailed);
        Listen(Hub, h => h.AuthOnCreateCancel += OnCanceled, h => h.AuthOnCreateCancel -= OnCanceled);
        Listen(Hub, h => h.OnFailedMSG += OnErrorText, h => h.OnFailedMSG -= OnErrorText);
        // Clears the message and starts the network check, which decides whether the create button
        // is visible.
        base.OnEnabled();
    }

    protected override void OnDisabled()
    {
        createAccountButton.Clicked -= Create;
        passwordField.Submitted -= OnSubmitted;
        backToLoginButton.Clicked -= authViewController.SwitchToSignInScreen;
        passwordField.Value = "";
    }

    private void OnSubmitted(string password)
    {
        // Submitting from the password field bypasses the button, so its state is checked here to
        // prevent a second request.
        if (createAccountButton.Interactable) Create();
    }

    private void Create()
    {
        var name = SpeakerNames.Trim(displayNameField.Value);
        if (name.Length == 0)
        {
            ShowMessage("on_create_account_empty_name");
            return;
        }
        if (!IsFilledIn(emailField.Value, passwordField.Value)) return;
        createAccountButton.Interactable = false;
        ZeltAuthenticationManager.Instance.EmailAuthenticationManager.CreateUserWithEmailAndPasswordAsync(
            emailField.Value, passwordField.Value, name, Message);
    }

    private void OnFailed(object? sender, EventArgs? e)
    {
        ShowReason("on_create_failure");
        createAccountButton.Interactable = true;
    }

    private void OnCanceled(object? sender, EventArgs? e)
    {
        ShowMessage("on_create_cancel");
        createAccountButton.Interactable = true;
    }

    private void OnErrorText(object? sender, EventArgs? e) => createAccountButton.Interactable = true;
}
