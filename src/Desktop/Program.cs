using Fernhallow;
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
NumberText.UseCulture();
Preferences.Open(App.PersistentFolder);
GameSetup.Register(options.Scene);
return DesktopHost.Run(options);
