using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>
/// A value in a flowchart's file. It is either a literal such as <c>5</c>, or the name of a variable: <c>{ "variable": "price" }</c>.
/// </summary>
public sealed class FlowchartValue<T>
{
    public T? Literal { get; init; }

    /// <summary>Key of the variable. Empty for a literal.</summary>
    public string Key { get; init; } = "";

    public T? Get(Flowchart flowchart) => Key.Length == 0 || flowchart.GetVariable<T>(Key) is not { } variable ? Literal : variable.Value;

    public void Set(Flowchart flowchart, T value) => flowchart.GetVariable<T>(Key)?.Value = value;
}

/// <summary>Reads both forms of a <see cref="FlowchartValue{T}"/>.</summary>
public sealed class FlowchartValueConverterFactory : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(FlowchartValue<>);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(ValueConverter<>).MakeGenericType(type.GenericTypeArguments))!;

    private sealed class ValueConverter<T> : JsonConverter<FlowchartValue<T>>
    {
        public override FlowchartValue<T> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.StartObject)
            {
                // unlike a new call of Deserialize, this converter keeps the line numbers for errors
                var literal = (JsonConverter<T>)options.GetConverter(typeof(T));
                return new FlowchartValue<T> { Literal = literal.Read(ref reader, typeof(T), options) };
            }
            if (!reader.Read() || !reader.ValueTextEquals("variable") || !reader.Read() || reader.GetString() is not { } key
                || !reader.Read())
            {
                throw new JsonException("a variable is written { \"variable\": \"key\" }");
            }
            return new FlowchartValue<T> { Key = key };
        }

        public override void Write(Utf8JsonWriter writer, FlowchartValue<T> value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
