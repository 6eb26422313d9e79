using System.Globalization;
using Fernhallow;
using Fernhallow.Engine;

const string village = "--village";
const string help = HostOptions.Help + $"\n{village}        a new game begins past its first play";

SystemLibraries.DoWithoutLanguages();
StartWords.Current = StartTexts.Current;
DesktopHost.IsForPlayers = !CheatsManager.IsAllowed;
if (args.Contains("--help"))
{
    Console.WriteLine(DesktopHost.IsForPlayers ? HostOptions.HelpForPlayers : help);
    return 0;
}
HostOptions options;
try
{
    options = HostOptions.Parse([.. args.Where(static a => DesktopHost.IsForPlayers || a != village)], DesktopHost.IsForPlayers);
}
catch (FormatException fault)
{
    var misread = string.Format(CultureInfo.InvariantCulture, StartTexts.Current.Misread, string.Join(' ', args));
    DesktopHost.Tell(DesktopHost.IsForPlayers ? misread : $"{fault.Message}\n\n{help}");
    return 2;
}
if (options.Data != null) App.PersistentFolder = options.Data;
App.Icon = "app-icon";
NumberText.UseCulture();
var folder = App.PersistentFolder;
try
{
    SystemLibraries.CheckSecrets();
    using var claim = OneProgram.ClaimOrCall(folder);
    if (claim != null && options.Data == null) App.PersistentFolder = UserFolder.Settle(folder, told: "other-village");
    // An older version may play there.
    using var old = App.PersistentFolder == folder ? claim : OneProgram.ClaimOrCall(App.PersistentFolder);
    if (old != null)
    {
        ErrorFile.Keep(App.PersistentFolder);
        if (DesktopHost.IsForPlayers) PublishedFiles.Watch(GameContent.Folder);
        if (DesktopHost.IsForPlayers && options.Data == null) DesktopEntry.Write();
        return DesktopHost.Run(options, Prepare);
    }
    Log.Info(string.Format(CultureInfo.InvariantCulture, StartWords.Current.IsRunning, App.ProductName));
    return 0;
}
catch (StartFailure failure)
{
    DesktopHost.Tell(failure.Message);
    return 1;
}

void Prepare()
{
    GameContent.PrepareData();
    GameContent.Prepare("splash", "ui");
    var preferences = Task.Run(static () => Preferences.Open(App.PersistentFolder));
    GameSetup.Register();
    ShelfSetup.Register();
    preferences.GetAwaiter().GetResult();
    GameContent.Prepare("curtain", "world", "buildings", "figures"); // seen later, so they take no time from the first ones
    if (options.Scene is { } scene)
    {
        if (!Scenes.IsKnown(scene)) throw new StartFailure($"There is no scene {scene}");
        Scenes.PutFirst(scene);
    }
    if (!args.Contains(village)) return;
    SaveManager.Initialize();
    if (SaveManager.LoadedEmpty) NewGame.SkipTutorial(withLessons: false);
}
