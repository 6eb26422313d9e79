using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Where the game's services are. Without an address the same requests are answered inside the program, so nobody needs a network. A file
/// services.json beside the saves goes before the game's own list.
/// </summary>
public sealed class ServiceAddresses : DataAsset
{
    public const string Path = "Services";
    internal const string FileName = "services.json";

    /// <summary>Ends the host of everything that is answered inside.</summary>
    internal const string BuiltInDomain = ".built-in";

    private static readonly ResetAtRestart _reset = new(Reload);

    private static Dictionary<string, string>? _known;

    public Dictionary<string, string> Addresses { get; init; } = [];

    /// <summary>Without a slash at its end.</summary>
    public static string Of(string service)
    {
        _known ??= Read();
        return _known.TryGetValue(service, out var address) ? address : $"https://{service}{BuiltInDomain}";
    }

    /// <summary>Reads them anew with the next question.</summary>
    internal static void Reload() => _known = null;

    /// <summary>Whether somebody answers over the network.</summary>
    internal static bool IsSet(string service) => !Of(service).EndsWith(BuiltInDomain, StringComparison.Ordinal);

    /// <summary>Nothing goes over a network unencrypted; a service on this very machine may be plain.</summary>
    internal static bool IsSafe(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri)
        && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback);

    /// <summary>For an address out of a service's answer: only a service on this very machine may lead to others here.</summary>
    internal static bool IsSafe(string address, string source) =>
        IsSafe(address) && (!new Uri(address).IsLoopback || new Uri(Of(source)).IsLoopback);

    private static Dictionary<string, string> Read()
    {
        var all = new Dictionary<string, string?>(StringComparer.Ordinal);
        foreach (var (service, address) in Resources.Load<ServiceAddresses>(Path)?.Addresses ?? []) all[service] = address;
        var own = System.IO.Path.Combine(App.PersistentFolder, FileName);
        try
        {
            if (File.Exists(own))
            {
                foreach (var (service, address) in JsonSerializer.Deserialize<Dictionary<string, string?>>(File.ReadAllText(own)) ?? [])
                    all[service] = address;
            }
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"{own} can't be read: {fault.Message}");
        }
        var safe = new Dictionary<string, string>(StringComparer.Ordinal);
        foreach (var (service, address) in all)
        {
            if (string.IsNullOrEmpty(address)) continue;
            if (IsSafe(address)) safe[service] = address.TrimEnd('/');
            else Log.Warning($"The address of \"{service}\" is not used: only https is, or http on this machine.");
        }
        return safe;
    }
}
