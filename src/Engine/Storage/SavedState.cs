using System.Globalization;
using System.IO.Compression;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fernhallow.Engine;

/// <summary>All preferences at one time, stored as compressed JSON. A file that was changed or cut off can't be read at all.</summary>
/// <param name="Known">Names of the states on which this state is based: the last state of each of the latest runs of the game. The file
/// names contain the same information, but it is incomplete if one of the files is missing.</param>
/// <param name="Reported">Names of other saves in the folder about which the player was told.</param>
/// <param name="Damaged">Names of damaged states about which the player was told. If one of these files can be read again, it counts as
/// another save, and the player is told about it again.</param>
/// <param name="Played">Name of the last state that contains something the player has done. All later states were saved by an idle game.
/// Null in states of older versions.</param>
internal sealed record SavedState(IReadOnlyCollection<string> Known, IReadOnlyCollection<string> Reported,
    IReadOnlyCollection<string> Damaged, IReadOnlyDictionary<string, object> Values, string? Played = null)
{
    // Many values are JSON texts themselves, so only the necessary characters are escaped.
    private static readonly JsonWriterOptions _options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Approximate size of all values, in characters. Used to compare saves.</summary>
    internal long ContentSize => Values.Values.Sum(static v => v is string text ? text.Length : 4L);

    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    internal static SavedState Read(byte[] file)
    {
        try
        {
            // Parsing to the last bracket finds a file that was cut off. Decompression alone would accept half a file as complete.
            using var json = JsonDocument.Parse(new GZipStream(new MemoryStream(file), CompressionMode.Decompress));
            var state = json.RootElement;
            string[] Names(string list) =>
                state.TryGetProperty(list, out var names) ? [.. names.EnumerateArray().Select(static n => n.GetString()!)] : [];
            var values = state.GetProperty("values").EnumerateObject().ToDictionary(static v => v.Name, static v => Read(v.Value));
            var played = state.TryGetProperty("played", out var name) ? name.GetString() : null;
            return new SavedState(Names("known"), Names("told"), Names("damaged"), values, played);
        }
        catch (Exception exception) when (
            exception is JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
        {
            throw new InvalidDataException(exception.Message, exception);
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
            if (Played != null) json.WriteString("played", Played);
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
            json.WriteStartArray(key); // an array marks a float: 5.0 alone would be read as a whole number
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
