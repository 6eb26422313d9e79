namespace Fernhallow.Tests;

public sealed class InstalledAppsTests
{
    [Fact]
    public void The_game_finds_itself_among_its_sisters()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        Assert.Equal(InstalledAppEnum.Fernhallow, InstalledApps.GetCurrentAppData()?.appEnumName);
        Assert.Equal(("MoonloafBakery", ""),
            (InstalledApps.GetAppBundle(InstalledAppEnum.MoonloafBakery), InstalledApps.GetAppBundle((InstalledAppEnum)5)));
    }
}
