using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Fernhallow;

/// <summary>
/// Keeps what testers share: snapshots, macros and codes, each a file in a folder. The same answers come inside the game, when it has no
/// address of such a service, and over the network from tools/Testers.
/// </summary>
public sealed class TestersService(string folder)
{
    private const int FirstNumber = 100_000; // six digits, as they are typed
    private const string DeviceId = "deviceUniqueIdentifier";

    /// <summary>There before anybody has written a code: the menu, and "ñEnrollTools ADDRESS", which subscribes a device.</summary>
    private static readonly Dictionary<string, string> _builtInCodes = new()
    {
        [CheatsManager.UnlockCode] = Call("C6189084-7BD0-4E3C-9FCC-7B7E8B67E6C4", ""),
        ["ñenrolltools"] = Call("BBA2DE0D-49D3-41B4-8624-6407988B71D5", """{"type":"System.String","value":"%%1%%"}"""),
    };

    /// <param name="method">GET or POST.</param>
    /// <param name="path">What follows the service's address.</param>
    /// <param name="values">Of the query, or of the form.</param>
    /// <returns>Null when there is no such place.</returns>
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

    /// <summary>A code is a file with what it does; %%1%% stands for its first parameter.</summary>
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
        if (values.GetValueOrDefault("mailAddress")?.Contains('@') != true) return Refused("There is no address");
        Directory.CreateDirectory(Path.Combine(folder, "devices"));
        File.WriteAllText(FileOf(values.GetValueOrDefault(DeviceId)), JsonSerializer.Serialize(values));
        return Done("Subscribed");
    }

    /// <summary>What others may know of a device. Its id is the key to all that it may do here, so no answer has it.</summary>
    private JsonObject? FindDevice(string? id)
    {
        if (!File.Exists(FileOf(id))) return null;
        var kept = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(FileOf(id)))!;
        _ = float.TryParse(kept.GetValueOrDefault("framerate"), CultureInfo.InvariantCulture, out var framerate);
        return JsonSerializer.SerializeToNode(new Device(kept.GetValueOrDefault("mailAddress"), kept.GetValueOrDefault("deviceDescription"),
            kept.GetValueOrDefault("OS"), kept.GetValueOrDefault("resH"), kept.GetValueOrDefault("resW"), framerate))!.AsObject();
    }

    /// <summary>Whatever a device calls itself, its file lies in this folder.</summary>
    private string FileOf(string? device) =>
        Path.Combine(folder, "devices", Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(device ?? ""))) + ".json");

    private string SaveEntry(string kind, IReadOnlyDictionary<string, string> values, string needed)
    {
        if (values.GetValueOrDefault(needed) is not { Length: > 0 }) return Refused("There is nothing to keep");
        var number = Names(kind).Where(IsNumber).Select(static n => int.Parse(n, CultureInfo.InvariantCulture))
            .DefaultIfEmpty(FirstNumber - 1).Max() + 1;
        Directory.CreateDirectory(Path.Combine(folder, kind));
        File.WriteAllText(Path.Combine(folder, kind, $"{number}.json"), JsonSerializer.Serialize(values));
        return Done("Kept", number);
    }

    private string ReadEntry(string kind, string id, string place, string idName)
    {
        if (!IsNumber(id) || !Names(kind).Contains(id)) return Refused("There is no such number");
        var kept = JsonNode.Parse(File.ReadAllText(Path.Combine(folder, kind, id + ".json")))!.AsObject();
        kept[idName] = int.Parse(id, CultureInfo.InvariantCulture);
        kept["device"] = FindDevice((string?)kept[DeviceId]);
        kept.Remove(DeviceId);
        return new JsonObject { ["success"] = 1, ["code"] = 200, [place] = kept }.ToJsonString();
    }
}
