namespace Fernhallow.Tests;

/// <summary>
/// Base class of tests with two installations of the game and one cloud service, connected over HTTP. Only accounts and the cloud are
/// loaded. A village consists of the name and the coins that <see cref="PlayAs"/> saves.
/// </summary>
public abstract class TwoDevices : IDisposable
{
    private const string Scene = "Two devices";

    private protected readonly HeadlessGame Game = new(); // must be the first field, because it creates the save folder
    private readonly CloudService _cloud;
    private readonly string _root = App.PersistentFolder;

    private protected TwoDevices()
    {
        Game.BackgroundWorkTimeout = TimeSpan.Zero; // the tests delay answers on purpose, so the frames must not wait for them
        _cloud = new CloudService(Path.Combine(_root, "service"));
        GameSetup.Register();
        Scenes.Register(Scene, Services, OnlineSetup.Cloud, CloudDifferenceManager.Compose, AccountWindow.Compose);
        Scenes.SetStartScene(Scene);
        SwitchTo("mill");
    }

    private protected AccountServices Service => _cloud.Accounts;

    private protected string Description => _cloud.Description;

    private protected void RevokeTokens() => _cloud.RevokeTokens();

    /// <summary>
    /// Replaces the next answers of the service, for example to lose or delay them. The service has processed the request by then.
    /// </summary>
    private protected Func<string, StandInServer.Reply> Line { set => _cloud.Line = value; }

    private protected string Device { get; private set; } = "";

    private protected static string Village => SaveManager.GetPersistentVariable("User", "Name", "")!;

    private protected static CloudDifferenceManager CloudDifference => Scenes.Find<CloudDifferenceManager>(includeInactive: true)!;

    private protected static bool IsQuestionOpen => CloudDifference.Owner.Active;

    public virtual void Dispose()
    {
        Preferences.Close();
        App.PersistentFolder = _root;
        Game.Dispose();
        _cloud.Dispose();
        GameSetup.Register(); // restores the start scene
        GC.SuppressFinalize(this);
    }

    /// <summary>Ends the running game and starts it on the given device.</summary>
    private protected void SwitchTo(string device, bool killed = false)
    {
        Game.Restart(killed);
        Preferences.Close();
        Device = device;
        App.PersistentFolder = Path.Combine(_root, device);
        Directory.CreateDirectory(App.PersistentFolder);
        _cloud.Connect(App.PersistentFolder);
        Preferences.Open(App.PersistentFolder);
        Preferences.Set("PlayerAge", 30);
        StartServices();
    }

    private protected void StartServices()
    {
        Game.Run(0.1f);
        FirebaseManager.Instance.InitFirebase();
        if (FirebaseManager.IsLoggedIn()) AwaitCopyCheck(static () => { });
    }

    private protected void Wait(Func<bool> condition) => StandInServer.Await(Game, condition);

    private protected static void PlayAs(string village)
    {
        SaveManager.SetPersistentVariable("User", "Name", village);
        SaveManager.SetPersistentVariable("Currency", "Coins", village.Sum(static c => c * 7));
        SaveManager.Serialize();
    }

    private protected void SignIn(string email, string password = "acorns") =>
        AwaitCopyCheck(() =>
        ZeltAuthenticationManager.Instance.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(email, password, ""));

    private protected void Register(string email) => AwaitCopyCheck(
        () => ZeltAuthenticationManager.Instance.EmailAuthenticationManager.CreateUserWithEmailAndPasswordAsync(
            email, "acorns", "Robin", ""));

    private protected static void SignOut() => Scenes.Find<CloudDataView>()!.OnLogoutButton();

    /// <returns>Whether the game reports that the copy was sent.</returns>
    private protected bool Send() => CloudService.Send(Game, CloudManager.Instance.UploadLocalSave);

    /// <summary>Replaces the local village with the one in the cloud. The game restarts with it.</summary>
    private protected void KeepCloudVillage()
    {
        Assert.True(CloudDifference.keepCloudSaveButton.IsInteractable && CloudDifference.keepLocalDataButton.IsInteractable);
        CloudDifference.KeepCloudSave();
        StartServices();
    }

    /// <summary>Returns the name of the village in a cloud copy.</summary>
    private protected static string VillageIn(string copy) => CloudService.VillageIn(copy).Name;

    private static SceneObject Services() => new("Services")
    {
        Components =
            { new FirebaseManager(), new GraphqlServices(), new ZeltAuthenticationManager(), new PlayGamesSetup(), new LocalData() },
    };

    /// <summary>Runs the action, then waits until the cloud copy was checked or the sign-in has failed.</summary>
    private protected void AwaitCopyCheck(Action action)
    {
        var isDone = false;
        void Done() => isDone = true;
        void Failed(object? sender, EventArgs? e) => isDone = true;
        CloudManager.OnCloudManagerSignIn += Done;
        CloudManager.OnNoCopy += Done;
        CloudManager.OnDamagedCopy += Done;
        FirebaseManager.Instance.AuthOnSignInFailure += Failed;
        FirebaseManager.Instance.AuthOnCreateFailure += Failed;
        action();
        Wait(() => isDone);
        CloudManager.OnCloudManagerSignIn -= Done;
        CloudManager.OnNoCopy -= Done;
        CloudManager.OnDamagedCopy -= Done;
        FirebaseManager.Instance.AuthOnSignInFailure -= Failed;
        FirebaseManager.Instance.AuthOnCreateFailure -= Failed;
        Game.Run(0.1f);
    }
}
