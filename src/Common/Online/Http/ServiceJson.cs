using System.Collections;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Fernhallow;

/// <summary>
/// Reads the JSON answers of services. An answer may be incomplete, so null values are ignored everywhere, and the properties keep their
/// defaults. This works only for properties with a setter, not for the parameters of a constructor.
/// </summary>
internal static class ServiceJson
{
    private static readonly JsonSerializerOptions _options = new()
    {
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { IgnoreNulls } },
    };

    /// <returns>Null if the text is not a valid answer.</returns>
    internal static T? Read<T>(string text) where T : class
    {
        try
        {
            return text.Length == 0 ? null : JsonSerializer.Deserialize<T>(text, _options);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static void IgnoreNulls(JsonTypeInfo type)
    {
        foreach (var property in type.Properties)
        {
            if (property.Set is not { } set) continue;
            property.Set = (record, value) =>
            {
                if (value == null) return;
                if (value is IList { IsFixedSize: false } list)
                {
                    for (var i = list.Count - 1; i >= 0; i--)
                    {
                        if (list[i] == null) list.RemoveAt(i);
                    }
                }
                set(record, value);
            };
        }
    }
}
