namespace Fernhallow;

/// <summary>What the panels to sign in and to register share: a line of words, and a look at the network now and then.</summary>
public abstract class AccountPanel : Component
{
    /// <summary>The line that says what went wrong, or what to do.</summary>
    public required LocalizeZeltTextUI errorMessageTxt { get; init; }

    /// <summary>Ways to sign in that need a network.</summary>
    public required SceneObject rrssButtons { get; init; }

    /// <summary>Takes their place without one.</summary>
    public required SceneObject Offline { get; init; }
    public bool isInFocus { get; private set; }

    private protected static FirebaseManager Hub => FirebaseManager.Instance;

    private protected string Message => errorMessageTxt.text?.Text ?? "";

    /// <summary>A text of the error handler, which knows more than "it failed".</summary>
    private protected virtual void Tell(string key)
    {
        errorMessageTxt.key = key;
        (errorMessageTxt.text ??= errorMessageTxt.Owner.Label()).Text = key.Length > 0 ? Localization.Get(key) : "";
    }

    /// <summary>The particular reason, when there are words for it; else that it didn't work.</summary>
    private protected void TellReason(string key)
    {
        var reason = FirebaseErrorHandler.errorMessage;
        Tell(key);
        if (reason.Length > 0) errorMessageTxt.text!.Text = reason;
    }

    /// <summary>The first fault counts.</summary>
    private protected bool IsFilledIn(string email, string? password)
    {
        Tell(email.Length == 0 ? "on_create_account_mail_empty" : !CloudUtils.IsValidEmail(email) ? "on_create_account_invalid_mail"
            : password is { Length: 0 } ? "on_create_account_empty_pass" : "");
        return errorMessageTxt.key.Length == 0;
    }

    protected override void OnEnabled()
    {
        Tell("");
        isInFocus = true;
        Run(LookForNetwork());
    }

    protected override void OnFocus(bool gained)
    {
        if (!Running) return;
        isInFocus = gained;
        if (!gained) Run(LookForNetwork());
    }

    private IEnumerator<Wait> LookForNetwork()
    {
        while (!isInFocus) yield return Wait.Frame;
        var isOnline = CloudUtils.InternetAvailable();
        Tell(isOnline ? "" : "internet_connection_error");
        (rrssButtons.Active, Offline.Active) = (isOnline, !isOnline);
    }
}
