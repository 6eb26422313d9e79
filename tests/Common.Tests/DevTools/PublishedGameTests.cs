/*
 * Turns on the switch for published games, tries the ways into the testers' tools one after
 * another, and checks that none of them opens a menu, changes coins or is accepted as a start
 * option.
 */
namespace Fernhallow.Tests;

public sealed class PublishedGameTests : IDisposable
{
    private const string Switch = "Fernhallow.ForPlayers";

    private readonly HeadlessGame _game = new();

    public PublishedGameTests() => AppContext.SetSwitch(Switch, true);

    public void Dispose()
    {
        // The switch applies to the whole process, so it has to be off again for other tests.
        AppContext.SetSwitch(Switch, false);
        _game.Dispose();
    }

    [Fact]
    public void Players_have_no_access_to_the_testers_tools()
    {
        GameSetup.Register();
        // These entries are set by hand, as a player could do by editing the save. They must not
        // unlock anything here.
        Preferences.Set("CEMS", "{\"ñmaketester\":1}");
        Preferences.Set("dUIToServer", 1);
        Preferences.Set("QA_MENU", App.DeviceId);
        var tools = new CheatsManager
        {
            MenuToShow = new SceneObject("Place"), templateToShow = static () => new SceneObject("Door") { Components = { new Button() } },
        };
        _game.Spawn(new SceneObject("services") { Components = { new Zelt { cheatsManager = tools }, tools } });
        _game.Run(0.1f);
        tools.ShowButtonInMenu();
        tools.OpenCheatsMenu();
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!;
        CheatsManager.RedeemJSONCheats(
            $"{{\"Variables\":[{{\"idVariable\":\"{coins.IdVariable}\",\"value\":\"5\",\"operation\":2}}],\"Methods\":[]}}", "gift");
        Assert.Equal((null, null, 0), (tools.menu, CheatsManager.SHDB, coins.GetValue<int>()));
        // Both have to be false for the test to pass.
        Assert.False(CheatsManager.CheckSubscribeMe(out _) || Touches.MirrorsWithAlt);
        Assert.Throws<FormatException>(static () => HostOptions.Parse(["--scene", "Tests"], forPlayers: true));
    }
}
