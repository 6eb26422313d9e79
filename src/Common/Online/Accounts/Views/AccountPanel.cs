namespace Fernhallow;

/// <summary>What the panels to sign in and to register share: a line of words, and a look at the network.</summary>
public abstract class AccountPanel : Component
{
    private const string NoNetwork = "internet_connection_error";

    /// <summary>The line that says what went wrong, or what to do.</summary>
    public required LocalizeZeltTextUI errorMessageTxt { get; init; }

    /// <summary>Ways to sign in that need a network.</summary>
    public required SceneObject rrssButtons { get; init; }

    /// <summary>Takes their place without one.</summary>
    public required SceneObject Offline { get; init; }
    public bool isInFocus { get; private protected set; }

    private protected static FirebaseManager Hub => FirebaseManager.Instance;

    private protected string Message => errorMessageTxt.text?.Text ?? "";

    /// <summary>A text of the error handler, which knows more than "it failed".</summary>
    private protected virtual void ShowMessage(string key)
    {
        errorMessageTxt.key = key;
        (errorMessageTxt.text ??= errorMessageTxt.Owner.Label()).Text = key.Length > 0 ? Localization.Get(key) : "";
    }

    /// <summary>The particular reason, when there are words for it; else that it didn't work.</summary>
    private protected void ShowReason(string key)
    {
        var reason = FirebaseErrorHandler.errorMessage;
        ShowMessage(key);
        if (reason.Length > 0) errorMessageTxt.text!.Text = reason;
    }

    /// <summary>The first fault counts.</summary>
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

    /// <summary>Whoever types mends what the line complains about.</summary>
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
