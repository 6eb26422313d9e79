namespace Fernhallow;

/// <summary>Signs players in with an e-mail address and a password. Their villages are stored by the account service.</summary>
public sealed class EmailAuthenticationManager : ICloudSave
{
    private const string Password = "password";

    private static FirebaseManager Hub => FirebaseManager.Instance;

    /// <param name="msg">The message that is visible now. It stays if there is no text for the error.</param>
    public void CreateUserWithEmailAndPasswordAsync(string email, string password, string displayName, string msg)
    {
        Log.Info("CreateUserWithEmailAndPasswordAsync");
        if (Hub.Auth is not { } auth) return;
        Hub.Finish(auth.Create(email, password), task =>
        {
            Log.Info("CreateUserWithEmailAndPasswordAsync IN");
            Hub.OnServerCommunicationEnd(this, null);
            foreach (var exception in task.Exception?.Flatten().InnerExceptions.OfType<AuthException>() ?? [])
            {
                Hub.FirebaseErrorHandler.FirebaseErrorMSG(exception.ErrorCode, ref msg);
                Hub.RaiseEventOnLoginError();
            }
            if (task.IsCanceled)
            {
                Log.Warning("CreateUserWithEmailAndPasswordAsync was canceled.");
                Hub.RaiseEventAuthOnCreateCancel(this, null);
            }
            else if (task.IsFaulted)
            {
                Log.Warning("CreateUserWithEmailAndPasswordAsync encountered an error: " + task.Exception!.GetBaseException().Message);
                Hub.RaiseEventAuthOnCreateFailure(this, null);
            }
            else if (auth.CurrentUser != null)
            {
                Log.Info("Firebase user created successfully: " + task.Result.UserId);
                Preferences.Set(CloudManager.AuthProvider, Password);
                Hub.Finish(auth.SetDisplayName(displayName), static _ => Log.Info("Done adding display name to user"));
            }
            Log.Info("CreateUserWithEmailAndPasswordAsync OUT");
        });
    }

    public void SignInWithEmailAndPasswordAsync(string email, string password, string msg)
    {
        if (Hub.Auth is not { } auth) return;
        Hub.Finish(auth.SignIn(Credential.Email(email, password)), task =>
        {
            // otherwise the village would be searched for at the provider of the previous player
            if (!task.IsCanceled) Preferences.Set(CloudManager.AuthProvider, Password);
            Hub.OnServerCommunicationEnd(this, null);
            Hub.FirebaseErrorHandler.HandleServerCommunicationErrors(task, "SignInWithEmailAndPasswordAsync", msg);
        });
    }

    /// <summary>Adds an e-mail address and a password as a way to sign in to the current account.</summary>
    public void LinkWithEmailAndPassword(string email, string password, string msg, Action? onLinkCompleted)
    {
        if (Hub.Auth is not { } auth) return;
        Hub.Finish(auth.Link(Credential.Email(email, password)), task =>
        {
            Hub.FirebaseErrorHandler.HandleServerCommunicationErrors(task, "LinkWithEmailAndPassword", msg);
            if (!task.IsCompletedSuccessfully) return;
            Log.Info("Credentials successfully linked to Firebase user: " + task.Result.UserId);
            onLinkCompleted?.Invoke();
        });
    }

    public void ReAuthenticateAsync(string email, string password, string msg)
    {
        if (Hub.Auth is not { CurrentUser: not null } auth) return;
        Hub.Finish(auth.Reauthenticate(Credential.Email(email, password)),
            task => Hub.EndReauthentication(this, task, "ReAuthWithEmailAndPasswordAsync", msg));
    }

    public void UploadData(string rawData, Action? OnUploadSuccess, Action? OnUploadFailed)
    {
        var (user, signedIn) = (CloudManager.Instance.currentUser, FirebaseManager.firebaseUser);
        // A new account has no name for a moment. Until it gets one, the name in the user record is used.
        var name = signedIn is { DisplayName.Length: > 0 } ? signedIn.DisplayName : user?.name ?? "";
        var email = user is { email.Length: > 0 } ? user.email : signedIn?.Email ?? "";
        ZeltAuthenticationManager.Instance.GraphQLManager.UploadWithGraphQL(
            name, email, CloudManager.Instance.CloudAvatarData.ToJson(), rawData, OnUploadSuccess, OnUploadFailed);
    }

    public void DownloadData(Action<string>? OnDownloadSuccess, Action? OnDownloadFailed) =>
        ZeltAuthenticationManager.Instance.GraphQLManager.GetCurrentUser(createIfNotFound: true, OnDownloadSuccess, OnDownloadFailed);

    /// <summary>Deletes the village in the cloud, and all data about the player that was uploaded with it. The account stays.</summary>
    public void DeleteData(Action? OnDeleteSuccess, Action? OnDeleteFailed) =>
        GraphqlServices.Instance?.ClearUser(OnDeleteSuccess, OnDeleteFailed);
}
