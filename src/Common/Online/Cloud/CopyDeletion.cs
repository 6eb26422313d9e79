namespace Fernhallow;

/// <summary>
/// Deletes the cloud copy of a player for whom the online services are stopped: the player has opted out, or is a child. The services stay
/// stopped. Only the requests for the deletion are sent.
/// </summary>
internal static class CopyDeletion
{
    /// <summary>
    /// Preference with the ID of the last account, if its copy was deleted or can't be reached any more. The next upload removes this
    /// preference.
    /// </summary>
    internal const string DoneKey = "CloudCopyDeleted";

    private const string NoAccount = "none";

    /// <summary>Raised when the copy was deleted.</summary>
    internal static event Action? Deleted;

    /// <summary>Whether the services are stopped, although a player has signed in on this computer and may have left a copy.</summary>
    internal static bool IsPossible =>
        CCPA.isMinor() && Preferences.GetText(CloudManager.AuthProvider).Length > 0 && !Preferences.Has(DoneKey);

    private static FirebaseManager Hub => FirebaseManager.Instance;

    /// <summary>
    /// No longer offers the deletion. Called when a guest has signed out, because a guest has no password and can't reach the copy again.
    /// </summary>
    internal static void Prevent() => Preferences.Set(DoneKey, NoAccount);

    /// <summary>Returns the key of the text that says what remains after the deletion.</summary>
    internal static string ResultKey(AccountUser? user) => user is { Email.Length: > 0 } ? "Cloud_Deleted" : "Cloud_DeletedNameless";

    /// <summary>
    /// Deletes the copy after the player has confirmed it. If the player has signed out, a window asks for the password.
    /// </summary>
    internal static void Ask()
    {
        var isCard = Preferences.GetText(CloudManager.AuthProvider) == PlayGames.Google;
        var client = new SignInClient();
        if (!isCard && client.CurrentUser == null)
        {
            MenuController.Instance.ShowWindow(CopyDeletionWindow.Id, hideOtherWindows: false);
            return;
        }
        Dialogs.Ask(Ui.Key("Cloud_Delete"), Ui.Key("Cloud_DeleteSure"), (Ui.Key("Cloud_Delete"), Delete), (Ui.Key("Cloud_DeleteNo"), null));

        void Delete()
        {
            if (isCard) PlayGamesManager.DeleteGameData(PlayGames.ReadToken(), Done, ShowError);
            else DeleteCopy(client, Done, ShowError);
        }

        void Done() => Finish(client.CurrentUser);

        static void ShowError() => Dialogs.ShowMessage(Ui.Key("Cloud_Title"), Ui.Key("Cloud_NotDeleted"), Ui.Key("GenericOk"));
    }

    /// <summary>Signs the player in, deletes the copy, and signs the player out again.</summary>
    /// <param name="failed">Called with a message for the player.</param>
    internal static void Delete(string email, string password, Action done, Action<string> failed)
    {
        var client = new SignInClient();
        Hub.Finish(client.SignIn(Credential.Email(email, password)), task =>
        {
            if (task.IsCompletedSuccessfully)
            {
                DeleteCopy(client, () =>
                {
                    client.SignOut();
                    done();
                    Finish(task.Result);
                }, () =>
                {
                    client.SignOut();
                    failed(Localization.Get("Cloud_NotDeleted"));
                });
                return;
            }
            // The messages for the usual sign-in also mention buttons that don't exist here.
            var isOffline = task.Exception?.GetBaseException() is AuthException { ErrorCode: AuthError.NetworkRequestFailed };
            failed(Localization.Get(isOffline ? "on_unreachable" : "on_login_failed"));
        });
    }

    private static void DeleteCopy(SignInClient client, Action done, Action failed) => Hub.Finish(client.GetToken(), task =>
    {
        if (!task.IsCompletedSuccessfully || GraphqlServices.Instance is not { } service)
        {
            failed();
            return;
        }
        GraphqlServices.AuthToken = task.Result;
        service.ClearUser(() => End(done), () => End(failed));

        static void End(Action then)
        {
            GraphqlServices.AuthToken = "";
            then();
        }
    });

    private static void Finish(AccountUser? user)
    {
        Preferences.Set(DoneKey, user?.UserId ?? NoAccount);
        Deleted.Raise();
        Dialogs.ShowMessage(Ui.Key("Cloud_Title"), Ui.Key(ResultKey(user)), Ui.Key("GenericOk"));
    }
}
