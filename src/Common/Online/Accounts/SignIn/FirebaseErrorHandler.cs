namespace Fernhallow;

public delegate void FirebaseErrorEvent();

public delegate void FirebaseDeleteErrorEvent(string error);

/// <summary>Translates errors of the sign-in service into messages for the player.</summary>
public sealed class FirebaseErrorHandler
{
    private static readonly ResetAtRestart _reset = new(static () => errorMessage = "");

    /// <summary>Raised when a request to the sign-in service has succeeded.</summary>
    public static event FirebaseErrorEvent? OnSecondLogin;

    /// <summary>Raised for every error. The argument is the error's name.</summary>
    public static event FirebaseDeleteErrorEvent? OnDeleteError;

    /// <summary>The latest message for the player.</summary>
    public static string errorMessage { get; private set; } = "";

    /// <param name="msg">Receives the message. It isn't changed if there is no text for the error.</param>
    public void FirebaseErrorMSG(AuthError Error, ref string msg)
    {
        Log.Warning(Error.ToString());
        var text = TextOf(Error);
        if (text != null) msg = text;
        if (text == null || Error == AuthError.NetworkRequestFailed)
            FirebaseManager.SendEvents("CloudException", [("Exception", Error.ToString())]);
        errorMessage = msg;
        OnDeleteError.Raise(l => l(Error.ToString()));
        FirebaseManager.Instance.RaiseOnOnFailedMSG(this, null);
    }

    /// <summary>
    /// Reports the errors of a finished request. After a success, <see cref="FirebaseManager"/> reports who has signed in.
    /// </summary>
    public void HandleServerCommunicationErrors(Task task, string methodName, string msg)
    {
        if (task.Exception is { } whole)
        {
            foreach (var exception in whole.Flatten().InnerExceptions.OfType<AuthException>())
            {
                FirebaseErrorMSG(exception.ErrorCode, ref msg);
                Log.Warning($"AuthError.{methodName}: {exception.ErrorCode}");
            }
        }
        if (task.IsCanceled)
        {
            Log.Warning(methodName + " was canceled.");
            FirebaseManager.Instance.RaiseAuthOnSignInCancel(this, null);
            return;
        }
        if (task.IsFaulted)
        {
            Log.Warning($"{methodName} encountered an error: {task.Exception!.GetBaseException().Message}");
            FirebaseManager.Instance.RaiseAuthOnSignInFailure(this, null);
            return;
        }
        Log.Info(" --- task.IsCompleted ---");
        OnSecondLogin.Raise(static l => l());
        Log.Info(methodName + " will continue in AuthStateChanged()");
    }

    private static string? TextOf(AuthError error) => error switch
    {
        AuthError.Failure => Localization.Get("on_login_failed"),
        AuthError.AccountExistsWithDifferentCredentials => Localization.Get("on_other_way_in"),
        AuthError.EmailAlreadyInUse => Localization.Get("on_email_in_use"),
        AuthError.RequiresRecentLogin => Localization.Get("on_sign_in_again"),
        AuthError.InvalidEmail => Localization.Get("on_create_account_invalid_mail"),
        AuthError.WrongPassword => Localization.Get("on_wrong_password"),
        AuthError.UserNotFound => Localization.Get("on_account_dont_exist"),
        AuthError.ProviderAlreadyLinked => Localization.Get("on_already_linked"),
        AuthError.WeakPassword => Localization.Get("on_weak_password"),
        AuthError.MissingEmail => Localization.Get("on_create_account_mail_empty"),
        AuthError.MissingPassword => Localization.Get("on_create_account_empty_pass"),
        AuthError.Cancelled => Localization.Get("on_login_canceled"),
        AuthError.NetworkRequestFailed => Localization.Get("on_unreachable"),
        _ => null,
    };
}
