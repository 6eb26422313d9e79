using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Fernhallow;

/// <summary>
/// Stores the snapshots, macros and codes that testers share, each as a file in a folder. If the game has no address of a testers' service,
/// it uses this class directly. The program tools/Testers offers the same service over the network.
/// </summary>
public sealed class TestersService(string folder)
{
    private const int FirstNumber = 100_000; // six digits, as the commands for testers require
    private const string DeviceId = "deviceUniqueIdentifier";

    /// <summary>Codes that exist without a file: one opens the testers' menu, and "ñEnrollTools ADDRESS" subscribes a device.</summary>
    private static readonly Dictionary<string, string> _builtInCodes = new()
    {
        [CheatsManager.UnlockCode] = Call("C6189084-7BD0-4E3C-9FCC-7B7E8B67E6C4", ""),
        ["ñenrolltools"] = Call("BBA2DE0D-49D3-41B4-8624-6407988B71D5", """{"type":"System.String","value":"%%1%%"}"""),
    };

    /// <param name="method">GET or POST.</param>
    /// <param name="path">The part of the URL after the service's address.</param>
    /// <param name="values">Values of the query or of the form.</param>
    /// <returns>The answer as JSON, or null if the path is unknown.</returns>
    public string? Answer(string method, string path, IReadOnlyDictionary<string, string> values)
    {
        var parts = path.Trim('/').Split('/').Select(Uri.UnescapeDataString).ToArray();
        return (method, parts) switch
        {
            ("POST", ["game", "devices"]) => Subscribe(values),
            ("POST", ["game", "verifyDevice"]) => IsNumber(values.GetValueOrDefault("key")) ? Done("Verified") : Refused("Wrong key"),
            ("GET", ["game", "redeem", var name]) => Redeem(name, values),
            ("GET", ["game", "codes"]) => JsonSerializer.Serialize(Names("codes")),
            ("POST", ["game", "snapshots"]) => SaveEntry("snapshots", values, "json"),
            ("GET", ["game", "snapshots", var id]) => ReadEntry("snapshots", id, "bundle", "idSnapshot"),
            ("POST", ["game", "macros"]) => SaveEntry("macros", values, "macro"),
            ("GET", ["game", "macros", var id]) => ReadEntry("macros", id, "message", "idMacro"),
            _ => null,
        };
    }

    public static Dictionary<string, string> ReadForm(string text) => text.Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(static p => p.Split('=', 2)).GroupBy(static p => Decode(p[0]), StringComparer.Ordinal)
        .ToDictionary(static g => g.Key, static g => g.Last() is [_, var value] ? Decode(value) : "", StringComparer.Ordinal);

    private static string Decode(string text) => Uri.UnescapeDataString(text.Replace('+', ' '));

    private static string Call(string command, string parameters) => $$"""
        {"Methods":[{"classGUID":"9D99A232-12D2-4E5C-B411-698E98A24CE7","methodGUID":"{{command}}","parameters":[{{parameters}}]}]}
        """;

    private static string Done(string message, int insertId = 0) => JsonSerializer.Serialize(new Response(1, 200, message, insertId));

    private static string Refused(string message) => JsonSerializer.Serialize(new Response(0, 400, message, 0));

    private static bool IsNumber(string? text) =>
        text is { Length: > 0 and < 10 } && int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out _);

    private IEnumerable<string> Names(string kind) => Directory.Exists(Path.Combine(folder, kind))
        ? Directory.GetFiles(Path.Combine(folder, kind), "*.json").Select(static f => Path.GetFileNameWithoutExtension(f)) : [];

    /// <summary>Returns the content of a code. Each code is a file in which %%1%% stands for the first parameter.</summary>
    private string Redeem(string name, IReadOnlyDictionary<string, string> values)
    {
        var code = name.ToLowerInvariant();
        var json = Names("codes").Contains(code)
            ? File.ReadAllText(Path.Combine(folder, "codes", code + ".json")) : _builtInCodes.GetValueOrDefault(code);
        if (json == null) return Refused("Unknown code");
        foreach (var (at, value) in (values.GetValueOrDefault("params") ?? "").Split(',').Index())
        {
            if (value.Length > 0) json = json.Replace($"%%{at + 1}%%", JsonEncodedText.Encode(value).ToString(), StringComparison.Ordinal);
        }
        return Code(json);

        static string Code(string json) =>
            JsonSerializer.Serialize(new CheatDefinition.CheatResponse(1, 200, "", 0, new CheatDefinition.jsonMSG(json)));
    }

    private string Subscribe(IReadOnlyDictionary<string, string> values)
    {
        if (values.GetValueOrDefault("mailAddress")?.Contains('@') != true) return Refused("The e-mail address is missing");
        Directory.CreateDirectory(Path.Combine(folder, "devices"));
        File.WriteAllText(FileOf(values.GetValueOrDefault(DeviceId)), JsonSerializer.Serialize(values));
        return Done("Subscribed");
    }

    /// <summary>
    /// Returns the data of a device that other testers may see. The device's id is left out, because it works like a password.
    /// </summary>
    private JsonObject? FindDevice(string? id)
    {
        if (!File.Exists(FileOf(id))) return null;
        var stored = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(FileOf(id)))!;
        _ = float.TryParse(stored.GetValueOrDefault("framerate"), CultureInfo.InvariantCulture, out var framerate);
        return JsonSerializer.SerializeToNode(
            new Device(stored.GetValueOrDefault("mailAddress"), stored.GetValueOrDefault("deviceDescription"),
            stored.GetValueOrDefault("OS"), stored.GetValueOrDefault("resH"), stored.GetValueOrDefault("resW"), framerate))!.AsObject();
    }

    /// <summary>Returns the path of a device's file. The name is a hash of the id, so that no id can lead out of the folder.</summary>
    private string FileOf(string? device) =>
        Path.Combine(folder, "devices", Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(device ?? ""))) + ".json");

    private string SaveEntry(string kind, IReadOnlyDictionary<string, string> values, string needed)
    {
        if (values.GetValueOrDefault(needed) is not { Length: > 0 }) return Refused("There is nothing to save");
        var number = Names(kind).Where(IsNumber).Select(static n => int.Parse(n, CultureInfo.InvariantCulture))
            .DefaultIfEmpty(FirstNumber - 1).Max() + 1;
        Directory.CreateDirectory(Path.Combine(folder, kind));
        File.WriteAllText(Path.Combine(folder, kind, $"{number}.json"), JsonSerializer.Serialize(values));
        return Done("Kept", number);
    }

    private string ReadEntry(string kind, string id, string place, string idName)
    {
        if (!IsNumber(id) || !Names(kind).Contains(id)) return Refused("No entry has this number");
        var stored = JsonNode.Parse(File.ReadAllText(Path.Combine(folder, kind, id + ".json")))!.AsObject();
        stored[idName] = int.Parse(id, CultureInfo.InvariantCulture);
        stored["device"] = FindDevice((string?)stored[DeviceId]);
        stored.Remove(DeviceId);
        return new JsonObject { ["success"] = 1, ["code"] = 200, [place] = stored }.ToJsonString();
    }
}
