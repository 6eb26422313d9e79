using System.Globalization;
using System.IO.Compression;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fernhallow.Engine;

/// <summary>All preferences at one moment, as packed JSON. A file of which anything was changed or cut off can't be read at all.</summary>
/// <param name="Known">The last state of each start behind this one. The names of the files tell it, too, but not when one between them is
/// missing.</param>
/// <param name="Reported">The states beside it of which the player has heard that they don't open.</param>
/// <param name="Damaged">Those of which the player has heard that they are damaged. One that is whole again is spoken of anew.</param>
internal sealed record SavedState(IReadOnlyCollection<string> Known, IReadOnlyCollection<string> Reported,
    IReadOnlyCollection<string> Damaged, IReadOnlyDictionary<string, object> Values)
{
    // Saves hold JSON within JSON: only what must be escaped is.
    private static readonly JsonWriterOptions _options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>How much is in it.</summary>
    internal long ContentSize => Values.Values.Sum(static v => v is string text ? text.Length : 4L);

    /// <exception cref="InvalidDataException">It is damaged.</exception>
    internal static SavedState Read(byte[] file)
    {
        try
        {
            // To the last bracket: the unpacking alone takes half a file for a whole one.
            using var json = JsonDocument.Parse(new GZipStream(new MemoryStream(file), CompressionMode.Decompress));
            var state = json.RootElement;
            string[] Names(string list) =>
                state.TryGetProperty(list, out var names) ? [.. names.EnumerateArray().Select(static n => n.GetString()!)] : [];
            var values = state.GetProperty("values").EnumerateObject().ToDictionary(static v => v.Name, static v => Read(v.Value));
            return new SavedState(Names("known"), Names("told"), Names("damaged"), values);
        }
        catch (Exception fault) when (fault is JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
        {
            throw new InvalidDataException(fault.Message, fault);
        }
    }

    internal byte[] Write()
    {
        using var file = new MemoryStream();
        using (var packed = new GZipStream(file, CompressionLevel.Optimal))
        using (var json = new Utf8JsonWriter(packed, _options))
        {
            json.WriteStartObject();
            foreach (var (list, names) in (ReadOnlySpan<(string, IReadOnlyCollection<string>)>)
                [("known", Known), ("told", Reported), ("damaged", Damaged)])
            {
                json.WriteStartArray(list);
                foreach (var name in names) json.WriteStringValue(name);
                json.WriteEndArray();
            }
            json.WriteStartObject("values");
            foreach (var (key, value) in Values) Write(json, key, value);
            json.WriteEndObject();
            json.WriteEndObject();
        }
        return file.ToArray();
    }

    private static void Write(Utf8JsonWriter json, string key, object value)
    {
        if (value is string text) json.WriteString(key, text);
        else if (value is int whole) json.WriteNumber(key, whole);
        else
        {
            json.WriteStartArray(key); // else 5.0 would come back as another kind
            json.WriteStringValue(((float)value).ToString("R", CultureInfo.InvariantCulture));
            json.WriteEndArray();
        }
    }

    private static object Read(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Number => value.GetInt32(),
        JsonValueKind.Array => float.Parse(value[0].GetString()!, CultureInfo.InvariantCulture),
        _ => value.GetString()!,
    };
}
