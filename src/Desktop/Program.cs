/*
 * Starts the desktop game: reads the switches, claims the save folder so that only one copy uses
 * it, and passes Prepare to DesktopHost.Run as the step that loads content. App.PersistentFolder
 * must be final before the error file and Prepare use it. The exit code is 2 for unreadable
 * switches, 1 for a StartupException, 0 for help or a game that already runs, and otherwise the
 * result of Run.
 */
using System.Globalization;
using Fernhallow;
using Fernhallow.Engine;

const string village = "--village";
const string help = HostOptions.Help + $"\n{village}        a new game begins after the main tutorial";

SystemLibraries.FallBackWithoutIcu();
StartupMessages.Current = GameStartupMessages.Current;
DesktopHost.IsPlayerBuild = !CheatsManager.IsAllowed;
if (args.Contains("--help"))
{
    Console.WriteLine(DesktopHost.IsPlayerBuild ? HostOptions.HelpForPlayers : help);
    return 0;
}
HostOptions options;
try
{
    // Outside player builds, the village switch is removed before parsing, and Prepare looks for
    // it in args itself.
    options = HostOptions.Parse([.. args.Where(static a => DesktopHost.IsPlayerBuild || a != village)], DesktopHost.IsPlayerBuild);
}
catch (FormatException exception)
{
    var errorMessage = string.Format(CultureInfo.InvariantCulture, GameStartupMessages.Current.UnknownSwitches, string.Join(' ', args));
    DesktopHost.ReportFailure(DesktopHost.IsPlayerBuild ? errorMessage : $"{exception.Message}\n\n{help}");
    return 2;
}
if (options.Data != null) App.PersistentFolder = options.Data;
App.Icon = "app-icon";
NumberText.UseCulture();
var folder = App.PersistentFolder;
try
{
    SystemLibraries.CheckOpenSsl();
    using var claim = ProcessLock.ClaimOrActivateOther(folder);
    if (claim != null && options.Data == null) App.PersistentFolder = UserFolder.MoveOldSaves(folder, markerFile: "other-village");
    // If the saves couldn't be moved, the game continues to use the old folder. It has to lock the old folder, too, because an older
    // version of the game may still be using it.
    using var old = App.PersistentFolder == folder ? claim : ProcessLock.ClaimOrActivateOther(App.PersistentFolder);
    // Null if either claim failed: without the first claim the folder stays unchanged, so old is
    // that same null.
    if (old != null)
    {
        ErrorFile.WriteTo(App.PersistentFolder);
        if (DesktopHost.IsPlayerBuild) InstallCheck.Start(GameContent.Folder);
        if (DesktopHost.IsPlayerBuild && options.Data == null) DesktopEntry.Write();
        return DesktopHost.Run(options, Prepare);
    }
    Log.Info(string.Format(CultureInfo.InvariantCulture, StartupMessages.Current.AlreadyRunning, App.ProductName));
    return 0;
}
catch (StartupException failure)
{
    DesktopHost.ReportFailure(failure.Message);
    return 1;
}

void Prepare()
{
    GameContent.PreloadData();
    GameContent.Preload("splash", "ui");
    // Opens on another thread while the setups register. GetResult below waits for it and rethrows
    // its exception unwrapped.
    var preferences = Task.Run(static () => Preferences.Open(App.PersistentFolder));
    GameSetup.Register();
    UnusedSetup.Register();
    preferences.GetAwaiter().GetResult();
    GameContent.Preload("curtain", "world", "buildings", "figures"); // loaded last, because the player sees these pictures later
    if (options.Scene is { } scene)
    {
        if (!Scenes.IsKnown(scene)) throw new StartupException($"There is no scene {scene}");
        Scenes.SetStartScene(scene);
    }
    if (!args.Contains(village)) return;
    SaveManager.Initialize();
    // Saves that already hold a game are left alone.
    if (SaveManager.LoadedEmpty) NewGame.SkipTutorial(withFeatureTutorials: false);
}
