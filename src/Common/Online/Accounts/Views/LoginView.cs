namespace Fernhallow;

/// <summary>
/// The panel for signing in: with an e-mail address and a password, with Google, or as a guest. Players who have forgotten their password
/// get a mail with a new one.
/// </summary>
public sealed class LoginView : AccountPanel
{
    private const string Forgotten = "Account_Forgotten";

    /// <summary>Text on the button for a forgotten password.</summary>
    public required LocalizeZeltTextUI recoverPassTxt { get; init; }
    public required InputField emailField { get; init; }
    public required InputField passwordField { get; init; }
    public required Button loginButton { get; init; }
    public required Button loginAsGuestButton { get; init; }
    public required Button loginWithGoogleButton { get; init; }

    /// <summary>Always hidden, because this way to sign in exists only on devices for which there is no version of this game.</summary>
    public Button? loginWithAppleButton { get; init; }
    public required Button recoverPassButton { get; init; }

    /// <summary>The text that says where the mail with the new password is.</summary>
    public required SceneObject passMsg { get; init; }

    protected override void OnCreated() => loginWithAppleButton?.Owner.Active = false;

    protected override void OnEnabled()
    {
        (emailField.Value, passwordField.Value) = ("", "");
        passMsg.Active = false;
        recoverPassTxt.Show(Forgotten);
        emailField.EditEnded += OnEndEmailInsert;
        passwordField.Submitted += OnSubmitted;
        loginAsGuestButton.Clicked += SignInAsGuest;
        loginButton.Clicked += SignIn;
        loginWithGoogleButton.Clicked += SignInWithGoogle;
        recoverPassButton.Clicked += SendPasswordMail;
        Listen(() => FirebaseManager.AuthOnSignIn += OnSignedIn, () => FirebaseManager.AuthOnSignIn -= OnSignedIn);
        Listen(Hub, h => h.AuthOnSignInCancel += OnCanceled, h => h.AuthOnSignInCancel -= OnCanceled);
        Listen(Hub, h => h.AuthOnSignInFailure += OnFailed, h => h.AuthOnSignInFailure -= OnFailed);
        Listen(Hub, h => h.OnMailSent += OnMailSent, h => h.OnMailSent -= OnMailSent);
        Listen(Hub, h => h.OnMailSentError += OnMailRefused, h => h.OnMailSentError -= OnMailRefused);
        Listen(Hub, h => h.OnFailedMSG += OnErrorText, h => h.OnFailedMSG -= OnErrorText);
        loginButton.Interactable = loginAsGuestButton.Interactable = loginWithGoogleButton.Interactable = true;
        base.OnEnabled();
    }

    /// <summary>Shows a message about an error, which replaces the text about the mail.</summary>
    private protected override void ShowMessage(string key)
    {
        base.ShowMessage(key);
        if (key.Length > 0) passMsg.Active = false;
    }

    protected override void OnDisabled()
    {
        emailField.EditEnded -= OnEndEmailInsert;
        passwordField.Submitted -= OnSubmitted;
        loginAsGuestButton.Clicked -= SignInAsGuest;
        loginButton.Clicked -= SignIn;
        loginWithGoogleButton.Clicked -= SignInWithGoogle;
        recoverPassButton.Clicked -= SendPasswordMail;
        loginButton.Enabled = true;
        passwordField.Value = "";
    }

    /// <summary>Checks the network again when the player returns to the game, because the connection may be back.</summary>
    protected override void OnFocus(bool onSuccess)
    {
        if (!Running) return;
        isInFocus = onSuccess;
        if (!onSuccess) Run(PollNetwork());
    }

    private void OnSubmitted(string password)
    {
        if (loginButton.Interactable) SignIn();
    }

    private void SignIn()
    {
        if (!IsFilledIn(emailField.Value, passwordField.Value)) return;
        loginButton.Interactable = false;
        ZeltAuthenticationManager.Instance.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(
            emailField.Value, passwordField.Value, Message);
    }

    private void SignInWithGoogle()
    {
        ShowMessage("");
        loginWithGoogleButton.Interactable = false;
        ZeltAuthenticationManager.Instance.GoogleAuthenticationManager.SignInWithGoogle(
            Message, () => loginWithGoogleButton.Interactable = true);
    }

    private void SignInAsGuest()
    {
        loginAsGuestButton.Interactable = false;
        Hub.SignInAnonymously();
    }

    private void SendPasswordMail()
    {
        if (IsFilledIn(emailField.Value, null)) Hub.ChangePass(emailField.Value, Message);
    }

    /// <summary>Enables the button for a forgotten password again, because the player has entered another address.</summary>
    private void OnEndEmailInsert(string email)
    {
        if (email.Length == 0) return;
        recoverPassButton.ClearListeners();
        recoverPassButton.Clicked += SendPasswordMail;
        recoverPassTxt.Show(Forgotten);
    }

    private void OnSignedIn() => loginButton.Interactable = true;

    private void OnCanceled(object? sender, EventArgs? e) => ShowOutcome("on_login_canceled");

    private void OnFailed(object? sender, EventArgs? e)
    {
        ShowOutcome("on_login_failed");
        if (sender is FirebaseErrorHandler) ShowReason("on_login_failed");
    }

    private void ShowOutcome(string key)
    {
        ShowMessage(key);
        loginAsGuestButton.Interactable = loginButton.Interactable = loginWithGoogleButton.Interactable = true;
    }

    private void OnMailSent(object? sender, EventArgs? e)
    {
        var isHere = !ServiceAddresses.IsSet(SignInClient.Service);
        passMsg.Active = true;
        passMsg.Get<LocalizeZeltTextUI>()!.Show(isHere ? "Account_LetterSent" : "Account_LetterMailed");
        recoverPassButton.ClearListeners();
        recoverPassTxt.Show("on_recovery_pass");
        ShowMessage("");
        if (isHere) ExternalLinks.OpenFolder(SignInService.MailFolder(BuiltInAccounts.Folder));
    }

    private void OnMailRefused(object? sender, EventArgs? e) => ShowReason("on_login_failed");

    private void OnErrorText(object? sender, EventArgs? e) => loginButton.Interactable = true;
}
