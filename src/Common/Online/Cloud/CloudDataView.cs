namespace Fernhallow;

/// <summary>
/// What a signed-in player sees: whose account it is and how the village stands, and beside it a balloon that tells how the copy goes.
/// It listens also while its panel is closed, for a sign-in begins the search for the player's village.
/// </summary>
public sealed class CloudDataView : Component
{
    private const string SearchingKey = "Cloud_Looking";

    /// <summary>Nothing lies up there, and the row that tells when something was sent says so.</summary>
    private bool _hasNoCopy;

    public required AuthViewController authViewController { get; init; }

    /// <summary>On a canvas of its own: this window is closed when it asks.</summary>
    public CloudDifferenceManager cloudDifferenceManager => field ??= Scenes.Find<CloudDifferenceManager>(includeInactive: true)!;
    public required Label userID { get; init; }
    public required Button logoutButton { get; init; }
    public required Button uploadSave { get; init; }
    public required Button deleteAccount { get; init; }

    /// <summary>Holds the rows of values.</summary>
    public required SceneObject content { get; init; }
    public required LocalizeZeltTextUI Status { get; init; }
    public required BalloonPanel Balloon { get; init; }

    internal static bool IsGuest => FirebaseManager.firebaseUser is { ProviderData.Count: 0 };

    /// <summary>The player is asked as soon as nothing else has the attention.</summary>
    public void ShowDifferenceManager(CloudData cloudData)
    {
        cloudDifferenceManager.cloudData = cloudData;
        Run(RunWhenFree(() =>
        {
            if (FirebaseManager.IsLoggedIn() && cloudDifferenceManager.cloudData is { IsWhole: true })
                cloudDifferenceManager.ShowConflictsResolver();
        }));
    }

    /// <summary>The player looks at the account: the numbers are today's, and so is the copy. Another computer may have sent one since,
    /// which must not be replaced without a word.</summary>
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

    /// <summary>The account stays; its copy goes, when the player says so once more.</summary>
    public void RemoveAccount() => Dialogs.Ask(Ui.Key("Cloud_Delete"), Ui.Key("Cloud_DeleteSure"),
        (Ui.Key("Cloud_Delete"), () => CloudManager.Instance.DeleteUser(
            () => ShowStatus("Cloud_Deleted", "Waits"), () => ShowError("Cloud_NotDeleted"))), (Ui.Key("Cloud_DeleteNo"), null));

    public void OnLogoutButton() => Leave(IsGuest, ConfirmSignOut);

    /// <summary>A guest is asked first: nothing leads back to that account.</summary>
    internal static void Leave(bool isGuest, Action leave)
    {
        if (isGuest)
        {
            Dialogs.Ask(Ui.Key("Account_SignOut"), Ui.Key("Cloud_GuestLeaves"),
                (Ui.Key("Account_SignOut"), leave), (Ui.Key("Cloud_GuestStays"), null));
        }
        else leave();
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

    /// <summary>As soon as nothing else has the player's attention. Whoever looks at the account waits for just this.</summary>
    private IEnumerator<Wait> RunWhenFree(Action then)
    {
        yield return Wait.Until(() => GameStates.CanInterruptFor(authViewController.ShowsAccount ? MenuController.Instance : null));
        then();
    }

    private void OnSignIn()
    {
        if (!FirebaseManager.Instance.IsEnabled()) return; // the token came after the player had said to be a child
        authViewController.SwitchToCloudDataView();
        if (!CloudManager.Instance.SaveChecked) ShowStatus(SearchingKey, "Sinks");
        var needsCard = CloudManager.Instance.AuthClass is GoogleAuthenticationManager;
        if (needsCard) PlayGamesManager.AuthenticatePlayGamesOnStart(); // another program may have held the card then
        CloudManager.Instance.DownloadDataFromCloud();
        if (needsCard && !PlayGamesManager.IsAuthenticated()) // nobody else answers
        {
            if (PlayGames.HasDiskError) ShowStatus("Cloud_Unreachable", "Rains");
            else ShowStatus("Cloud_NoCard", "Drops");
        }
        UpdateInfo();
    }

    private void OnSignOut()
    {
        CancelQuestion();
        userID.Text = "Unauthorized"; // nobody sees it: the panel closes
        authViewController.SwitchToSignUpScreen();
    }

    /// <summary>It was the last player's. Of two sign-ins over a slow line, the second one may come while it is asked.</summary>
    private void CancelQuestion()
    {
        StopRoutines();
        cloudDifferenceManager.Owner.Active = false;
    }

    private void OnCloudSignedIn() => ShowStatus("Cloud_Ready", "Waits");

    private void OnSent()
    {
        // Without a service the copy lies beside the save: nobody may rely on it who changes the computer.
        var service = CloudManager.Instance.AuthClass is GoogleAuthenticationManager ? PlayGames.Service : GraphClient.Service;
        ShowStatus(ServiceAddresses.IsSet(service) ? "Cloud_Sent" : "Cloud_SentHere", null);
        UpdateInfo();
    }

    private void OnNotSent() => ShowError("Cloud_NotSent", () => Dialogs.Ask(
        Ui.Key("Cloud_Title"), Ui.Key("Cloud_FlyAgain"), (Ui.Key("Cloud_Later"), null), (Ui.Key("Cloud_Again"), UploadSave)));

    /// <summary>The copy was never looked for, or the search had no answer: it begins anew.</summary>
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

    /// <summary>Nobody is invited to send a copy in the place of one that only could not be fetched.</summary>
    private void OnNoCopy()
    {
        if (CloudManager.Instance.HasServiceAnswered) ShowStatus("Cloud_None", "Waits");
        else ShowStatus("Cloud_Unreachable", "Rains");
    }

    private void OnDamaged() => ShowStatus("Cloud_Damaged", "Waits");

    /// <summary>Whoever has closed the window since, or never opened it, is told all the same.</summary>
    private void ShowError(string key, Action? tell = null)
    {
        ShowStatus(key, "Drops");
        if (authViewController.ShowsAccount || !FirebaseManager.IsLoggedIn()) return;
        Run(RunWhenFree(tell ?? (() => Dialogs.ShowMessage(Ui.Key("Cloud_Title"), Ui.Key(key), Ui.Key("GenericOk")))));
    }

    private void ShowStatus(string key, string? clip)
    {
        Status.Show(key);
        // What is found may be a question, and a tap that is on its way to one of these would answer it.
        uploadSave.Interactable = key != SearchingKey;
        deleteAccount.Interactable = key is not (SearchingKey or "Cloud_None" or "Cloud_Deleted" or "Cloud_NoCard");
        if (clip != null) Balloon.Play(clip);
        _hasNoCopy = key switch
        {
            "Cloud_None" or "Cloud_Deleted" => true,
            "Cloud_Ready" or "Cloud_Sent" or "Cloud_SentHere" or "Cloud_Damaged" => false,
            _ => _hasNoCopy, // the balloon is on its way, or got lost
        };
        ShowCurrentItems();
    }
}
