/*
 * Changes the JSON contract of a class so that references in it are read as path strings.
 * AddConverters chooses a converter by the type of each property and creates it by reflection.
 * Both converters pass their strings to Find, which gets the object from Resources or stops the
 * reading with a JsonException. Writing isn't supported.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Fernhallow.Engine;

/// <summary>Lets JSON assets refer to other assets, sprites and templates by path, one by one or in lists.</summary>
internal static class AssetReferences
{
    internal static void AddConverters(JsonTypeInfo info)
    {
        if (info.Kind != JsonTypeInfoKind.Object) return;
        if (info.Type.IsSubclassOf(typeof(DataAsset)))
        {
            // The setter is empty but must exist, because the loop below removes properties that
            // have none.
            var type = info.CreateJsonPropertyInfo(typeof(string), JsonAssets.TypeName);
            type.Set = static (_, _) => { }; // "$type" has already been used to choose the class, so its value isn't stored in the asset
            info.Properties.Add(type);
        }
        // Runs backwards, since RemoveAt moves the later properties down by one and a forward loop
        // would skip the next.
        for (var i = info.Properties.Count - 1; i >= 0; i--)
        {
            var property = info.Properties[i];
            var wanted = property.PropertyType;
            if (IsAsset(wanted)) property.CustomConverter = Make(typeof(ReferenceConverter<>), wanted);
            else if (ElementOf(wanted) is { } element && IsAsset(element))
                property.CustomConverter = Make(typeof(ReferenceListConverter<,>), wanted, element);
            // Properties without a setter are removed. A value in the file is then reported as an unknown property instead of being lost
            // silently.
            if (property.Set == null && property.AssociatedParameter == null) info.Properties.RemoveAt(i);
        }
    }

    private static bool IsAsset(Type type) => type.IsAssignableTo(typeof(DataAsset)) || type == typeof(Sprite) || type == typeof(Template);

    /// <summary>
    /// Returns the element type if the property can hold an array or a List of it, otherwise null.
    /// IReadOnlyList&lt;Sprite&gt; accepts a List&lt;Sprite&gt; and gives Sprite, but
    /// Dictionary&lt;string, Sprite&gt; doesn't accept a List&lt;string&gt; and gives null.
    /// </summary>
    private static Type? ElementOf(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType
            && type.IsAssignableFrom(typeof(List<>).MakeGenericType(type.GetGenericArguments()[0])) ? type.GetGenericArguments()[0] : null;

    private static JsonConverter Make(Type converter, params Type[] of) =>
        (JsonConverter)Activator.CreateInstance(converter.MakeGenericType(of))!;

    private static T Find<T>(ref Utf8JsonReader reader) where T : class
    {
        var path = reader.TokenType == JsonTokenType.String
            ? reader.GetString()! : throw new JsonException($"the path of a {typeof(T).Name} is expected here");
        return Resources.Load<T>(path) ?? throw new JsonException($"there is no {typeof(T).Name} \"{path}\"");
    }

    private sealed class ReferenceConverter<T> : JsonConverter<T> where T : class
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Find<T>(ref reader);

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    private sealed class ReferenceListConverter<TList, T> : JsonConverter<TList> where T : class
    {
        public override TList Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.StartArray) throw new JsonException("a list is expected here");
            // A null inside the list isn't a string, so Find rejects it. The result therefore has
            // no gaps.
            var found = new List<T>();
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) found.Add(Find<T>(ref reader));
            // The cast goes through object because the compiler knows no conversion from a list or
            // an array to TList.
            return (TList)(object)(type.IsArray ? found.ToArray() : found);
        }

        public override void Write(Utf8JsonWriter writer, TList value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
