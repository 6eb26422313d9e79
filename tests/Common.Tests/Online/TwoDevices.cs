namespace Fernhallow.Tests;

/// <summary>
/// Two copies of the game, each with a folder of its own, and one service over a real connection. Only what accounts and cloud need is
/// there; a village is the text and the coins that its player gives it.
/// </summary>
public abstract class TwoDevices : IDisposable
{
    private const string Scene = "Two devices";

    private protected readonly HeadlessGame Game = new(); // first: it makes the folder
    private readonly CloudService _cloud;
    private readonly string _root = App.PersistentFolder;

    private protected TwoDevices()
    {
        Game.BackgroundWorkTimeout = TimeSpan.Zero; // answers may be late here
        _cloud = new CloudService(Path.Combine(_root, "service"));
        GameSetup.Register();
        Scenes.Register(Scene, Services, OnlineSetup.Cloud, CloudDifferenceManager.Compose, AccountWindow.Compose);
        Scenes.SetStartScene(Scene);
        SwitchTo("mill");
    }

    private protected AccountServices Service => _cloud.Accounts;

    private protected string Description => _cloud.Description;

    private protected void RevokeTokens() => _cloud.RevokeTokens();

    /// <summary>How the next answers get lost; the service has done its work by then.</summary>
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
        GameSetup.Register(); // the first scene is the first one again
        GC.SuppressFinalize(this);
    }

    /// <summary>Ends the game and begins it on this device, or on the other one.</summary>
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
        Begin();
    }

    private protected void Begin()
    {
        Game.Run(0.1f);
        FirebaseManager.Instance.InitFirebase();
        if (FirebaseManager.IsLoggedIn()) AwaitCopyCheck(static () => { });
    }

    private protected void Wait(Func<bool> done) => StandInServer.Await(Game, done);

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

    /// <returns>Whether the copy has arrived, as far as the player knows.</returns>
    private protected bool Send() => CloudService.Send(Game, CloudManager.Instance.UploadLocalSave);

    /// <summary>Takes the village of the cloud; the game begins anew with it.</summary>
    private protected void KeepCloudVillage()
    {
        Assert.True(CloudDifference.keepCloudSaveButton.IsInteractable && CloudDifference.keepLocalDataButton.IsInteractable);
        CloudDifference.KeepCloudSave();
        Begin();
    }

    /// <summary>The village in a copy that the service keeps.</summary>
    private protected static string VillageIn(string copy) => CloudService.VillageIn(copy).Name;

    private static SceneObject Services() => new("Services")
    {
        Components =
            { new FirebaseManager(), new GraphqlServices(), new ZeltAuthenticationManager(), new PlayGamesSetup(), new LocalData() },
    };

    /// <summary>Until the player's copy was looked for, or the sign-in has failed.</summary>
    private protected void AwaitCopyCheck(Action begin)
    {
        var isDone = false;
        void Done() => isDone = true;
        void Failed(object? sender, EventArgs? e) => isDone = true;
        CloudManager.OnCloudManagerSignIn += Done;
        CloudManager.OnNoCopy += Done;
        CloudManager.OnDamagedCopy += Done;
        FirebaseManager.Instance.AuthOnSignInFailure += Failed;
        FirebaseManager.Instance.AuthOnCreateFailure += Failed;
        begin();
        Wait(() => isDone);
        CloudManager.OnCloudManagerSignIn -= Done;
        CloudManager.OnNoCopy -= Done;
        CloudManager.OnDamagedCopy -= Done;
        FirebaseManager.Instance.AuthOnSignInFailure -= Failed;
        FirebaseManager.Instance.AuthOnCreateFailure -= Failed;
        Game.Run(0.1f);
    }
}
