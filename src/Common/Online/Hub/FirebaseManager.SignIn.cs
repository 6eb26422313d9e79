/*
 * Tracks who is signed in, and passes requests for accounts to one shared static client. When the
 * client's user changes, AuthStateChanged compares user IDs, resets what belonged to the previous
 * player, and either reports the sign-out or raises OnLoginSuccess and requests a token. The
 * arrival of the token leads to AuthOnSignIn if the cloud is running; otherwise waitingCloud is
 * set. Requests run as tasks, and Finish brings their results back to the main thread. GetToken
 * and DeleteAccount do nothing until InitializeAuth has run, while anonymous sign-in and password
 * mails create the client through Auth.
 */
namespace Fernhallow;

public delegate void LoginSuccessEvent();

/// <summary>Signing in and out. <see cref="SignInClient"/> manages the accounts.</summary>
public sealed partial class FirebaseManager
{
    private const string CloudDeviceId = "CloudDeviceId";

    /// <summary>Raised when the player has signed in, and the cloud can search for the player's village.</summary>
    public static event Action? AuthOnSignIn;

    /// <summary>
    /// Raised when the signed-in player is gone, also because the player has opted out and the
    /// client was closed. If one player directly replaces another, OnLoginSuccess is raised
    /// instead.
    /// </summary>
    public static event Action? AuthOnSignOut;

    /// <summary>
    /// Raised when a different player is signed in, before the token is requested. Handlers that
    /// need the token have to wait for AuthOnSignIn.
    /// </summary>
    public event LoginSuccessEvent? OnLoginSuccess;
    public event LoginSuccessEvent? OnLoginError;
    /// <summary>
    /// Also raised when a token request or the deletion of an account is canceled, so it doesn't
    /// prove that a sign-in was running.
    /// </summary>
    public event Action<object?, EventArgs?>? AuthOnSignInCancel;
    public event Action<object?, EventArgs?>? AuthOnSignInFailure;
    public event Action<object?, EventArgs?>? AuthOnCreateCancel;
    public event Action<object?, EventArgs?>? AuthOnCreateFailure;
    public event Action<object?, EventArgs?>? OnDeleteCancel;
    public event Action<object?, EventArgs?>? OnDeleteFailure;
    public event Action<object?, EventArgs?>? OnMailSent;
    public event Action<object?, EventArgs?>? OnMailSentError;
    public event Action<object?, EventArgs?>? OnFailedMSG;
    /// <summary>
    /// The empty first handler keeps the event from being null. ChangePass adds Retrieve for a
    /// single request.
    /// </summary>
    public event Action<object?, AccountEventArgs>? retrieve = static (_, _) => { };

    public static SignInClient? firebaseAuth { get; private set; }
    /// <summary>
    /// The user that AuthStateChanged saw last. It can differ from the client's CurrentUser until
    /// the next call, which finds the change by comparing the two.
    /// </summary>
    public static AccountUser? firebaseUser { get; private set; }

    /// <summary>Whether the player has signed in before the <see cref="CloudManager"/> was ready.</summary>
    public static bool waitingCloud { get; set; }

    /// <summary>
    /// The client for accounts, which is created when it is first used. Null for children, and if the services can't work.
    /// </summary>
    internal SignInClient? Auth
    {
        get
        {
            // Both conditions are checked at each access, so an existing client is withheld too
            // once the player counts as a minor.
            if (!IsEnabled() || !CheckDependencies()) return null;
            if (firebaseAuth == null) InitializeAuth();
            return firebaseAuth;
        }
    }

    public static bool IsLoggedIn() => firebaseUser != null;

    public void InitializeAuth()
    {
        // InitFirebase and Auth both lead here. A second client would leave the first one open,
        // with its handler still attached.
        if (firebaseAuth != null) return;
        SignInService.DeleteExpiredMail(BuiltInAccounts.Folder);
        firebaseAuth = new SignInClient();
        firebaseAuth.StateChanged += AuthStateChanged;
        // Has to follow the assignment of firebaseAuth, because the loop ends when that field
        // doesn't hold the client it was given.
        Run(RetryStoragePeriodically(firebaseAuth));
        // The new client may already have a user from a kept session. This call takes that user
        // over without waiting for StateChanged.
        AuthStateChanged();
    }

    /// <summary>Requests a token for the signed-in player. When it arrives, the cloud searches for the player's village.</summary>
    public void GetToken()
    {
        Log.Info("GetToken");
        if (firebaseAuth is not { CurrentUser: { } user } auth) return;
        Finish(auth.GetToken(), task =>
        {
            if (task.IsCanceled)
            {
                Log.Warning("TokenAsync was canceled.");
                AuthOnSignInCancel.Raise(this, null);
                return;
            }
            if (task.IsFaulted)
            {
                Log.Warning("TokenAsync encountered an error: " + task.Exception!.GetBaseException().Message);
                AuthOnSignInFailure.Raise(this, null);
                return;
            }
            if (auth.CurrentUser?.UserId != user.UserId) return; // another player has signed in since
            GraphqlServices.AuthToken = task.Result;
            if (Scenes.The<CloudManager>() is { Running: true })
            {
                Log.Info(this + " - GetToken, CallSignInCloud()");
                CallSignInCloud();
            }
            else waitingCloud = true;
        });
    }

    public void CallSignInCloud()
    {
        waitingCloud = false;
        Log.Info(this + " - CallSignInCloud");
        Log.Info(this + " - CallSignInCloud, AuthOnSignIn.Invoke()");
        AuthOnSignIn.Raise();
    }

    public void SignInAnonymously()
    {
        if (Auth is not { } auth) return;
        Finish(auth.SignInAnonymously(), task =>
        {
            if (task.IsCanceled)
            {
                Log.Warning("SignInAnonymouslyAsync was canceled.");
                AuthOnSignInCancel.Raise(this, null);
            }
            else if (task.IsFaulted)
            {
                Log.Warning("SignInAnonymouslyAsync encountered an error: " + task.Exception!.GetBaseException().Message);
                AuthOnSignInFailure.Raise(this, null);
            }
            else Log.Info("SignInAnonymously will continue in AuthStateChanged()");
        });
    }

    /// <summary>Requests a mail with which the player can replace a forgotten password.</summary>
    public void ChangePass(string emailAddress, string msg)
    {
        retrieve += Retrieve;
        retrieve.Raise(this, new AccountEventArgs(0, emailAddress, msg, null));
    }

    /// <summary>
    /// Signs the player out. If the player has opted out of the services, their client is already closed, and a new one is created to sign
    /// out.
    /// </summary>
    public void SignOut()
    {
        PlayGames.SignOut();
        Preferences.Delete(PlayGamesSetup.WasSignedInKey);
        (firebaseAuth ?? new SignInClient()).SignOut();
        // A temporary client has no handler attached, so the state is compared here. If
        // StateChanged has already led to the same call, the IDs are equal and nothing is raised
        // twice.
        AuthStateChanged();
    }

    public void DeleteAccount()
    {
        Log.Info("DeleteAccount");
        // Reads the field and not Auth, so without a client nothing is deleted and no event is
        // raised.
        if (firebaseAuth is not { } auth) return;
        Finish(auth.Delete(), task =>
        {
            Log.Info("DeleteAccount, DeleteAsync");
            if (task.IsCompletedSuccessfully)
            {
                Scenes.The<CloudManager>()?.AfterUserRemoved();
                Preferences.Delete(CloudDeviceId);
                Log.Info("User deleted successfully.");
                return;
            }
            // A cancellation or failure is reported through two events: the general one for
            // sign-ins and the one for deletions.
            Log.Warning(task.IsCanceled ? "User deleted canceled."
                : "User deleted encountered an error: " + task.Exception!.GetBaseException().Message);
            (task.IsCanceled ? AuthOnSignInCancel : AuthOnSignInFailure).Raise(this, null);
            (task.IsCanceled ? OnDeleteCancel : OnDeleteFailure).Raise(this, null);
        });
    }

    public void OnServerCommunicationEnd(object? sender, EventArgs? e) => Log.Info("Loading");

    public void RaiseAuthOnSignInCancel(object? sender, EventArgs? e) => AuthOnSignInCancel.Raise(sender, e);

    public void RaiseAuthOnSignInFailure(object? sender, EventArgs? e) => AuthOnSignInFailure.Raise(sender, e);

    public void RaiseOnOnFailedMSG(object? sender, EventArgs? e) => OnFailedMSG.Raise(sender, e);

    public void RaiseEventAuthOnCreateCancel(object? sender, EventArgs? e) => AuthOnCreateCancel.Raise(sender, e);

    public void RaiseEventAuthOnCreateFailure(object? sender, EventArgs? e) => AuthOnCreateFailure.Raise(sender, e);

    public void RaiseEventOnLoginSuccess() => OnLoginSuccess.Raise(static l => l());

    public void RaiseEventOnLoginError() => OnLoginError.Raise(static l => l());

    /// <summary>
    /// The task must have ended. A running task would also enter the first branch, where its
    /// Exception is still null.
    /// </summary>
    internal void EndReauthentication(object sender, Task task, string methodName, string msg)
    {
        if (!task.IsCompletedSuccessfully)
        {
            Log.Warning(task.IsCanceled ? "ReauthenticateAsync was canceled."
                : "ReauthenticateAsync encountered an error: " + task.Exception!.GetBaseException().Message);
            return;
        }
        Log.Info("User reauthenticated successfully.");
        OnServerCommunicationEnd(sender, null);
        FirebaseErrorHandler.HandleServerCommunicationErrors(task, methodName, msg);
    }

    private static IEnumerator<Wait> RetryStoragePeriodically(SignInClient auth)
    {
        // After EndAuth the field is null or holds a newer client, so the loop of the old client
        // ends and two loops don't go on side by side.
        while (firebaseAuth == auth)
        {
            yield return Wait.RealSeconds(5);
            auth.RetryStorage();
        }
    }

    /// <summary>
    /// Leaves firebaseUser as it is. StopServices calls AuthStateChanged afterwards, which then
    /// finds no client and reports the sign-out.
    /// </summary>
    private void EndAuth()
    {
        if (firebaseAuth == null) return;
        firebaseAuth.StateChanged -= AuthStateChanged;
        firebaseAuth.Close();
        firebaseAuth = null;
    }

    private void AuthStateChanged()
    {
        var current = firebaseAuth?.CurrentUser;
        var before = firebaseUser;
        // Stored before the comparison, so the newest user object is kept even if its ID is the
        // same.
        firebaseUser = current;
        // From no user to "a", or from "a" to "b", the code goes on to the login; from "a" to
        // none, to the sign-out. From none to none it returns here, so before can't be null in the
        // sign-out branch.
        if (current?.UserId == before?.UserId) return;
        UserID = current?.UserId ?? "";
        if (AnalyticsInitialized) AnalyticsSender.SetUserId(UserID);
        GraphqlServices.AuthToken = ""; // the next player must not use the previous player's token
        Scenes.The<CloudManager>()?.ForgetAccount();
        if (current == null)
        {
            Log.Info("Signed out " + before!.UserId);
            AuthOnSignOut.Raise();
            return;
        }
        Log.Info("Firebase: user signed in successfully: " + current.UserId);
        OnLoginSuccess.Raise(static l => l());
        GetToken();
    }

    private void Retrieve(object? sender, AccountEventArgs request)
    {
        // Removed first, so the next ChangePass doesn't send two mails, even if this request stops
        // at the missing client.
        retrieve -= Retrieve;
        if (Auth is not { } auth) return;
        Finish(auth.SendPasswordMail(request.msg), task =>
        {
            if (task.IsCompletedSuccessfully)
            {
                Log.Info("Password reset email sent successfully.");
                OnMailSent.Raise(this, null);
            }
            else if (task.Exception?.GetBaseException() is AuthException exception)
            {
                // The label is passed by reference, so the text for the error code can replace it
                // before the handlers receive the request.
                FirebaseErrorHandler.FirebaseErrorMSG(exception.ErrorCode, ref request.msgLabel);
                OnMailSentError.Raise(this, request);
            }
        });
    }
}
