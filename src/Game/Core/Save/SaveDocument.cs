/*
 * Turns the stored variables into a JSON array of objects with "value" and "IdVariable", and back.
 * Read is strict: one bad entry fails the whole text with a FormatException, the type
 * SaveCopies.Recover takes to fall back on the last good copy. An empty text is no fault and gives
 * an empty list.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fernhallow.Core;

/// <summary>The list of stored values as one JSON text.</summary>
internal static class SaveDocument
{
    // Saves hold JSON within JSON: only what must be escaped is.
    private static readonly JsonWriterOptions _options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, SkipValidation = true };

    internal static string Write(List<UserVariableBase> values)
    {
        using var bytes = new MemoryStream();
        // The inner using ends before the bytes are taken, for disposing the writer flushes what
        // it still holds into the stream.
        using (var json = new Utf8JsonWriter(bytes, _options))
        {
            json.WriteStartArray();
            foreach (var value in values)
            {
                json.WriteStartObject();
                json.WriteString("value", value.value);
                json.WriteString("IdVariable", value.idVariable);
                json.WriteEndObject();
            }
            json.WriteEndArray();
        }
        // GetBuffer gives the whole backing array, which may be longer than what was written,
        // hence the explicit length.
        return Encoding.UTF8.GetString(bytes.GetBuffer(), 0, (int)bytes.Length);
    }

    /// <exception cref="FormatException">The text is no such list, or holds a variable twice.</exception>
    internal static List<UserVariableBase> Read(string text)
    {
        var values = new List<UserVariableBase>();
        if (string.IsNullOrWhiteSpace(text)) return values;
        try
        {
            using var document = JsonDocument.Parse(text);
            if (document.RootElement.ValueKind == JsonValueKind.Null) return values;
            var known = new HashSet<Guid>();
            foreach (var entry in document.RootElement.EnumerateArray())
            {
                string? value = null, id = null;
                foreach (var member in entry.EnumerateObject())
                {
                    if (member.Name.Equals("value", StringComparison.OrdinalIgnoreCase)) value = member.Value.GetString();
                    else if (member.Name.Equals("IdVariable", StringComparison.OrdinalIgnoreCase)) id = member.Value.GetString();
                }
                // A missing id becomes "", on which Guid.Parse throws a FormatException; the
                // filter below lets that one through unwrapped.
                var guid = Guid.Parse(id ?? "");
                // Compared as Guid, so the same id in other letter case is still a duplicate.
                if (!known.Add(guid)) throw new FormatException($"{guid} stands there twice.");
                values.Add(new UserVariableBase(guid.ToString(), value));
            }
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            throw new FormatException($"No save: {fault.Message}", fault);
        }
        return values;
    }
}
