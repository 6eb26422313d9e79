/*
 * Connects two sign-ins: the one at the games service, which yields a token, and the one at the
 * account service, which accepts that token as a credential. SignInWithGoogle starts the first,
 * whose event then leads to ConnectGooglePlayGamesWithFirebase for the second. Linking and
 * reauthentication reuse the token for the current account. The methods for data pass the village
 * to and from the saved game and report through callbacks.
 */
namespace Fernhallow;

public delegate void GoogleAuthenticationManagerDelegate();

/// <summary>Signs players in through the games service. Their villages are stored there as a saved game.</summary>
public sealed class GoogleAuthenticationManager : ICloudSave
{
    /// <summary>
    /// Raised after the account sign-in has succeeded and the preferences are set, but before the
    /// link is checked. The event is static, so it keeps its listeners alive until they
    /// unsubscribe.
    /// </summary>
    public static event GoogleAuthenticationManagerDelegate? GoogleAuthenticationEvent;

    private static FirebaseManager Hub => FirebaseManager.Instance;

    /// <summary>Adds the games service as a way to sign in to the current account, unless that was done before.</summary>
    public static void CheckLinkWithPlayGames()
    {
        if (FirebaseManager.firebaseAuth is not { } auth) return;
        // Without a current user, the search gives null as well, and LinkFirebase is called.
        if (auth.CurrentUser?.ProviderData.FirstOrDefault(static p => p.ProviderId == PlayGames.Provider) != null)
            Log.Info("CloudSave. Already linked");
        else PlayGamesManager.LinkFirebase(auth);
    }

    /// <param name="onCancelOrError">Called if the player isn't signed in afterwards, so that the button can be enabled again.</param>
    public void SignInWithGoogle(string msg, Action? onCancelOrError)
    {
        // Removing the handler first keeps it registered only once. Otherwise, a second press of
        // the button would start the account sign-in twice.
        PlayGamesManager.OnPlayGamesSignInEvent -= ConnectGooglePlayGamesWithFirebase;
        PlayGamesManager.OnPlayGamesSignInEvent += ConnectGooglePlayGamesWithFirebase;
        PlayGamesManager.AuthenticatePlayGames(silent: false, () =>
        {
            // A disk error is reported as a failed request, so that the player sees a message.
            // Anything else counts as cancelled. The button's callback runs in both cases.
            if (PlayGames.HasDiskError)
            {
                var exception = new AuthException(AuthError.NetworkRequestFailed, "The player's file can't be read or written.");
                Hub.FirebaseErrorHandler.HandleServerCommunicationErrors(Task.FromException(exception), "SignInWithGoogle", msg);
            }
            else Hub.RaiseAuthOnSignInCancel(this, null);
            onCancelOrError?.Invoke();
        });
    }

    public void ConnectGooglePlayGamesWithFirebase(object? sender, EventArgs? e)
    {
        if (Hub.Auth is not { } auth) return;
        Hub.Finish(auth.SignIn(Credential.Google(PlayGames.IdToken)), task =>
        {
            // Must be checked first, because a cancelled task isn't completed successfully either
            // and would be treated as a failure below.
            if (task.IsCanceled)
            {
                Hub.RaiseAuthOnSignInCancel(this, null);
                return;
            }
            if (!task.IsCompletedSuccessfully)
            {
                Log.Warning("The sign-in with Google has failed: " + task.Exception?.GetBaseException().Message);
                // Leaves the games service too, so that the player isn't signed in to only one of
                // the two. The token's file is kept, but the next sign-in that isn't silent asks
                // for consent again.
                PlayGames.SignOut();
                Hub.RaiseAuthOnSignInFailure(this, null);
                return;
            }
            Preferences.Set(CloudManager.AuthProvider, PlayGames.Google);
            Preferences.Set(PlayGamesSetup.WasSignedInKey, 1);
            Log.Info("Google: signed in " + task.Result.UserId);
            Hub.OnServerCommunicationEnd(this, null);
            GoogleAuthenticationEvent.Raise(static l => l());
            // The sign-in above used the Google provider. This adds the second provider name to
            // the same account if it is missing.
            CheckLinkWithPlayGames();
        });
    }

    public void LinkGoogleAccount(string errorText, Action? onLinkCompleted)
    {
        if (!PlayGamesManager.IsAuthenticated() || Hub.Auth is not { } auth) return;
        Hub.Finish(auth.Link(Credential.Google(PlayGames.IdToken)), task =>
        {
            // Receives every outcome, while onLinkCompleted is called only after a success.
            Hub.FirebaseErrorHandler.HandleServerCommunicationErrors(task, "LinkGoogleAccount", errorText);
            if (!task.IsCompletedSuccessfully) return;
            Log.Info("Credentials successfully linked to Firebase user: " + task.Result.UserId);
            onLinkCompleted?.Invoke();
        });
    }

    public void ReAuthenticateAsync(string msg, Action? onCancelOrError)
    {
        // Only an account that is signed in can be confirmed again, so nothing happens without a
        // current user.
        if (Hub.Auth is not { CurrentUser: not null } auth) return;
        Hub.Finish(auth.Reauthenticate(Credential.Google(PlayGames.IdToken)),
            task => Hub.EndReauthentication(this, task, "ReauthenticateWithGoogle", msg));
    }

    public void UploadData(string rawData, Action? OnUploadSuccess, Action? OnUploadFailed) =>
        PlayGamesManager.SaveDataToPlayGamesCloud(rawData, () =>
        {
            Log.Info("Success Saving in Cloud");
            OnUploadSuccess?.Invoke();
        }, () =>
        {
            Log.Warning("Error Saving");
            OnUploadFailed?.Invoke();
        });

    public void DownloadData(Action<string>? OnDownloadSuccess, Action? OnDownloadFailed)
    {
        // Neither callback is called if the player isn't signed in to the games service.
        if (!PlayGamesManager.IsAuthenticated()) return;
        Log.Info("- DownloadPlayGamesData");
        // Remembered because the answer arrives later, when a different account may be signed in.
        // Its village must not be replaced by this player's.
        var asking = FirebaseManager.firebaseUser?.UserId;
        PlayGamesManager.ReadPlayGamesSave(text =>
        {
            if (asking != FirebaseManager.firebaseUser?.UserId) return; // another player has signed in since the request
            var player = PlayGames.LocalUser;
            // Set before the callbacks, so that they already find the player here, even if the
            // saved game is empty.
            CloudManager.Instance.currentUser = new User { uid = player.Id, email = player.Email, name = player.Name };
            // An empty text means that there is no village to load, so it is reported as a failure
            // although the request succeeded.
            if (text.Length > 0) OnDownloadSuccess?.Invoke(text);
            else
            {
                Log.Info("DownloadPlayGamesData, RAW IS EMPTY ");
                OnDownloadFailed?.Invoke();
            }
        }, () =>
        {
            Log.Warning("Error Trying to Read Play Games Saved Data");
            OnDownloadFailed?.Invoke();
        });
    }

    public void DeleteData(Action? OnDeleteSuccess, Action? OnDeleteFailed) =>
        PlayGamesManager.DeleteGameData(OnDeleteSuccess, OnDeleteFailed);
}
