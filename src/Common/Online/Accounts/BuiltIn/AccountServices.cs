using System.Net;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// The built-in services for sign-in, villages and saved games. They store their data in one folder, and answer in the same format as
/// online services.
/// </summary>
internal sealed class AccountServices(string folder)
{
    private readonly SignInService _accounts = new(folder);
    private readonly VersionedTextStore _villages = new(Path.Combine(folder, "villages"));
    private readonly VersionedTextStore _players = new(Path.Combine(folder, "players"));
    private readonly VersionedTextStore _games = new(Path.Combine(folder, "games"));

    /// <summary>Returns all stored versions of an account's village, the newest first.</summary>
    internal IReadOnlyList<string> Versions(string userId) => _villages.Versions(userId);

    /// <summary>Replaces the village of an account. The new text isn't checked.</summary>
    internal void Replace(string userId, string village) => _villages.Write(userId, village);

    /// <summary>Answers a request. It can be called from any thread.</summary>
    internal HttpResponseMessage Answer(HttpRequestMessage request)
    {
        var path = request.RequestUri!.AbsolutePath;
        if (path.EndsWith("/" + PlayGamesManager.SAVE_FILE_NAME, StringComparison.Ordinal)) return AnswerGame(request);
        return path.EndsWith("/graphql", StringComparison.Ordinal) ? AnswerUser(request) : _accounts.Answer(request);
    }

    private static string Body(HttpRequestMessage request) => request.Content?.ReadAsStringAsync().GetAwaiter().GetResult() ?? "";

    private static HttpResponseMessage Refuse(HttpStatusCode status) => new(status) { Content = new StringContent("") };

    /// <summary>Reads, replaces or deletes the saved game of the player who sends the request.</summary>
    private HttpResponseMessage AnswerGame(HttpRequestMessage request)
    {
        if (!PlayGames.TryReadToken(request.Headers.Authorization?.Parameter ?? "", out var player))
            return Refuse(HttpStatusCode.Unauthorized);
        if (request.Method == HttpMethod.Get)
            return _games.Read(player.Id) is { } game ? ServiceClient.Json(game) : Refuse(HttpStatusCode.NotFound);
        _games.Write(player.Id, request.Method == HttpMethod.Delete ? "" : Body(request));
        return Refuse(HttpStatusCode.NoContent);
    }

    private HttpResponseMessage AnswerUser(HttpRequestMessage request)
    {
        if (_accounts.FindByToken(request.Headers.Authorization?.Parameter) is not { } owner) return Refuse(HttpStatusCode.Unauthorized);
        try
        {
            using var document = JsonDocument.Parse(Body(request));
            var variables = document.RootElement.TryGetProperty("variables", out var found) ? found : default;
            object data = document.RootElement.GetProperty("operationName").GetString() switch
            {
                "CurrentUser" => new { me = Find(owner.Id) },
                "CreateUser" => new { createUser = Find(owner.Id) == null && SaveUser(owner.Id, variables) },
                "UpdateUser" => new { updateUser = Find(owner.Id) != null && SaveUser(owner.Id, variables) },
                "ScheduleUserDelete" => new { scheduleUserDelete = DeleteUser(owner.Id) },
                _ => throw new KeyNotFoundException(),
            };
            return ServiceClient.Json(JsonSerializer.Serialize(new { data }, GraphClient.Json));
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or KeyNotFoundException)
        {
            return ServiceClient.Json("""{"errors":[{"message":"no such operation"}]}""");
        }
    }

    private User? Find(string id)
    {
        if (_players.Read(id) is not { } savedUser) return null;
        var user = JsonSerializer.Deserialize<User>(savedUser, GraphClient.Json)!;
        user.raw = _villages.Read(id) ?? "";
        if (user is not { raw: "", avatar.Length: > 0 }) return user;
        // Older versions of the game deleted only the village, and left the player's data in the record.
        user = new User();
        SaveUser(id, user, isDeletion: true);
        return user;
    }

    /// <summary>
    /// Saves a player's record. The village is stored separately, because only villages need older versions. An empty village means that
    /// the player deletes the copy.
    /// </summary>
    private bool SaveUser(string id, JsonElement variables)
    {
        var payload = variables.GetProperty("payload");
        var village = payload.TryGetProperty("raw", out var raw) ? raw.GetString() ?? "" : null;
        SaveUser(id, payload.Deserialize<User>(GraphClient.Json)!, isDeletion: village is "");
        // The village is deleted last. If the deletion fails halfway, there is still a copy that can be deleted later.
        if (village != null) _villages.Write(id, village);
        return true;
    }

    private void SaveUser(string id, User user, bool isDeletion)
    {
        (user.uid, user.raw) = (id, "");
        _players.Write(id, JsonSerializer.Serialize(user, GraphClient.Json));
        if (isDeletion) _players.DeleteOldVersions(id);
    }

    private bool DeleteUser(string id)
    {
        _villages.Write(id, "");
        _players.Write(id, "");
        return true;
    }
}
