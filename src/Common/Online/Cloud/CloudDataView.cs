namespace Fernhallow;

/// <summary>
/// The account panel. It shows the player's account, the values of the village, and a balloon for the state of the cloud copy. It also
/// handles events while it is closed, because signing in starts the search for the player's village.
/// </summary>
public sealed class CloudDataView : Component
{
    private const string SearchingKey = "Cloud_Looking";

    /// <summary>Whether there is no copy in the cloud. The row with the date of the last upload shows it.</summary>
    private bool _hasNoCopy;

    public required AuthViewController authViewController { get; init; }

    /// <summary>
    /// The question which of two villages to keep. It has a canvas of its own, because the account window may be closed when it appears.
    /// </summary>
    public CloudDifferenceManager cloudDifferenceManager => field ??= Scenes.Find<CloudDifferenceManager>(includeInactive: true)!;
    public required Label userID { get; init; }
    public required Button logoutButton { get; init; }
    public required Button uploadSave { get; init; }
    public required Button deleteAccount { get; init; }

    /// <summary>Container for the rows of values.</summary>
    public required SceneObject content { get; init; }
    public required LocalizeZeltTextUI Status { get; init; }
    public required BalloonPanel Balloon { get; init; }

    internal static bool IsGuest => FirebaseManager.firebaseUser is { ProviderData.Count: 0 };

    /// <summary>Asks the player which village to keep, as soon as no other window or dialogue is open.</summary>
    public void ShowDifferenceManager(CloudData cloudData)
    {
        cloudDifferenceManager.cloudData = cloudData;
        Run(RunWhenFree(() =>
        {
            if (FirebaseManager.IsLoggedIn() && cloudDifferenceManager.cloudData is { IsWhole: true })
                cloudDifferenceManager.ShowConflictsResolver();
        }));
    }

    /// <summary>
    /// Updates the values, and searches for the cloud copy again. Another computer may have uploaded a newer copy, which must not be
    /// replaced without a question.
    /// </summary>
    public void Refresh()
    {
        UpdateInfo();
        CloudManager.Instance.SaveChecked = false;
        ShowStatus(SearchingKey, "Sinks");
        FirebaseManager.Instance.GetToken();
    }

    public void UpdateInfo()
    {
        var user = FirebaseManager.firebaseUser;
        userID.Text = user is null ? Localization.Get("Cloud_Nobody")
            : user.Email.Length > 0 ? user.Email : user.DisplayName.Length > 0 ? user.DisplayName
            : Localization.Get(IsGuest ? "Cloud_Guest" : "Account_Card_Title");
        ShowCurrentItems();
    }

    public void ShowCurrentItems()
    {
        LocalData.Instance.ReloadData();
        ItemDifferenceView.Fill(content, LocalData.Instance.localDatas);
        if (_hasNoCopy) content.Children[^1].Get<ItemDifferenceView>()!.differenceValue.Text = Localization.Get("Cloud_NeverSent");
    }

    public void UploadSave()
    {
        ShowStatus("Cloud_Sending", "Rises");
        uploadSave.Interactable = deleteAccount.Interactable = false;
        CloudManager.Instance.UploadLocalSave();
    }

    /// <summary>Deletes the cloud copy after the player has confirmed it. The account stays.</summary>
    public void RemoveAccount() => Dialogs.Ask(Ui.Key("Cloud_Delete"), Ui.Key("Cloud_DeleteSure"),
        (Ui.Key("Cloud_Delete"), () => CloudManager.Instance.DeleteUser(
            () => ShowStatus(CopyDeletion.ResultKey(FirebaseManager.firebaseUser), "Waits"),
            () => ShowError("Cloud_NotDeleted"))), (Ui.Key("Cloud_DeleteNo"), null));

    public void OnLogoutButton() => SignOut(IsGuest, ConfirmSignOut);

    /// <summary>Signs the player out. A guest has to confirm it, because a guest can't sign in to the same account again.</summary>
    /// <param name="isGuest">Whether the player is signed in as a guest.</param>
    /// <param name="leave">Signs the player out.</param>
    internal static void SignOut(bool isGuest, Action leave)
    {
        if (isGuest)
        {
            Dialogs.Ask(Ui.Key("Account_SignOut"), Ui.Key("Cloud_GuestLeaves"),
                (Ui.Key("Account_SignOut"), LeaveCopy), (Ui.Key("Cloud_GuestStays"), null));
        }
        else leave();

        void LeaveCopy()
        {
            leave();
            CopyDeletion.Prevent();
        }
    }

    protected override void OnEnabled()
    {
        Listen(() => FirebaseManager.AuthOnSignIn += OnSignIn, () => FirebaseManager.AuthOnSignIn -= OnSignIn);
        Listen(() => FirebaseManager.AuthOnSignOut += OnSignOut, () => FirebaseManager.AuthOnSignOut -= OnSignOut);
        Listen(FirebaseManager.Instance, h => h.OnLoginSuccess += CancelQuestion, h => h.OnLoginSuccess -= CancelQuestion);
        Listen(FirebaseManager.Instance, h => h.AuthOnSignInFailure += OnUnreachable, h => h.AuthOnSignInFailure -= OnUnreachable);
        Listen(() => CloudManager.OnUploadSuccess += OnSent, () => CloudManager.OnUploadSuccess -= OnSent);
        Listen(() => CloudManager.OnUploadFailed += OnNotSent, () => CloudManager.OnUploadFailed -= OnNotSent);
        Listen(() => CloudManager.OnUploadDenied += OnDenied, () => CloudManager.OnUploadDenied -= OnDenied);
        Listen(() => CloudManager.OnDamagedCopy += OnDamaged, () => CloudManager.OnDamagedCopy -= OnDamaged);
        Listen(() => CloudManager.OnNoCopy += OnNoCopy, () => CloudManager.OnNoCopy -= OnNoCopy);
        Listen(() => CloudManager.OnDownloadCloudInfo += UpdateInfo, () => CloudManager.OnDownloadCloudInfo -= UpdateInfo);
        Listen(() => CloudManager.OnCloudManagerSignIn += OnCloudSignedIn, () => CloudManager.OnCloudManagerSignIn -= OnCloudSignedIn);
        Listen(() => CloudDifferenceManager.OnUpdateSave += ShowCurrentItems,
            () => CloudDifferenceManager.OnUpdateSave -= ShowCurrentItems);
        Listen(() => CloudManager.OnConflictResolver += ShowDifferenceManager,
            () => CloudManager.OnConflictResolver -= ShowDifferenceManager);
        logoutButton.Clicked += OnLogoutButton;
        uploadSave.Clicked += UploadSave;
        deleteAccount.Clicked += RemoveAccount;
    }

    protected override void OnDisabled()
    {
        logoutButton.Clicked -= OnLogoutButton;
        uploadSave.Clicked -= UploadSave;
        deleteAccount.Clicked -= RemoveAccount;
    }

    /// <summary>
    /// Runs an action as soon as no other window or dialogue is open. The account window doesn't count, because a player who has opened it
    /// is waiting for this action.
    /// </summary>
    private IEnumerator<Wait> RunWhenFree(Action then)
    {
        yield return Wait.Until(() => GameStates.CanInterruptFor(authViewController.ShowsAccount ? MenuController.Instance : null));
        then();
    }

    private void OnSignIn()
    {
        if (!FirebaseManager.Instance.IsEnabled()) return; // the token arrived after the player had turned out to be a child
        authViewController.SwitchToCloudDataView();
        if (!CloudManager.Instance.SaveChecked) ShowStatus(SearchingKey, "Sinks");
        var needsCard = CloudManager.Instance.AuthClass is GoogleAuthenticationManager;
        // Tries to sign in again. At the start of the game, another program may have locked the file with the player's token.
        if (needsCard) PlayGamesManager.AuthenticatePlayGamesOnStart();
        CloudManager.Instance.DownloadDataFromCloud();
        // If the player isn't signed in at the games service, no event reports that the download has failed.
        if (needsCard && !PlayGamesManager.IsAuthenticated())
        {
            if (PlayGames.HasDiskError) ShowStatus("Cloud_Unreachable", "Rains");
            else ShowStatus("Cloud_NoCard", "Drops");
        }
        UpdateInfo();
    }

    private void OnSignOut()
    {
        CancelQuestion();
        userID.Text = "Unauthorized"; // never visible, because the panel closes
        authViewController.SwitchToSignUpScreen();
    }

    /// <summary>
    /// Closes the question which village to keep, because it was meant for the previous player. With a slow connection, it may still be
    /// open when the next player has signed in.
    /// </summary>
    private void CancelQuestion()
    {
        StopRoutines();
        cloudDifferenceManager.Owner.Active = false;
    }

    private void OnCloudSignedIn() => ShowStatus("Cloud_Ready", "Waits");

    private void OnSent()
    {
        // Without an online service, the cloud copy is stored beside the save. The message says so, because such a copy is lost with the
        // computer.
        var service = CloudManager.Instance.AuthClass is GoogleAuthenticationManager ? PlayGames.Service : GraphClient.Service;
        ShowStatus(ServiceAddresses.IsSet(service) ? "Cloud_Sent" : "Cloud_SentHere", null);
        UpdateInfo();
    }

    private void OnNotSent() => ShowError("Cloud_NotSent", () => Dialogs.Ask(
        Ui.Key("Cloud_Title"), Ui.Key("Cloud_FlyAgain"), (Ui.Key("Cloud_Later"), null), (Ui.Key("Cloud_Again"), UploadSave)));

    /// <summary>
    /// Shows that the upload was refused, and searches for the cloud copy again. An upload is allowed only after a successful search.
    /// </summary>
    private void OnDenied()
    {
        ShowError("Cloud_Denied");
        FirebaseManager.Instance.GetToken();
    }

    private void OnUnreachable(object? sender, EventArgs? e)
    {
        if (FirebaseManager.IsLoggedIn()) ShowStatus("Cloud_Unreachable", "Rains");
    }

    private void ConfirmSignOut()
    {
        FirebaseManager.Instance.SignOut();
        CloudManager.Instance.SaveChecked = false;
        authViewController.SwitchToSignUpScreen();
    }

    /// <summary>
    /// Shows that there is no cloud copy. If the service didn't answer, a copy may exist, and the player must not be invited to replace it.
    /// </summary>
    private void OnNoCopy()
    {
        if (CloudManager.Instance.HasServiceAnswered) ShowStatus("Cloud_None", "Waits");
        else ShowStatus("Cloud_Unreachable", "Rains");
    }

    private void OnDamaged() => ShowStatus("Cloud_Damaged", "Waits");

    /// <summary>Shows an error on the panel. If the window is closed, a message appears as soon as the player is free.</summary>
    /// <param name="showMessage">Shows the message. Null for a message with the text of the key.</param>
    private void ShowError(string key, Action? showMessage = null)
    {
        ShowStatus(key, "Drops");
        if (authViewController.ShowsAccount || !FirebaseManager.IsLoggedIn()) return;
        Run(RunWhenFree(showMessage ?? (() => Dialogs.ShowMessage(Ui.Key("Cloud_Title"), Ui.Key(key), Ui.Key("GenericOk")))));
    }

    private void ShowStatus(string key, string? clip)
    {
        Status.Show(key);
        // The buttons are disabled during the search, because it may end with a question. A tap that was meant for a button could answer
        // this question by accident.
        uploadSave.Interactable = key != SearchingKey;
        deleteAccount.Interactable = key is not (
            SearchingKey or "Cloud_None" or "Cloud_Deleted" or "Cloud_DeletedNameless" or "Cloud_NoCard");
        if (clip != null) Balloon.Play(clip);
        _hasNoCopy = key switch
        {
            "Cloud_None" or "Cloud_Deleted" or "Cloud_DeletedNameless" => true,
            "Cloud_Ready" or "Cloud_Sent" or "Cloud_SentHere" or "Cloud_Damaged" => false,
            _ => _hasNoCopy, // unchanged during an upload or search, and after an error
        };
        ShowCurrentItems();
    }
}
