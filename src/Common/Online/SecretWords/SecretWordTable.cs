using System.Text;
using System.Text.Json;

namespace Fernhallow;

/// <summary>The codes that work without an online service. They are read from the table "secret-words".</summary>
internal static class SecretWordTable
{
    internal static IReadOnlyList<TableRow> Words => TableFile.Read("secret-words");

    internal static HttpResponseMessage Answer(HttpRequestMessage request)
    {
        // the request is in memory, so this doesn't block the thread
        var form = request.Content!.ReadAsStringAsync().GetAwaiter().GetResult();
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

    /// <summary>
    /// Returns the row of a code, or null if it is unknown. Neighbours tell the codes to the player, so different spellings are accepted:
    /// with capitals, accents or spaces, and without them.
    /// </summary>
    internal static TableRow? Find(string typed) => Normalize(typed) is { Length: > 0 } word
        ? Words.FirstOrDefault(r => r.Text("word") == word || r.Text("spanish") == word) : null;

    /// <summary>Removes accents and all characters that aren't letters, and converts the rest to lower case.</summary>
    internal static string Normalize(string typed) =>
        string.Concat(typed.Normalize(NormalizationForm.FormD).Where(char.IsLetter)).ToLowerInvariant();
}
