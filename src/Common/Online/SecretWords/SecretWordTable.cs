using System.Text;
using System.Text.Json;

namespace Fernhallow;

/// <summary>Knows the words that work without any service.</summary>
internal static class SecretWordTable
{
    internal static IReadOnlyList<TableRow> Words => TableFile.Read("secret-words");

    internal static HttpResponseMessage Answer(HttpRequestMessage request)
    {
        var form = request.Content!.ReadAsStringAsync().GetAwaiter().GetResult(); // the request lies in memory
        var code = form.Split('&').Select(static p => p.Split('=', 2)).Where(static p => p[0] == "reward")
            .Select(static p => Uri.UnescapeDataString(Uri.UnescapeDataString(p[1]))).FirstOrDefault("");
        if (Find(code) is not { } row) return ServiceClient.Json("{}");
        return ServiceClient.Json(JsonSerializer.Serialize(new RewardResponse
        {
            success = 1,
            word = row.Text("word"),
            reply = Localization.Get(row.Text("reply")),
            game = RuziDudaredov.KeysFile.ProjectName,
            bundles = [new RewardResponseData { reward_type = "COINS", quantity = row.Int("coins") }],
        }));
    }

    /// <summary>Some neighbours call a word out loud, or all in one breath, and players write it down as they hear it, with accents or
    /// without.</summary>
    internal static TableRow? Find(string typed) => Normalize(typed) is { Length: > 0 } word
        ? Words.FirstOrDefault(r => r.Text("word") == word || r.Text("spanish") == word) : null;

    /// <summary>Small letters alone.</summary>
    internal static string Normalize(string typed) =>
        string.Concat(typed.Normalize(NormalizationForm.FormD).Where(char.IsLetter)).ToLowerInvariant();
}
