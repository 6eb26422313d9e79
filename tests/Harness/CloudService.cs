using System.Text;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>Runs the service for accounts and saved games on a local server. Its connection can be made unreliable.</summary>
internal sealed class CloudService : IDisposable
{
    private const string Name = "c3ef3f30-2d12-47bb-824d-eb53d1d46b3a";
    private const string Coins = "6c5ab53e-839b-5d84-9b90-aa74912891a5";

    private readonly StandInServer _server;
    private readonly string _folder;

    internal CloudService(string folder)
    {
        _folder = folder;
        Accounts = new AccountServices(folder);
        _server = new StandInServer(Answer);
    }

    internal AccountServices Accounts { get; private set; }

    /// <summary>
    /// Creates the reply from the text of the service's answer. Replace this function to lose or damage answers to requests that the
    /// service has already handled.
    /// </summary>
    internal Func<string, StandInServer.Reply> Line { get; set; } = OkReply;

    /// <summary>The Content-Description header of the last saved game.</summary>
    internal string Description { get; private set; } = "";

    public void Dispose() => _server.Dispose();

    internal static StandInServer.Reply OkReply(string text) => new(text);

    internal static Func<string, StandInServer.Reply> UnreliableReplies(Random random) => random.Next(4) switch
    {
        0 => static _ => new StandInServer.Reply("", SentPart: 0),
        1 => static text => new StandInServer.Reply(text, SentPart: 0.5f),
        2 => static text => new StandInServer.Reply(text[..(text.Length / 2)]),
        _ => static text => new StandInServer.Reply(text, 503),
    };

    /// <summary>Starts an upload and waits for the game to report its result.</summary>
    /// <returns>Whether the game reported success.</returns>
    internal static bool Send(HeadlessGame game, Action begin)
    {
        bool? hasArrived = null;
        void OnSuccess() => hasArrived = true;
        void OnFailure() => hasArrived = false;
        CloudManager.OnUploadSuccess += OnSuccess;
        CloudManager.OnUploadFailed += OnFailure;
        CloudManager.OnUploadDenied += OnFailure;
        begin();
        StandInServer.AwaitAtMost(game, 10, () => hasArrived != null);
        CloudManager.OnUploadSuccess -= OnSuccess;
        CloudManager.OnUploadFailed -= OnFailure;
        CloudManager.OnUploadDenied -= OnFailure;
        return hasArrived ?? throw new TimeoutException("The upload has neither succeeded nor failed in time.");
    }

    /// <summary>Reads the village's name and its coins from an uploaded copy.</summary>
    internal static (string Name, string Coins) VillageIn(string copy)
    {
        var block = CloudDictionary.FromJson(copy)!.ToDictionary()["CloudData"];
        using var save = JsonDocument.Parse(JsonDocument.Parse(block).RootElement.GetProperty("saveManagerData").GetString()!);
        return (Value(Name), Value(Coins));

        string Value(string id) => save.RootElement.EnumerateArray()
            .FirstOrDefault(v => v.GetProperty("IdVariable").GetString() == id) is { ValueKind: JsonValueKind.Object } found
                ? found.GetProperty("value").GetString()! : "";
    }

    /// <summary>Makes all tokens invalid that the service has issued so far, as if they had expired.</summary>
    internal void RevokeTokens()
    {
        var file = Path.Combine(_folder, "accounts.json");
        var pages = System.Text.Json.Nodes.JsonNode.Parse(File.ReadAllText(file))!.AsObject();
        pages.Remove("Secret");
        File.WriteAllText(file, pages.ToJsonString());
        Accounts = new AccountServices(_folder);
    }

    /// <summary>Makes the game use this service.</summary>
    /// <param name="folder">The folder with the game's saves.</param>
    internal void Connect(string folder) => File.WriteAllText(Path.Combine(folder, "services.json"),
        JsonSerializer.Serialize(new { identity = _server.Address, players = _server.Address, savedgames = _server.Address }));

    private StandInServer.Reply Answer(StandInServer.Request received)
    {
        using var request = new HttpRequestMessage(new HttpMethod(received.Method), new Uri("http://localhost" + received.Path))
        { Content = new StringContent(received.Body, Encoding.UTF8) };
        var bearer = received.Headers.FirstOrDefault(static h => h.StartsWith("Authorization: ", StringComparison.Ordinal));
        if (bearer != null) request.Headers.TryAddWithoutValidation("Authorization", bearer["Authorization: ".Length..]);
        const string description = "Content-Description: ";
        if (received.Headers.FirstOrDefault(static h => h.StartsWith(description, StringComparison.Ordinal)) is { } header)
            Description = header[description.Length..];
        using var answer = Accounts.Answer(request);
        var text = answer.Content.ReadAsStringAsync().GetAwaiter().GetResult();
        return answer.IsSuccessStatusCode ? Line(text) : new StandInServer.Reply(text, (int)answer.StatusCode);
    }
}
