using System.Collections;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Fernhallow;

/// <summary>
/// Reads what a service has answered. Nobody promises that an answer is complete: what is null counts as left out, wherever it stands, so
/// the records keep their defaults. They need properties for that, as what comes through a constructor is not looked at.
/// </summary>
internal static class ServiceJson
{
    private static readonly JsonSerializerOptions _options = new()
    {
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { IgnoreNulls } },
    };

    /// <returns>Null for a text that is no such answer.</returns>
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
