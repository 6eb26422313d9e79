using System.Net.Http.Headers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>Asks the account service one question after the other, on another thread.</summary>
public sealed class GraphClient(AccountQueries? queries)
{
    internal const string Service = "players";

    internal static JsonSerializerOptions Json { get; } = new()
    {
        IncludeFields = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    /// <param name="token">Of whoever asks.</param>
    /// <returns>What was answered, which may be nothing, or why there is no answer.</returns>
    internal Task<(T? Data, string Fault)> Ask<T>(string operation, object? variables, string token, CancellationToken ending)
        where T : class
    {
        var question = new { operationName = operation, query = queries?.User.GetValueOrDefault(operation) ?? "", variables };
        var address = ServiceAddresses.Of(Service) + "/graphql";
        return Task.Run(async () =>
        {
            using var body = new StringContent(JsonSerializer.Serialize(question, Json), Encoding.UTF8, "application/json");
            var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = body };
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
            return Read<T>(await HttpRequestCore.Send(request, ending).ConfigureAwait(false));
        }, ending);
    }

    /// <summary>An answer that lists errors is none, even when it says that all is well.</summary>
    private static (T? Data, string Fault) Read<T>(FinishedRequest answer) where T : class
    {
        if (!answer.IsDone) return (null, answer.Error);
        try
        {
            using var document = JsonDocument.Parse(answer.Text);
            if (document.RootElement.TryGetProperty("errors", out var errors) && errors.GetRawText() is not ("null" or "[]"))
                return (null, "the service lists errors");
            return document.RootElement.TryGetProperty("data", out var data) ? (data.Deserialize<T>(Json), "") : (null, "");
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            return (null, "the answer can't be read");
        }
    }
}
