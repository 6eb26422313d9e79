using System.Net.Http.Headers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>Sends queries to the account service, on a background thread.</summary>
public sealed class GraphClient(AccountQueries? queries)
{
    internal const string Service = "players";

    internal static JsonSerializerOptions Json { get; } = new()
    {
        IncludeFields = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    /// <param name="token">Identifies the player who is signed in.</param>
    /// <returns>The data of the answer, which may be null. If the query failed, the result holds the reason instead.</returns>
    internal Task<Answer<T>> Query<T>(string operation, object? variables, string token, CancellationToken cancellationToken)
        where T : class
    {
        var payload = new { operationName = operation, query = queries?.User.GetValueOrDefault(operation) ?? "", variables };
        var address = ServiceAddresses.Of(Service) + "/graphql";
        return Task.Run(async () =>
        {
            using var body = new StringContent(JsonSerializer.Serialize(payload, Json), Encoding.UTF8, "application/json");
            var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = body };
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
            return Read<T>(await HttpRequestCore.Send(request, cancellationToken).ConfigureAwait(false));
        }, cancellationToken);
    }

    /// <summary>Reads an answer. If the answer lists errors, the query has failed, even if the HTTP status says otherwise.</summary>
    private static Answer<T> Read<T>(FinishedRequest answer) where T : class
    {
        if (!answer.IsDone) return new(null, answer.Error, IsTokenRefused: answer.Status == 401);
        try
        {
            using var document = JsonDocument.Parse(answer.Text);
            if (document.RootElement.TryGetProperty("errors", out var errors) && errors.GetRawText() is not ("null" or "[]"))
                return new(null, "the answer contains errors");
            return document.RootElement.TryGetProperty("data", out var data) ? new(data.Deserialize<T>(Json), "") : new(null, "");
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            return new(null, "the answer can't be read");
        }
    }

    internal sealed record Answer<T>(T? Data, string Fault, bool IsTokenRefused = false) where T : class;
}
