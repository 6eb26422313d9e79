using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// The addresses of the online services. A service without an address is replaced by a built-in one, so the game needs no network. The
/// player's file services.json, which lies beside the saves, overrides the game's own list.
/// </summary>
public sealed class ServiceAddresses : DataAsset
{
    public const string Path = "Services";
    internal const string FileName = "services.json";

    /// <summary>End of the host name of all built-in services.</summary>
    internal const string BuiltInDomain = ".built-in";

    private static readonly ResetAtRestart _reset = new(Reload);

    private static Dictionary<string, string>? _known;

    public Dictionary<string, string> Addresses { get; init; } = [];

    /// <summary>Returns the address of a service, without a slash at its end.</summary>
    public static string Of(string service)
    {
        _known ??= Read();
        return _known.TryGetValue(service, out var address) ? address : $"https://{service}{BuiltInDomain}";
    }

    /// <summary>Clears the addresses. They are read again when one of them is needed.</summary>
    internal static void Reload() => _known = null;

    /// <summary>Whether a service has an address on the network. If not, the built-in service answers.</summary>
    internal static bool IsSet(string service) => !Of(service).EndsWith(BuiltInDomain, StringComparison.Ordinal);

    /// <summary>Whether any service has an address on the network.</summary>
    internal static bool IsAnySet => (_known ??= Read()).Count > 0;

    /// <summary>Whether requests may be sent to an address. It has to be encrypted, unless it leads to this computer.</summary>
    internal static bool IsSafe(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri)
        && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback);

    /// <summary>
    /// Whether requests may be sent to an address that a service has sent. Such an address may lead to this computer only if the service
    /// runs here, too.
    /// </summary>
    /// <param name="source">Name of the service that has sent the address.</param>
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
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"{own} can't be read: {exception.Message}");
        }
        var safe = new Dictionary<string, string>(StringComparer.Ordinal);
        foreach (var (service, address) in all)
        {
            if (string.IsNullOrEmpty(address)) continue;
            if (IsSafe(address)) safe[service] = address.TrimEnd('/');
            else Log.Warning($"The address of \"{service}\" is ignored: it must use https, or http on this computer.");
        }
        return safe;
    }
}
