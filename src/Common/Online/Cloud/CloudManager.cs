using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Keeps a copy of the village where the player has signed in, and brings it back on another device. It never decides between two
/// villages: the player does.
/// </summary>
public sealed class CloudManager : Singleton<CloudManager>
{
    internal const string AuthProvider = "AuthProvider";

    public static event Action? OnUploadSuccess;

    /// <summary>It could not be kept; the village here is as it was.</summary>
    public static event Action? OnUploadFailed;
    public static event Action? OnDownloadCloudInfo;

    /// <summary>The copy was looked at.</summary>
    public static event Action? OnCloudManagerSignIn;
    public static event Action? OnUploadDenied;

    /// <summary>There is none, or none could be fetched: the player may send one.</summary>
    public static event Action? OnNoCopy;

    /// <summary>What came from the cloud is no village.</summary>
    public static event Action? OnDamagedCopy;

    /// <summary>There are two villages, and the player has to choose.</summary>
    public static event Action<CloudData>? OnConflictResolver;

    public User? currentUser { get; set; } = new();
    public CloudData CloudData { get; init; } = null!; // both authored, though the one that is missing could be made without
    public CloudAvatarData CloudAvatarData { get; init; } = null!;
    public List<IDataCloud> dataClouds { get; } = [];
    public bool CanUpload { get; private set; }

    /// <summary>The last search for a copy reached the service: when there was none, there is none.</summary>
    public bool HasServiceAnswered { get; private set; }

    /// <summary>The copy was compared since the sign-in.</summary>
    public bool SaveChecked { get; set; }

    /// <summary>This village was last sent by another player.</summary>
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

    /// <summary>Never for a minor, and never where services can't work.</summary>
    internal static bool IsAvailable => CloudUtils.IsUserAdult() && Scenes.The<FirebaseManager>()?.CheckDependencies() == true;

    public static VariableBase? SaveDate => SaveManager.GetPersistentVariableBase("System", "SaveDate");

    /// <summary>
    /// Until an answer comes nobody knows whether the cloud holds the copy that was sent or one before. All are this village's, and these
    /// are the ones that <see cref="SaveDate"/> doesn't tell: whose they are, and their times.
    /// </summary>
    private static string OtherCopies
    {
        get => SaveManager.GetPersistentVariable("System", "OtherCopies", "")!;
        set => SaveManager.SetPersistentVariable("System", "OtherCopies", value);
    }

    /// <summary>Remembers how the player has signed in.</summary>
    public void OnLoginSuccess()
    {
        if (FirebaseManager.firebaseUser is not { } user)
        {
            Log.Warning("Not Logged Yet");
            return;
        }
        if (user.ProviderData.Count == 0) Preferences.Set(AuthProvider, "password"); // a guest's village lies there, too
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
        var ways = ZeltAuthenticationManager.Instance;
        switch (Preferences.GetText(AuthProvider))
        {
            case PlayGames.Google:
                AuthClass = ways.GoogleAuthenticationManager;
                break;
            case "password":
                AuthClass = ways.EmailAuthenticationManager;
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
            if (!IsCurrentPlayer(player)) return; // it says nothing about the next player's copy
            CanUpload = true;
            HasServiceAnswered = currentUser != before; // each answer brings a new record
            OnNoCopy.Raise();
        });
    }

    /// <summary>Compares the copy with the village here.</summary>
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
            Log.Warning("What came from the cloud is no village.");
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
            OtherCopies = ""; // should the service ever bring one of them back, the player is asked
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

    /// <returns>False for a text that holds nothing of this kind.</returns>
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

    /// <summary>Sends a copy only when nothing stands against it.</summary>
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
        var (player, before) = (FirebaseManager.firebaseUser?.UserId, SaveDate!.GetValue<DateTime>());
        RememberCopy(player, before);
        CloudData.UploadLocalDataToCloud();
        CloudAvatarData.GetAvatar();
        var payload = RecordJson.Write(new CloudDictionary(dataClouds.Select(static b => b.Serialize())));
        Preferences.Flush(); // whatever happens now, this village knows what it has sent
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
                SaveDate.SetValue(before); // the copy before this one still counts, and needs no question
            }
            if (IsCurrentPlayer(player)) OnUploadFailed.Raise();
        });

        bool IsLast() => SaveDate!.GetValue<DateTime>() == sent; // else another one, perhaps another player's, is on its way or there
    }

    /// <summary>The village in the cloud takes the place of the one here, which stays in the folder of saves. The game restarts.</summary>
    /// <returns>False when it is no village; then nothing has changed.</returns>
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

    /// <summary>After the account itself is gone.</summary>
    public void AfterUserRemoved()
    {
        Log.Info("AfterUserRemoved");
        Preferences.Delete("CloudDeviceId");
        Log.Info(this + " - User deleted successfully");
        CanUpload = false;
    }

    /// <summary>It sleeps for a minor, who may have grown up, or changed a choice, since the start.</summary>
    internal static void Wake()
    {
        if (CloudUtils.IsUserAdult()) Scenes.Find<CloudManager>(includeInactive: true)?.Owner.Active = true;
    }

    internal void DeleteUser(Action? done, Action? failed) => AuthClass?.DeleteData(done, failed);

    internal void Register(IDataCloud block)
    {
        if (!dataClouds.Contains(block)) dataClouds.Add(block);
    }

    /// <summary>Nobody, or somebody else, is signed in: what is known of the last copy holds no longer.</summary>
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
        Log.Info("Somebody has signed in before the cloud was there.");
        OnLoginSuccess();
        MainThread.Post(hub.CallSignInCloud); // the views are not awake yet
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
