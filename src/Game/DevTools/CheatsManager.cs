namespace Fernhallow.DevTools;

/// <summary>What developers may do while the game runs.</summary>
[Seam("the developers' menu, snapshots and macros")]
public sealed class CheatsManager : ZeltToolManager
{
    /// <summary>Whether this device belongs to somebody who tests the game, and how often each of their codes was used.</summary>
    public static bool CheckSubscribeMe(out IReadOnlyDictionary<string, int> cheats)
    {
        cheats = new Dictionary<string, int>();
        return false;
    }

    /// <summary>The fields of a line of comma-separated values, and the same line without needless blanks.</summary>
    public static List<string>? CleanParameters(string? parameter, out string cleanParameter)
    {
        cleanParameter = "";
        if (string.IsNullOrEmpty(parameter)) return null;
        List<string> fields = [.. CsvFile.FirstLine(parameter).Select(static f => f.Trim())];
        cleanParameter = string.Join(',', fields);
        return fields;
    }

    public static int GetCheatUses(string name) => 0;

    /// <summary>What a service sends is only carried out on a device of somebody who tests the game.</summary>
    public static void RedeemJSONCheats(string JSON, string? cheat) => Log.Warning("Codes for testers don't work here.");

    public override void Init() { }
}
