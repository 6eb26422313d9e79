using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Fernhallow;

/// <summary>Client of the service for push messages. If the service has no address, there are no messages, and nothing is sent.</summary>
internal sealed class Messaging(string publicKey)
{
    internal const string Service = "messages";
    private const string TokenOnInitKey = "Messages.TokenOnInit";

    internal static bool TokenOnInit
    {
        get => Preferences.GetInt(TokenOnInitKey, 1) > 0;
        set => Preferences.Set(TokenOnInitKey, value ? 1 : 0);
    }

    /// <summary>Identifies this device to the service. It stays the same, because the senders of messages have stored it.</summary>
    internal string Token { get; } = ReadToken();

    /// <summary>The file with the token. It isn't saved in the preferences, because testers copy those to other devices.</summary>
    private static string TokenFile => Path.Combine(App.PersistentFolder, "messages.json");

    private string Address => $"{ServiceAddresses.Of(Service)}/{Uri.EscapeDataString(Token)}";

    /// <summary>Deletes the token, so that messages can no longer reach this device.</summary>
    internal static void DeleteToken() => SaveToken(null);

    internal Task Subscribe(string topic, bool isOn)
    {
        if (!ServiceAddresses.IsSet(Service)) return Task.CompletedTask;
        var address = $"{Address}/topics/{Uri.EscapeDataString(topic)}";
        return Task.Run(async () =>
        {
            var method = isOn ? HttpMethod.Put : HttpMethod.Delete;
            var answer = await HttpRequestCore.SendWithRetries(() => new HttpRequestMessage(method, address), CancellationToken.None)
                .ConfigureAwait(false);
            if (!answer.IsDone) throw new HttpRequestException(answer.Error);
        });
    }

    internal Task<IReadOnlyList<PushMessage>> Next(CancellationToken cancellationToken)
    {
        var address = Address;
        return Task.Run(async () =>
        {
            var answer = await HttpRequestCore.Send(new HttpRequestMessage(HttpMethod.Get, address), cancellationToken, isLongPoll: true)
                .ConfigureAwait(false);
            return answer.IsDone ? Read(answer.Text) : [];
        }, cancellationToken);
    }

    /// <summary>Reads the messages in an answer. Invalid entries are left out.</summary>
    internal IReadOnlyList<PushMessage> Read(string text)
    {
        try
        {
            using var document = JsonDocument.Parse(text);
            return [.. document.RootElement.EnumerateArray().Where(static m => m.ValueKind == JsonValueKind.Object).Select(Read)];
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            return [];
        }
    }

    private static string ReadToken()
    {
        var isRead = PrivateFile.TryRead<string>(TokenFile, out var known, static t => t.Length > 0);
        if (known != null) return known;
        var token = CloudUtils.GenerateRandomString(64);
        if (isRead) SaveToken(token); // an unreadable file is kept, because the next launch may be able to read its token
        return token;
    }

    private static void SaveToken(string? token)
    {
        try
        {
            if (token != null) PrivateFile.Write(TokenFile, token);
            else PrivateFile.Delete(TokenFile);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The token for messages can't be saved: {exception.GetType().Name}");
        }
    }

    private PushMessage Read(JsonElement message)
    {
        var data = new Dictionary<string, string>();
        if (message.TryGetProperty("data", out var entries) && entries.ValueKind == JsonValueKind.Object)
        {
            foreach (var entry in entries.EnumerateObject()) data[entry.Name] = entry.Value.ToString();
        }
        var shown = message.TryGetProperty("notification", out var n) && n.ValueKind == JsonValueKind.Object
            ? new PushNotification(Text(n, "title"), Text(n, "body"), Text(n, "channel")) : null;
        return new PushMessage(Text(message, "from"), Text(message, "link"), shown, data,
            data.Count > 0 && IsSigned(entries.GetRawText(), Text(message, "signature")));
    }

    private static string Text(JsonElement from, string name) =>
        from.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";

    /// <summary>Whether the data was signed by the developer. Without the developer's public key, no message counts as signed.</summary>
    private bool IsSigned(string data, string signature)
    {
        try
        {
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
            return key.VerifyData(Encoding.UTF8.GetBytes(data), Convert.FromBase64String(signature), HashAlgorithmName.SHA256);
        }
        catch (Exception exception) when (exception is FormatException or CryptographicException)
        {
            return false;
        }
    }
}
