/*
 * Redeems cheat codes in a headless game and checks what they change, what they report and what
 * they log. Each test gets a new game and a new CheatsManager, which the constructor spawns
 * together with the Zelt that refers to it and steps once. The tests then go through
 * CheatsManager's static members and observe results through the save, the use counts and
 * OnResultNotifyCheatSystem. Log lines are announced with Expect before the call that writes them.
 * Json and Call build the codes.
 */
namespace Fernhallow.Tests;

public sealed class TesterCodeTests : IDisposable
{
    /// <summary>
    /// These two ids select the command that Call puts into a code. They must match a command the
    /// game knows, here the one that logs "AAA with parameters".
    /// </summary>
    private const string Class = "f95dd097-01b6-49fe-9173-c8303dae263c";
    private const string WithParameters = "224a15e3-1b11-46d4-a023-470acc06a238";

    private readonly HeadlessGame _game = new();
    private readonly CheatsManager _tools = new();

    public TesterCodeTests()
    {
        GameSetup.Register();
        _game.Spawn(new SceneObject("services") { Components = { new Zelt { cheatsManager = _tools }, _tools } });
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Only_a_valid_cheat_code_changes_variables_and_calls_commands()
    {
        var coins = SaveManager.GetPersistentVariable<int>("Currency", "Coins", 0);
        var id = SaveManager.GetPersistentVariableBase("Currency", "Coins")!.IdVariable;
        // Three commands lead to three lines. The first gets 7 and hello. The second still runs,
        // but with 0 for "seven" and an empty string for the value of type Assembly. The third
        // names an unknown class and runs nothing, yet the code counts as one use.
        _game.Expect("AAA with parameters int: 7, string: hello");
        _game.Expect("The value cannot be parsed.");
        _game.Expect("AAA with parameters int: 0, string: ");
        CheatsManager.RedeemJSONCheats(Json(id, "5", Call("System.Int32", "7", "System.String", "hello"),
            Call("System.Int32", "seven", "System.Reflection.Assembly", "evil"), "{\"classGUID\":\"unknown\"}"), "gift");
        Assert.Equal((coins + 5, 1), (SaveManager.GetPersistentVariable<int>("Currency", "Coins", 0), CheatsManager.GetCheatUses("gift")));

        // A String in the place of the int parameter makes the whole code fail, so no use is
        // counted.
        _game.Expect("The cheat wrong has failed");
        CheatsManager.RedeemJSONCheats(Json(id, "0", Call("System.String", "a text for a number", "System.String", "")), "wrong");
        Assert.Equal(0, CheatsManager.GetCheatUses("wrong"));

        string? reported = null;
        CheatsManager.OnResultNotifyCheatSystem += text => reported = text;
        // Unfilled placeholders are reported in the order in which they occur, the variable's
        // value first and repeats included. Nothing is applied, so the coins and the use count
        // keep their earlier values.
        CheatsManager.RedeemJSONCheats(Json(id, "%%1%%", Call("System.Int32", "%%2%%", "System.String", "%%1%%")), "gift");
        Assert.Equal("Missing parameters: %%1%%,%%2%%,%%1%% in the cheat gift", reported);
        Assert.Equal((coins + 5, 1), (SaveManager.GetPersistentVariable<int>("Currency", "Coins", 0), CheatsManager.GetCheatUses("gift")));

        // Quotes protect the comma in "a, b", and spaces around a parameter are dropped. The
        // cleaned text joins the parts without the quotes, and empty input gives null instead of
        // an empty list.
        Assert.Equal(["a, b", "c"], CheatsManager.CleanParameters("\"a, b\" ,  c ", out var clean)!);
        Assert.Equal("a, b,c", clean);
        Assert.Null(CheatsManager.CleanParameters("", out _));
    }

    [Fact]
    public void Cheat_commands_are_listed_and_only_unlocked_devices_have_snapshots()
    {
        var all = CheatMethodInvoker.GetAllCheatMethods();
        Assert.True(all.Count >= 12);
        Assert.Equal(["Int32", "String"], all.First(static m => m.MethodName == "DoSomethingWithParametersA")
            .Parameters.Select(static p => p.Type));
        Assert.Equal(("Boolean", "False"), all.Where(static m => m.MethodName == "ShowPointers")
            .Select(static m => (m.Parameters[0].Type, m.Parameters[0].DefaultValue!)).First());

        Assert.Null(CheatsManager.SHDB);
        _tools.AddCheatUses("ñmaketester");
        Assert.NotNull(CheatsManager.SHDB);
        // Unlocking a device doesn't subscribe it, but the use counts are handed out even when the
        // answer is false.
        Assert.False(CheatsManager.CheckSubscribeMe(out var uses));
        Assert.Equal(1, uses["ñmaketester"]);
    }

    [Fact]
    public void Commands_report_invalid_arguments_to_the_tester_and_in_the_log()
    {
        var reported = new List<string>();
        CheatsManager.OnResultNotifyCheatSystem += reported.Add;
        // Only the start of each log line is compared. The typed "A b" appears there as "a b@", so
        // the address is logged after it was put in lower case and extended.
        foreach (var (command, typed, logged) in ((Action<string>, string, string)[])
        [
            (RuzidudaredovCheats.SubscribeUser, "A b", "ñEnrollTools - Invalid email address: a b@"),
            (RuzidudaredovCheats.VerifyUser, "12345", "VerifyUser - Invalid key: 12345"),
            (RuzidudaredovCheats.DownloadSnapshot, "letter", "DownloadSnapshot - Invalid key: letter"),
        ])
        {
            _game.Expect(logged);
            command(typed);
            Assert.Contains(_game.Lines, l => l.Level == LogLevel.Error && l.Text.StartsWith(logged, StringComparison.Ordinal));
        }
        Assert.Equal(3, reported.Count);
    }

    /// <summary>
    /// Takes type and value in turn, so parts needs an even length: "System.Int32", "7" becomes one
    /// parameter object. Values are inserted without escaping, and a quote in them would break the
    /// JSON.
    /// </summary>
    private static string Call(params string[] parts) => $"{{\"classGUID\":\"{Class}\",\"methodGUID\":\"{WithParameters}\",\"parameters\":["
        + string.Join(',', parts.Chunk(2).Select(static p => $"{{\"type\":\"{p[0]}\",\"value\":\"{p[1]}\"}}")) + "]}";

    private static string Json(Guid variable, string value, params string[] calls) =>
        $"{{\"Variables\":[{{\"idVariable\":\"{variable}\",\"value\":\"{value}\",\"operation\":2}}],\"Methods\":[{string.Join(',', calls)}]}}";
}
