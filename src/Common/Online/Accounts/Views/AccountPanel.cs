namespace Fernhallow;

/// <summary>
/// Base class of the panels for signing in and for registering. It shows messages, and checks whether there is a network.
/// </summary>
public abstract class AccountPanel : Component
{
    private const string NoNetwork = "internet_connection_error";

    /// <summary>Label for errors and hints.</summary>
    public required LocalizeZeltTextUI errorMessageTxt { get; init; }

    /// <summary>Buttons that need a network.</summary>
    public required SceneObject rrssButtons { get; init; }

    /// <summary>Shown instead of <see cref="rrssButtons"/> while there is no network.</summary>
    public required SceneObject Offline { get; init; }
    public bool isInFocus { get; private protected set; }

    private protected static FirebaseManager Hub => FirebaseManager.Instance;

    private protected string Message => errorMessageTxt.text?.Text ?? "";

    /// <summary>Shows the text of a key. An empty key clears the message.</summary>
    private protected virtual void ShowMessage(string key)
    {
        errorMessageTxt.key = key;
        (errorMessageTxt.text ??= errorMessageTxt.Owner.Label()).Text = key.Length > 0 ? Localization.Get(key) : "";
    }

    /// <summary>
    /// Shows the latest message of the <see cref="FirebaseErrorHandler"/>. If there is none, the text of the key is shown.
    /// </summary>
    private protected void ShowReason(string key)
    {
        var reason = FirebaseErrorHandler.errorMessage;
        ShowMessage(key);
        if (reason.Length > 0) errorMessageTxt.text!.Text = reason;
    }

    /// <summary>Whether the fields are filled in. If not, a message about the first mistake is shown.</summary>
    /// <param name="password">Null if the panel needs no password.</param>
    private protected bool IsFilledIn(string email, string? password)
    {
        ShowMessage(email.Length == 0 ? "on_create_account_mail_empty" : !CloudUtils.IsValidEmail(email) ? "on_create_account_invalid_mail"
            : password is { Length: 0 } ? "on_create_account_empty_pass" : "");
        return errorMessageTxt.key.Length == 0;
    }

    protected override void OnEnabled()
    {
        ShowMessage("");
        foreach (var field in Owner.GetBelow<InputField>()) Listen(field, f => f.Changed += OnTyped, f => f.Changed -= OnTyped);
        isInFocus = true;
        Run(PollNetwork());
    }

    /// <summary>Clears the message while the player types, because the player is correcting the mistake.</summary>
    private void OnTyped(string value)
    {
        if (errorMessageTxt.key is not ("" or NoNetwork)) ShowMessage("");
    }

    private protected IEnumerator<Wait> PollNetwork()
    {
        while (!isInFocus) yield return Wait.Frame;
        var isOnline = CloudUtils.InternetAvailable();
        ShowMessage(isOnline ? "" : NoNetwork);
        (rrssButtons.Active, Offline.Active) = (isOnline, !isOnline);
    }
}
