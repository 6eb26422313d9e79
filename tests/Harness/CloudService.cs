using System.Text;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>The service for accounts and their villages over a real connection, which can be a bad one.</summary>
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

    /// <summary>How the next answers get lost; the service has done its work by then.</summary>
    internal Func<string, StandInServer.Reply> Line { get; set; } = OkReply;

    /// <summary>What the last saved game says of itself.</summary>
    internal string Description { get; private set; } = "";

    public void Dispose() => _server.Dispose();

    internal static StandInServer.Reply OkReply(string text) => new(text);

    internal static Func<string, StandInServer.Reply> UnreliableReplies(Random dice) => dice.Next(4) switch
    {
        0 => static _ => new StandInServer.Reply("", SentPart: 0),
        1 => static text => new StandInServer.Reply(text, SentPart: 0.5f),
        2 => static text => new StandInServer.Reply(text[..(text.Length / 2)]),
        _ => static text => new StandInServer.Reply(text, 503),
    };

    /// <summary>Begins to send a copy, and waits until the player is told how it went.</summary>
    /// <returns>Whether it has arrived, as far as the player knows.</returns>
    internal static bool Send(HeadlessGame game, Action begin)
    {
        bool? hasArrived = null;
        void Yes() => hasArrived = true;
        void No() => hasArrived = false;
        CloudManager.OnUploadSuccess += Yes;
        CloudManager.OnUploadFailed += No;
        CloudManager.OnUploadDenied += No;
        begin();
        StandInServer.AwaitAtMost(game, 10, () => hasArrived != null);
        CloudManager.OnUploadSuccess -= Yes;
        CloudManager.OnUploadFailed -= No;
        CloudManager.OnUploadDenied -= No;
        return hasArrived ?? throw new TimeoutException("Nobody says whether the copy has arrived.");
    }

    /// <summary>The name and the coins of the village in a copy.</summary>
    internal static (string Name, string Coins) VillageIn(string copy)
    {
        var block = CloudDictionary.FromJson(copy)!.ToDictionary()["CloudData"];
        using var save = JsonDocument.Parse(JsonDocument.Parse(block).RootElement.GetProperty("saveManagerData").GetString()!);
        return (Value(Name), Value(Coins));

        string Value(string id) => save.RootElement.EnumerateArray()
            .FirstOrDefault(v => v.GetProperty("IdVariable").GetString() == id) is { ValueKind: JsonValueKind.Object } found
                ? found.GetProperty("value").GetString()! : "";
    }

    /// <summary>From now on none of the tokens is taken that were given so far, as if their time were over.</summary>
    internal void RevokeTokens()
    {
        var file = Path.Combine(_folder, "accounts.json");
        var pages = System.Text.Json.Nodes.JsonNode.Parse(File.ReadAllText(file))!.AsObject();
        pages.Remove("Secret");
        File.WriteAllText(file, pages.ToJsonString());
        Accounts = new AccountServices(_folder);
    }

    /// <summary>The game that has its saves there asks here.</summary>
    internal void Connect(string folder) => File.WriteAllText(Path.Combine(folder, "services.json"),
        JsonSerializer.Serialize(new { identity = _server.Address, players = _server.Address, savedgames = _server.Address }));

    private StandInServer.Reply Answer(StandInServer.Request question)
    {
        using var request = new HttpRequestMessage(new HttpMethod(question.Method), new Uri("http://localhost" + question.Path))
        { Content = new StringContent(question.Body, Encoding.UTF8) };
        var bearer = question.Headers.FirstOrDefault(static h => h.StartsWith("Authorization: ", StringComparison.Ordinal));
        if (bearer != null) request.Headers.TryAddWithoutValidation("Authorization", bearer["Authorization: ".Length..]);
        const string description = "Content-Description: ";
        if (question.Headers.FirstOrDefault(static h => h.StartsWith(description, StringComparison.Ordinal)) is { } told)
            Description = told[description.Length..];
        using var answer = Accounts.Answer(request);
        var text = answer.Content.ReadAsStringAsync().GetAwaiter().GetResult();
        return answer.IsSuccessStatusCode ? Line(text) : new StandInServer.Reply(text, (int)answer.StatusCode);
    }
}
