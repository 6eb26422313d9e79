/*
 * Checks, once GameSetup has registered the content, that the current app is this game and that
 * enum value 5 gives an empty bundle name.
 */
namespace Fernhallow.Tests;

public sealed class InstalledAppsTests
{
    [Fact]
    public void The_list_of_apps_contains_this_game()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        Assert.Equal(InstalledAppEnum.Fernhallow, InstalledApps.GetCurrentAppData()?.appEnumName);
        Assert.Equal(("MoonloafBakery", ""),
            (InstalledApps.GetAppBundle(InstalledAppEnum.MoonloafBakery), InstalledApps.GetAppBundle((InstalledAppEnum)5)));
    }
}
