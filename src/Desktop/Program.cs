using Fernhallow;
using Fernhallow.Core;
using Fernhallow.Engine;

if (args.Contains("--help"))
{
    Console.WriteLine(HostOptions.Help);
    return 0;
}
HostOptions options;
try
{
    options = HostOptions.Parse(args);
}
catch (FormatException fault)
{
    Console.Error.WriteLine($"{fault.Message}\n\n{HostOptions.Help}");
    return 2;
}
if (options.Data != null) App.PersistentFolder = options.Data;
App.Icon = "app-icon";
NumberText.UseCulture();
using var claim = OneProgram.Claim(App.PersistentFolder);
if (claim == null)
{
    Console.Error.WriteLine(
        $"{App.ProductName} is running already{(OneProgram.CallOther(App.PersistentFolder) ? ": here is its window" : "")}.");
    return 0;
}
Preferences.Open(App.PersistentFolder);
GameSetup.Register();
// On other threads, while the window opens; what is seen first comes first.
GameContent.Prepare("splash", "ui");
GameContent.Prepare("world", "buildings");
if (options.Scene is { } scene)
{
    if (!Scenes.IsKnown(scene))
    {
        Console.Error.WriteLine($"There is no scene {scene}");
        return 2;
    }
    Scenes.PutFirst(scene);
}
if (options.Village)
{
    SaveManager.Initialize();
    if (SaveManager.LoadedEmpty) NewGame.SkipTutorial(withLessons: false);
}
return DesktopHost.Run(options);
