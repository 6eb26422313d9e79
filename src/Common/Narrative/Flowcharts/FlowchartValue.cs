using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>A value that stands in the file, or the variable that holds it: <c>5</c> or <c>{ "variable": "price" }</c>.</summary>
public sealed class FlowchartValue<T>
{
    public T? Literal { get; init; }

    /// <summary>The variable's key; empty for a literal.</summary>
    public string Key { get; init; } = "";

    public T? Get(Flowchart flowchart) => Key.Length == 0 || flowchart.GetVariable<T>(Key) is not { } variable ? Literal : variable.Value;

    public void Set(Flowchart flowchart, T value) => flowchart.GetVariable<T>(Key)?.Value = value;
}

/// <summary>Reads both ways in which a value can be written.</summary>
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
                var literal = (JsonConverter<T>)options.GetConverter(typeof(T)); // which goes on counting the lines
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
