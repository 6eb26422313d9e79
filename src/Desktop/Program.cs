using Fernhallow;
using Fernhallow.Core;
using Fernhallow.DevTools;
using Fernhallow.Engine;

DesktopHost.IsForPlayers = !CheatsManager.IsAllowed;
var help = DesktopHost.IsForPlayers ? HostOptions.HelpForPlayers : HostOptions.Help;
if (args.Contains("--help"))
{
    Console.WriteLine(help);
    return 0;
}
HostOptions options;
try
{
    options = HostOptions.Parse(args, forPlayers: DesktopHost.IsForPlayers);
}
catch (FormatException fault)
{
    DesktopHost.Tell($"{fault.Message}\n\n{help}");
    return 2;
}
if (options.Data != null) App.PersistentFolder = options.Data;
App.Icon = "app-icon";
NumberText.UseCulture();
using var claim = OneProgram.Claim(App.PersistentFolder);
if (claim == null)
{
    if (OneProgram.CallOther(App.PersistentFolder)) Console.Error.WriteLine($"{App.ProductName} is running already: here is its window.");
    else DesktopHost.Tell($"{App.ProductName} is running already.");
    return 0;
}
return DesktopHost.Run(options, Prepare);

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
    if (!options.Village) return;
    SaveManager.Initialize();
    if (SaveManager.LoadedEmpty) NewGame.SkipTutorial(withLessons: false);
}
