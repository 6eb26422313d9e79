using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Writes the list of saved values as one JSON text, and reads it.</summary>
internal static partial class SaveDocument
{
    // Records are JSON inside of JSON, so only those characters are escaped that must be.
    private static readonly JsonWriterOptions _options = new()
    { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, SkipValidation = true };

    internal static string Write(List<UserVariableBase> values)
    {
        using var bytes = new MemoryStream();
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
        return Encoding.UTF8.GetString(bytes.GetBuffer(), 0, (int)bytes.Length);
    }

    /// <summary>Returns every entry that can be read, even if others are damaged.</summary>
    /// <param name="errors">Receives one line for each damage that was found.</param>
    internal static List<UserVariableBase> Read(string text, List<string> errors)
    {
        var values = new Dictionary<Guid, UserVariableBase>();
        if (string.IsNullOrWhiteSpace(text)) return [];
        text = RemoveLoneSurrogates(text, errors);
        try
        {
            using var document = JsonDocument.Parse(text);
            if (document.RootElement.ValueKind == JsonValueKind.Array)
            {
                foreach (var entry in document.RootElement.EnumerateArray()) ReadEntry(entry, values, errors);
            }
            else if (document.RootElement.ValueKind != JsonValueKind.Null) errors.Add("the save is not a list of variables");
        }
        catch (JsonException exception)
        {
            errors.Add(exception.Message);
            ReadFragments(Encoding.UTF8.GetBytes(text), values, errors);
        }
        return [.. values.Values];
    }

    /// <summary>
    /// Replaces damaged characters that would make the whole text unreadable. JSON writes some characters, such as emoji, as a pair of
    /// codes (surrogates). If one code of a pair is damaged, the other one alone is invalid.
    /// </summary>
    private static string RemoveLoneSurrogates(string text, List<string> errors)
    {
        if (!text.Contains(@"\uD", StringComparison.OrdinalIgnoreCase)) return text;
        var repaired = EscapeSequences().Replace(text, static e => e.Groups["half"].Success ? @"\uFFFD" : e.Value);
        if (repaired != text) errors.Add("some characters are damaged");
        return repaired;
    }

    [GeneratedRegex("""\\(?:u[dD][89abAB][0-9a-fA-F]{2}\\u[dD][c-fC-F][0-9a-fA-F]{2}|(?<half>u[dD][89a-fA-F][0-9a-fA-F]{2})|.)""")]
    private static partial Regex EscapeSequences();

    /// <summary>
    /// Finds the undamaged entries in a text that is no valid JSON any more. Quotes inside of values are escaped, so a brace with a quote
    /// behind it always begins an entry.
    /// </summary>
    private static void ReadFragments(ReadOnlySpan<byte> text, Dictionary<Guid, UserVariableBase> values, List<string> errors)
    {
        while (text.IndexOf("{\""u8) is >= 0 and var start)
        {
            text = text[start..];
            var reader = new Utf8JsonReader(text);
            try
            {
                using var entry = JsonDocument.ParseValue(ref reader);
                ReadEntry(entry.RootElement, values, errors);
                text = text[(int)reader.BytesConsumed..];
            }
            catch (JsonException)
            {
                text = text[1..];
            }
        }
    }

    private static void ReadEntry(JsonElement entry, Dictionary<Guid, UserVariableBase> values, List<string> errors)
    {
        var (value, id) = ((JsonElement?)null, (string?)null);
        if (entry.ValueKind == JsonValueKind.Object)
        {
            foreach (var member in entry.EnumerateObject())
            {
                if (member.Name.Equals("value", StringComparison.OrdinalIgnoreCase)) value = member.Value;
                else if (member.Name.Equals("IdVariable", StringComparison.OrdinalIgnoreCase)) id = member.Value.ToString();
            }
        }
        if (value is not { } found || !Guid.TryParse(id, out var guid))
        {
            var text = entry.GetRawText();
            errors.Add($"not a saved variable: {(text.Length > 60 ? text[..60] + "…" : text)}");
            return;
        }
        if (values.ContainsKey(guid)) errors.Add($"{guid} appears twice");
        values[guid] = new UserVariableBase(guid.ToString(), found.ValueKind == JsonValueKind.Null ? null : found.ToString());
    }
}
