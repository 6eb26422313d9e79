using System.Globalization;
using System.Text.Json;

namespace Fernhallow.Bench;

/// <summary>
/// Plays the game in a child process that <see cref="GameProcess"/> has started. The commands come from the standard input, one in each
/// line. The game is complete, with the village, the account and the cloud copies.
/// </summary>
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
            // The village already has all buildings whose purchase starts a tutorial. Otherwise such a tutorial could start, and delay the
            // question about the village in the cloud.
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
            string? command;
            while (!ChildProcess.InputLines.TryTake(out command, millisecondsTimeout: 10)) device._game.Step(0.02f);
            device.WriteState(device.Execute(command.Split(' ', 2)));
        }
    }

    private bool Execute(string[] command)
    {
        switch (command)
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
                throw new ArgumentException(string.Join(' ', command));
        }
    }

    /// <summary>Waits until the village is loaded and the cloud copy of the account was checked.</summary>
    private void Enter()
    {
        for (var frame = 0; frame < 2 || Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading; frame++)
        {
            if (frame > 600) throw new TimeoutException("The village wasn't loaded in time.");
            _game.Step(0.1f);
        }
        AwaitCopyCheck();
    }

    /// <summary>
    /// Waits at most a few seconds for the check of the cloud copy, because the answer may be lost. If the copy contains another village,
    /// the game asks which one to keep as soon as no other window is open.
    /// </summary>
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
        return isIn ?? throw new TimeoutException("The sign-in had no result in time.");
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
