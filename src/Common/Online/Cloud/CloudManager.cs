using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Uploads a copy of the village to the player's account, and restores it on another device. If there are two different villages, the
/// player chooses which one to keep.
/// </summary>
public sealed class CloudManager : Singleton<CloudManager>
{
    internal const string AuthProvider = "AuthProvider";

    public static event Action? OnUploadSuccess;

    /// <summary>Raised when an upload has failed. The local village is unchanged.</summary>
    public static event Action? OnUploadFailed;
    public static event Action? OnDownloadCloudInfo;

    /// <summary>Raised when the cloud copy has been compared with the local village.</summary>
    public static event Action? OnCloudManagerSignIn;
    public static event Action? OnUploadDenied;

    /// <summary>Raised when no cloud copy was found or downloaded. The player may upload one then.</summary>
    public static event Action? OnNoCopy;

    /// <summary>Raised when the downloaded copy isn't a valid village.</summary>
    public static event Action? OnDamagedCopy;

    /// <summary>Raised when the cloud copy and the local village differ, so that the player has to choose one.</summary>
    public static event Action<CloudData>? OnConflictResolver;

    public User? currentUser { get; set; } = new();
    public CloudData CloudData { get; init; } = null!; // this and the next property are set in CloudTemplates
    public CloudAvatarData CloudAvatarData { get; init; } = null!;
    public List<IDataCloud> dataClouds { get; } = [];
    public bool CanUpload { get; private set; }

    /// <summary>
    /// Whether the service answered the last search for a cloud copy. Without an answer, a copy may exist although none was found.
    /// </summary>
    public bool HasServiceAnswered { get; private set; }

    /// <summary>Whether the cloud copy has been compared with the local village since the player signed in.</summary>
    public bool SaveChecked { get; set; }

    /// <summary>Whether the local village was last uploaded by another account.</summary>
    public bool areDifferentAccounts { get; set; }

    public ICloudSave? AuthClass
    {
        get
        {
            SetAuthClass();
            return field;
        }
        private set;
    }

    /// <summary>
    /// Whether cloud copies can be used at all. False for children, and on computers where the online services don't work.
    /// </summary>
    internal static bool IsAvailable => CloudUtils.IsUserAdult() && Scenes.The<FirebaseManager>()?.CheckDependencies() == true;

    public static VariableBase? SaveDate => SaveManager.GetPersistentVariableBase("System", "SaveDate");

    /// <summary>
    /// Uploads that the service has not confirmed: the ID of the account, followed by the times of these uploads. Any of them may be in the
    /// cloud. They all come from this village, so the player isn't asked to choose.
    /// </summary>
    private static string OtherCopies
    {
        get => SaveManager.GetPersistentVariable("System", "OtherCopies", "")!;
        set => SaveManager.SetPersistentVariable("System", "OtherCopies", value);
    }

    /// <summary>Saves the service with which the player has signed in.</summary>
    public void OnLoginSuccess()
    {
        if (FirebaseManager.firebaseUser is not { } user)
        {
            Log.Warning("Not Logged Yet");
            return;
        }
        if (Preferences.GetText(CopyDeletion.DoneKey) != user.UserId) Preferences.Delete(CopyDeletion.DoneKey); // another account
        // guests have no provider, and their villages are stored like those of players with a password
        if (user.ProviderData.Count == 0) Preferences.Set(AuthProvider, "password");
        foreach (var (provider, _) in user.ProviderData.Where(static p => p.ProviderId != "firebase"))
        {
            if (provider is PlayGames.Google or "password")
            {
                Preferences.Set(AuthProvider, provider);
                return;
            }
            Log.Info("FirebaseManager.firebase User.ProviderId:  " + provider);
        }
    }

    public void SetAuthClass()
    {
        var managers = ZeltAuthenticationManager.Instance;
        switch (Preferences.GetText(AuthProvider))
        {
            case PlayGames.Google:
                AuthClass = managers.GoogleAuthenticationManager;
                break;
            case "password":
                AuthClass = managers.EmailAuthenticationManager;
                break;
            case "" or "apple.com":
                break;
            case var other:
                Log.Warning(other + " is not a valid AuthProvider");
                break;
        }
    }

    public void DownloadDataFromCloud()
    {
        var (player, before) = (FirebaseManager.firebaseUser?.UserId, currentUser);
        AuthClass?.DownloadData(text =>
        {
            if (!IsCurrentPlayer(player)) return;
            CanUpload = HasServiceAnswered = true;
            (currentUser ??= new User()).raw = text;
            CheckSave();
        }, () =>
        {
            if (!IsCurrentPlayer(player)) return; // the answer belongs to another player than the one who is signed in now
            CanUpload = true;
            // each answer creates a new user record, so an unchanged one means that there was no answer
            HasServiceAnswered = currentUser != before;
            OnNoCopy.Raise();
        });
    }

    /// <summary>Compares the downloaded copy with the local village.</summary>
    public void CheckSave()
    {
        Log.Info("CheckSave");
        if (SaveChecked)
        {
            Log.Info("Save: Equal");
            return;
        }
        var savedUID = SaveManager.GetPersistentVariable("System", "CloudID", "");
        if (!SetDownloadedDataToLocal(currentUser?.raw ?? "") || !CloudData.IsWhole)
        {
            Log.Warning("The copy from the cloud contains no complete village.");
            CloudData.Clear();
            SaveChecked = true;
            OnDamagedCopy.Raise();
            return;
        }
        if (currentUser is { uid.Length: > 0 } user && user.uid != savedUID)
        {
            Log.Info(" - savedUID != currentUser.uid");
            areDifferentAccounts = true;
            OnDownloadCloudInfo.Raise();
        }
        if (OtherCopies.Split(' ') is [var sender, .. var times] && sender == FirebaseManager.firebaseUser?.UserId)
        {
            if (times.Contains(CloudData.date)) SaveDate?.SetValue(new DateTime(long.Parse(CloudData.date, CultureInfo.InvariantCulture)));
            // The list is used for one comparison only. If one of these copies is in the cloud again later, the player has to choose.
            OtherCopies = "";
        }
        if (CloudData.CompareSaves() == CloudData.Comparison.User)
        {
            Log.Info("CloudManager, Data does not match. Show Popup ERROR of SYNC");
            OnConflictResolver.Raise(CloudData);
        }
        else
        {
            Log.Info("CloudManager, Data match. CAN UPLOAD");
            CanUpload = true;
        }
        SaveChecked = true;
        OnCloudManagerSignIn.Raise();
    }

    /// <summary>Reads a downloaded copy.</summary>
    /// <returns>False if the text is not a copy of a village.</returns>
    public bool SetDownloadedDataToLocal(string json)
    {
        try
        {
            var entries = CloudDictionary.FromJson(json)?.ToDictionary() ?? [];
            foreach (var block in dataClouds)
            {
                if (entries.TryGetValue(block.GetType().Name, out var text)) block.Deserialize(text);
            }
            return entries.Count > 0;
        }
        catch (FormatException)
        {
            return false;
        }
    }

    public bool IsLogged()
    {
        Log.Info(" - IsLogged");
        return currentUser != null;
    }

    public void UploadLocalSave()
    {
        Log.Info($" - UploadLocalSave, CanUpload: {CanUpload}, IsLogged(): {IsLogged()}");
        if (CanUpload && IsLogged()) UploadDataToCloud();
        else OnUploadDenied.Raise();
    }

    /// <summary>
    /// Uploads a copy of the village if the player is signed in, there is a network, and the search for an earlier copy has ended.
    /// </summary>
    public void WriteData()
    {
        Log.Info(" - WriteData");
        var (isLogged, isOnline) = (IsLogged(), CloudUtils.InternetAvailable());
        Log.Info($" - CanUpload: {CanUpload}, IsLogged: {isLogged}, CloudUtils.InternetAvailable(): {isOnline}");
        if (CanUpload && isLogged && isOnline) UploadLocalSave();
    }

    public void UploadDataToCloud()
    {
        Log.Info(" - SaveDataInCloud");
        CanUpload = true;
        Preferences.Delete(CopyDeletion.DoneKey);
        var (player, before) = (FirebaseManager.firebaseUser?.UserId, SaveDate!.GetValue<DateTime>());
        RememberCopy(player, before);
        CloudData.UploadLocalDataToCloud();
        CloudAvatarData.GetAvatar();
        var payload = RecordJson.Write(new CloudDictionary(dataClouds.Select(static b => b.Serialize())));
        Preferences.Flush(); // saved now, so that a crash can't erase the times of the uploads
        var (sent, listeners) = (SaveDate.GetValue<DateTime>(), OnUploadSuccess);
        AuthClass?.UploadData(payload, () =>
        {
            if (IsLast()) OtherCopies = "";
            if (IsCurrentPlayer(player)) listeners.Raise();
        }, () =>
        {
            Log.Warning("Error Saving");
            if (IsLast())
            {
                RememberCopy(player, sent);
                // The previous copy is probably still in the cloud. Its date is restored, so that the player isn't asked to choose between
                // this copy and the village.
                SaveDate.SetValue(before);
            }
            if (IsCurrentPlayer(player)) OnUploadFailed.Raise();
        });

        bool IsLast() => SaveDate!.GetValue<DateTime>() == sent; // false if another upload has started since, perhaps by another player
    }

    /// <summary>
    /// Replaces the local village with the copy from the cloud, and restarts the game. The old village stays in the folder of saves.
    /// </summary>
    /// <returns>False if the cloud copy isn't a valid village. Nothing has changed then.</returns>
    public bool KeepCloudData()
    {
        Log.Info(" - KeepCloudData");
        CanUpload = true;
        if (!CloudData.IsWhole || !SaveManager.RestoreBackup(CloudData.saveManagerData)) return false;
        LocalData.Instance.ReloadData();
        CloudAvatarData.GetAvatar();
        return true;
    }

    public void DeleteUser() => DeleteUser(null, null);

    /// <summary>Clears the data about an account that was deleted.</summary>
    public void AfterUserRemoved()
    {
        Log.Info("AfterUserRemoved");
        Preferences.Delete("CloudDeviceId");
        Log.Info(this + " - User deleted successfully");
        CanUpload = false;
    }

    /// <summary>
    /// Activates the manager, if the player isn't a child. It was inactive if the player had entered a lower age at the start, or had opted
    /// out.
    /// </summary>
    internal static void Wake()
    {
        if (CloudUtils.IsUserAdult()) Scenes.Find<CloudManager>(includeInactive: true)?.Owner.Active = true;
    }

    internal void DeleteUser(Action? done, Action? failed)
    {
        var player = FirebaseManager.firebaseUser?.UserId ?? "";
        AuthClass?.DeleteData(() =>
        {
            Preferences.Set(CopyDeletion.DoneKey, player);
            done?.Invoke();
        }, failed);
    }

    internal void Register(IDataCloud block)
    {
        if (!dataClouds.Contains(block)) dataClouds.Add(block);
    }

    /// <summary>Clears everything about the last copy, because the player has signed out or another player has signed in.</summary>
    internal void ForgetAccount()
    {
        currentUser = FirebaseManager.firebaseUser == null ? null : new User();
        CanUpload = SaveChecked = false;
        CloudData.Clear();
    }

    protected override void OnEnabled()
    {
        var hub = FirebaseManager.Instance;
        Listen(() => hub.OnLoginSuccess += OnLoginSuccess, () => hub.OnLoginSuccess -= OnLoginSuccess);
        if (!hub.IsEnabled())
        {
            Owner.Active = false;
            return;
        }
        if (!FirebaseManager.waitingCloud) return;
        Log.Info("The player signed in before the cloud manager was ready.");
        OnLoginSuccess();
        MainThread.Post(hub.CallSignInCloud); // called later, because the views aren't active yet
    }

    protected override void OnPause(bool paused)
    {
        if (!paused) SaveChecked = false;
    }

    private static void RememberCopy(string? player, DateTime copy)
    {
        var known = OtherCopies.Split(' ');
        var time = copy.Ticks.ToString(CultureInfo.InvariantCulture);
        if (known[0] != player) OtherCopies = $"{player} {time}";
        else if (!known.Contains(time)) OtherCopies += " " + time;
    }

    private static bool IsCurrentPlayer(string? player) => player == FirebaseManager.firebaseUser?.UserId;
}
