using System.Globalization;
using System.Text.Json;

namespace Fernhallow.Bench;

/// <summary>The other end of <see cref="GameProcess"/>: the real village with its account, played by the lines that come in.</summary>
internal sealed class GameCommandHandler
{
    private const float TimeoutSeconds = 10;

    private readonly HeadlessGame _game;

    private GameCommandHandler(string folder, string at)
    {
        _game = new HeadlessGame(at);
        App.PersistentFolder = folder;
        Preferences.Open(folder);
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
        GameSetup.Register();
        SaveManager.Initialize();
        if (SaveManager.LoadedEmpty)
        {
            NewGame.SkipTutorial();
            // Nobody leads to what stands already, and so nothing keeps the player from the question.
            var guided = Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials;
            SavedVillage.Write(0, guided.Select(static t => t.idBuilding));
        }
        Loop.Start();
        Enter();
    }

    private static CloudDifferenceManager CloudDifference => Scenes.Find<CloudDifferenceManager>(includeInactive: true)!;

    internal static void Play(string folder, string at)
    {
        var device = new GameCommandHandler(folder, at);
        device.WriteState(hasWorked: true);
        while (true)
        {
            string? order;
            while (!ChildProcess.InputLines.TryTake(out order, millisecondsTimeout: 10)) device._game.Step(0.02f);
            device.WriteState(device.Execute(order.Split(' ', 2)));
        }
    }

    private bool Execute(string[] order)
    {
        switch (order)
        {
            case ["play", var village]:
                SaveManager.SetPersistentVariable("User", "Name", village);
                CurrencyManager.Data.AddCoins(village.Sum(static c => c));
                SaveManager.Serialize();
                Preferences.Flush();
                return true;
            case ["register", var email]:
                return SignIn(w => w.CreateUserWithEmailAndPasswordAsync(email, "acorns", "Robin", ""));
            case ["enter", var email]:
                return SignIn(w => w.SignInWithEmailAndPasswordAsync(email, "acorns", ""));
            case ["leave"]:
                Scenes.Find<CloudDataView>()!.OnLogoutButton();
                return true;
            case ["send"]:
                return CloudService.Send(_game, CloudManager.Instance.UploadLocalSave);
            case ["keep-here"]:
                return CloudService.Send(_game, CloudDifference.KeepLocalSave);
            case ["keep-there"]:
                CloudDifference.KeepCloudSave();
                Enter();
                return true;
            default:
                throw new ArgumentException(string.Join(' ', order));
        }
    }

    /// <summary>Through the first scenes into the village, and until the account's copy was looked for.</summary>
    private void Enter()
    {
        for (var frame = 0; frame < 2 || Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading; frame++)
        {
            if (frame > 600) throw new TimeoutException("The village never came.");
            _game.Step(0.1f);
        }
        AwaitCopyCheck();
    }

    /// <summary>A lost answer is not waited for long. The question which village stays comes when nothing else has the player.</summary>
    private void AwaitCopyCheck()
    {
        StandInServer.AwaitAtMost(_game, 2, static () => !FirebaseManager.IsLoggedIn() || CloudManager.Instance.CanUpload);
        for (var frame = 0; frame < 100 && !CloudDifference.Owner.Active && !Fernhallow.GameStates.CanInterrupt; frame++)
        {
            MenuController.Instance.MenuSystem.CloseAll();
            _game.Step(0.1f);
        }
        _game.Run(0.2f);
    }

    private bool SignIn(Action<EmailAuthenticationManager> begin)
    {
        var hub = FirebaseManager.Instance;
        bool? isIn = null;
        void Yes() => isIn = true;
        void No(object? sender, EventArgs? e) => isIn = false;
        hub.OnLoginSuccess += Yes;
        FirebaseErrorHandler.OnSecondLogin += Yes;
        hub.AuthOnSignInFailure += No;
        hub.AuthOnCreateFailure += No;
        begin(ZeltAuthenticationManager.Instance.EmailAuthenticationManager);
        StandInServer.AwaitAtMost(_game, TimeoutSeconds, () => isIn != null);
        hub.OnLoginSuccess -= Yes;
        FirebaseErrorHandler.OnSecondLogin -= Yes;
        hub.AuthOnSignInFailure -= No;
        hub.AuthOnCreateFailure -= No;
        AwaitCopyCheck();
        return isIn ?? throw new TimeoutException("Nobody says whether the sign-in has worked.");
    }

    private void WriteState(bool hasWorked)
    {
        var offered = CloudDifference.Owner.Active ? CloudService.VillageIn(CloudManager.Instance.currentUser!.raw) : default;
        var village = new GameProcess.Village(
            SaveManager.GetPersistentVariable("User", "Name", "")!, CurrencyManager.Data.Coins.ToString(CultureInfo.InvariantCulture));
        Console.WriteLine(JsonSerializer.Serialize(new GameProcess.State(
            village, CloudDifference.Owner.Active ? new GameProcess.Village(offered.Name, offered.Coins) : null,
            FirebaseManager.firebaseUser?.UserId ?? "", hasWorked,
            _game.Lines.Where(static l => l is { Level: LogLevel.Error, Text: not "Restore" })
                .Select(static l => l.Text).FirstOrDefault())));
    }
}
