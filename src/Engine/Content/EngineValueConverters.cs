/*
 * Supplies the JSON serializer with converters for a fixed set of value types, taken from one
 * shared table. An entry of the table pairs a type with a function that reads it, and Parts wraps
 * this function as a converter. Vectors and the keys of a curve get their numbers from the same
 * method, which checks how many there are.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow.Engine;

/// <summary>
/// Reads small value types of the engine in JSON assets: vectors as [1, 2], colours as "#5A3428", and curves as a list of keys [time,
/// value, slope before, slope after].
/// </summary>
internal sealed class EngineValueConverters : JsonConverterFactory
{
    /// <summary>
    /// CanConvert and CreateConverter both use this table, so a further type needs just an entry
    /// here.
    /// </summary>
    private static readonly Dictionary<Type, JsonConverter> _all = new()
    {
        [typeof(Vector2)] = new Parts<Vector2>(static (ref r) => new Vector2(Numbers(ref r, 2, 2))),
        [typeof(Vector3)] = new Parts<Vector3>(static (ref r) => new Vector3(Numbers(ref r, 3, 3))),
        [typeof(Vector4)] = new Parts<Vector4>(static (ref r) => new Vector4(Numbers(ref r, 4, 4))),
        [typeof(Color)] = new Parts<Color>(static (ref r) =>
            Color.Hex(r.TokenType == JsonTokenType.String ? r.GetString()! : throw new JsonException("a colour looks like \"#5A3428\""))),
        [typeof(Curve)] = new Parts<Curve>(ReadCurve),
    };

    /// <summary>
    /// Func can't take the reader by reference, which is needed so that the caller sees how far it
    /// has advanced.
    /// </summary>
    private delegate T Reading<out T>(ref Utf8JsonReader reader);

    public override bool CanConvert(Type type) => _all.ContainsKey(type);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) => _all[type];

    private static Curve ReadCurve(ref Utf8JsonReader reader)
    {
        if (reader.TokenType != JsonTokenType.StartArray) throw new JsonException("a curve is a list of keys");
        var keys = new List<Curve.Key>();
        // Numbers stops at the closing bracket of a key, so the next Read finds either another key
        // or the end of the curve.
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
        {
            var key = Numbers(ref reader, 2, 4);
            // Slopes that are left out are 0: [0, 1] becomes the key 0, 1, 0, 0.
            keys.Add(new Curve.Key(key[0], key[1], key.Length > 2 ? key[2] : 0, key.Length > 3 ? key[3] : 0));
        }
        return new Curve([.. keys]);
    }

    private static float[] Numbers(ref Utf8JsonReader reader, int least, int most)
    {
        var numbers = new List<float>(most);
        if (reader.TokenType == JsonTokenType.StartArray)
        {
            while (reader.Read() && reader.TokenType == JsonTokenType.Number) numbers.Add(reader.GetSingle());
        }
        // A value that isn't a number ends the loop early, so the reader isn't at the closing
        // bracket and the list is rejected. For a Vector2, [1, "a"] fails this way, and [1, 2, 3]
        // fails by its count.
        if (reader.TokenType != JsonTokenType.EndArray || numbers.Count < least || numbers.Count > most)
            throw new JsonException($"a list of {least} numbers is expected here");
        return [.. numbers];
    }

    private sealed class Parts<T>(Reading<T> read) : JsonConverter<T>
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            try
            {
                return read(ref reader);
            }
            catch (Exception exception) when (exception is FormatException or ArgumentException)
            {
                // Turns errors in a value, such as a malformed number, into the exception type
                // that the other checks here throw.
                throw new JsonException(exception.Message, exception);
            }
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
