using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.Json;

namespace Fernhallow.Engine;

/// <summary>
/// Reads and writes records in the JSON form of save files: saved fields in their order, no white space, enumerations as numbers, a missing
/// text as "" and a missing list as []. Unknown fields are ignored when a record is read, and missing fields keep their value.
/// </summary>
public static class RecordJson
{
    private const int DeepestRecord = 10; // limit for records that contain their own type, because writing them would never end

    public static string Write(object? record)
    {
        if (record == null) return "";
        var text = new StringBuilder(256);
        WriteValue(text, record, record.GetType(), 0);
        return text.ToString();
    }

    /// <summary>Reads a record. An empty text gives the default value of the type.</summary>
    /// <exception cref="FormatException">The text is not valid JSON for this type.</exception>
    public static T? Read<T>(string? text) => (T?)Read(text, typeof(T));

    /// <inheritdoc cref="Read{T}"/>
    public static object? Read(string? text, Type type)
    {
        if (string.IsNullOrWhiteSpace(text)) return type.IsValueType ? Activator.CreateInstance(type) : null;
        using var document = Parse(text);
        return ReadValue(document.RootElement, type, null, null);
    }

    /// <summary>
    /// Reads as much of a damaged record as possible. A field that can't be read keeps its value, and a list entry that can't be read is
    /// left out.
    /// </summary>
    /// <param name="present">Record with the values for missing fields. Null for a new one.</param>
    /// <param name="errors">Receives a line for each value that could not be read.</param>
    /// <exception cref="FormatException">Nothing in the text can be read.</exception>
    public static object? ReadWhatFits(string text, Type type, object? present, List<string> errors)
    {
        using var document = Parse(text);
        return ReadValue(document.RootElement, type, present, errors);
    }

    /// <summary>Reads a text into an existing record. Fields that are missing in the text keep their value.</summary>
    public static void ReadInto(string text, object record)
    {
        if (string.IsNullOrWhiteSpace(text)) return;
        using var document = Parse(text);
        ReadFields(document.RootElement, record, null);
    }

    private static JsonDocument Parse(string text)
    {
        try
        {
            return JsonDocument.Parse(text);
        }
        catch (JsonException exception)
        {
            throw new FormatException($"The record is not valid JSON: {exception.Message}", exception);
        }
    }

    private static void WriteValue(StringBuilder to, object? value, Type type, int depth)
    {
        if (type == typeof(string)) WriteText(to, (string?)value ?? "");
        else if (type == typeof(bool)) to.Append(value is true ? "true" : "false");
        else if (type == typeof(float)) to.Append(Number((float)value!));
        else if (type == typeof(double)) to.Append(double.IsFinite((double)value!) ? NumberText.Of((double)value) : "0");
        else if (type.IsEnum) to.Append(Convert.ToInt64(value, CultureInfo.InvariantCulture));
        else if (type.IsPrimitive) to.Append(CultureInfo.InvariantCulture, $"{value}");
        else if (EngineValue(value) is { } parts) WriteParts(to, parts);
        else if (value is DataAsset or SceneObject or Component) to.Append("{\"instanceID\":").Append(value.GetHashCode()).Append('}');
        else if (ElementType(type) is { } element) WriteList(to, (IEnumerable?)value, element, depth);
        else WriteRecord(to, value, type, depth);
    }

    private static void WriteRecord(StringBuilder to, object? value, Type type, int depth)
    {
        if (typeof(DataAsset).IsAssignableFrom(type))
        {
            to.Append("{\"instanceID\":0}");
            return;
        }
        value ??= depth < DeepestRecord && !type.IsAbstract
            && !typeof(IRecordMember).IsAssignableFrom(type) ? Activator.CreateInstance(type) : null;
        if (value == null || depth >= DeepestRecord)
        {
            to.Append("{}");
            return;
        }
        (value as IRecordHooks)?.OnBeforeSerialize();
        to.Append('{');
        var first = true;
        foreach (var field in RecordFields.Of(value.GetType()))
        {
            if (!first) to.Append(',');
            first = false;
            to.Append('"').Append(field.Name).Append("\":");
            WriteValue(to, field.GetValue(value), field.FieldType, depth + 1);
        }
        to.Append('}');
    }

    private static void WriteList(StringBuilder to, IEnumerable? items, Type element, int depth)
    {
        to.Append('[');
        var first = true;
        foreach (var item in items ?? Array.Empty<object>())
        {
            if (!first) to.Append(',');
            first = false;
            WriteValue(to, item, element, depth + 1);
        }
        to.Append(']');
    }

    private static void WriteParts(StringBuilder to, (string Names, float[] Values) parts)
    {
        for (var i = 0; i < parts.Values.Length; i++)
        {
            to.Append(i == 0 ? "{\"" : ",\"").Append(parts.Names[i]).Append("\":").Append(Number(parts.Values[i]));
        }
        to.Append('}');
    }

    /// <summary>
    /// Returns the text of a number, and 0 for infinity or NaN. JSON can't express these, and one of them would make the whole record
    /// unreadable.
    /// </summary>
    private static string Number(float number) => float.IsFinite(number) ? NumberText.Of(number) : "0";

    private static void WriteText(StringBuilder to, string text)
    {
        to.Append('"');
        foreach (var letter in text)
        {
            switch (letter)
            {
                case '"': to.Append("\\\""); break;
                case '\\': to.Append("\\\\"); break;
                case '\n': to.Append("\\n"); break;
                case '\r': to.Append("\\r"); break;
                case '\t': to.Append("\\t"); break;
                case < ' ': to.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}"); break;
                default: to.Append(letter); break;
            }
        }
        to.Append('"');
    }

    private static (string Names, float[] Values)? EngineValue(object? value) => value switch
    {
        Vector2 v => ("xy", [v.X, v.Y]),
        Vector3 v => ("xyz", [v.X, v.Y, v.Z]),
        Vector4 v => ("xyzw", [v.X, v.Y, v.Z, v.W]),
        Quaternion q => ("xyzw", [q.X, q.Y, q.Z, q.W]),
        Color c => ("rgba", [c.R, c.G, c.B, c.A]),
        _ => null,
    };

    private static Type? ElementType(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    private static object? ReadValue(JsonElement from, Type type, object? present, List<string>? errors)
    {
        try
        {
            if (type == typeof(string)) return from.ValueKind == JsonValueKind.Null ? "" : from.GetString();
            if (type == typeof(bool)) return from.GetBoolean();
            if (type == typeof(float)) return Finite(from.GetSingle());
            if (type == typeof(double)) return double.IsFinite(from.GetDouble()) ? from.GetDouble() : throw new OverflowException();
            if (type.IsEnum) return Member(type, from.GetInt64());
            if (type.IsPrimitive) return Whole(from.GetDecimal(), type);
            if (type == typeof(Vector2)) return new Vector2(Part(from, "x"), Part(from, "y"));
            if (type == typeof(Vector3)) return new Vector3(Part(from, "x"), Part(from, "y"), Part(from, "z"));
            if (type == typeof(Vector4)) return new Vector4(Part(from, "x"), Part(from, "y"), Part(from, "z"), Part(from, "w"));
            if (type == typeof(Quaternion)) return new Quaternion(Part(from, "x"), Part(from, "y"), Part(from, "z"), Part(from, "w"));
            if (type == typeof(Color)) return new Color(Part(from, "r"), Part(from, "g"), Part(from, "b"), Part(from, "a"));
            if (typeof(DataAsset).IsAssignableFrom(type)) return present; // assets are found by their ids, never read from a save
            if (typeof(IRecordMember).IsAssignableFrom(type)) return ReadMember(from, type) ?? present;
            if (ElementType(type) is { } element) return ReadList(from, type, element, errors);
            if (from.ValueKind == JsonValueKind.Null) return null;
            var record = present ?? Activator.CreateInstance(type, nonPublic: true)!;
            ReadFields(from, record, errors);
            return record;
        }
        catch (Exception exception) when (exception is InvalidOperationException or OverflowException)
        {
            throw new FormatException($"{from.ValueKind} can't be read as {type.Name}", exception);
        }
    }

    private static void ReadFields(JsonElement from, object record, List<string>? errors)
    {
        if (from.ValueKind != JsonValueKind.Object) throw new FormatException($"{from.ValueKind} can't be read as {record.GetType().Name}");
        var (known, missing) = (0, "");
        foreach (var field in RecordFields.Of(record.GetType()))
        {
            if (!from.TryGetProperty(field.Name, out var value))
            {
                missing = field.Name;
                continue;
            }
            known++;
            try
            {
                field.SetValue(record, ReadValue(value, field.FieldType, field.GetValue(record), errors));
            }
            catch (FormatException exception) when (errors != null)
            {
                errors.Add($"{field.Name}: {exception.Message}");
            }
        }
        // If fields are missing, the text is from an older version. If there are unknown fields, it is from a newer version. If both is the
        // case, the name of a field is damaged.
        if (errors != null && missing.Length > 0 && (known == 0 || from.EnumerateObject().Count() > known))
            errors.Add($"the field {missing} is missing");
        (record as IRecordHooks)?.OnAfterDeserialize();
    }

    private static object ReadList(JsonElement from, Type type, Type element, List<string>? errors)
    {
        // Null counts as damage, because a missing list is written as [].
        if (from.ValueKind == JsonValueKind.Null && errors != null) throw new FormatException("the value is null");
        var count = from.ValueKind == JsonValueKind.Null ? 0 : from.GetArrayLength();
        var items = new List<object?>(count);
        for (var i = 0; i < count; i++)
        {
            try
            {
                var item = ReadValue(from[i], element, null, errors);
                if (item == null && !typeof(DataAsset).IsAssignableFrom(element)) throw new FormatException("the value is null");
                items.Add(item);
            }
            catch (FormatException exception) when (errors != null)
            {
                errors.Add($"entry {i}: {exception.Message}");
            }
        }
        var list = type.IsArray ? Array.CreateInstance(element, items.Count) : (IList)Activator.CreateInstance(type)!;
        for (var i = 0; i < items.Count; i++)
        {
            if (type.IsArray) list[i] = items[i];
            else list.Add(items[i]);
        }
        return list;
    }

    private static object? ReadMember(JsonElement from, Type type) => from.ValueKind != JsonValueKind.Object ? null
        : type.GetMethod(nameof(IRecordMember.FromRecord),
            BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy)!
            .Invoke(null, BindingFlags.DoNotWrapExceptions, null, [type, from], null);

    private static object Member(Type type, long number)
    {
        var member = Enum.ToObject(type, number);
        return Enum.IsDefined(type, member) || type.IsDefined(typeof(FlagsAttribute))
            ? member : throw new FormatException($"{type.Name} has no value {number}");
    }

    private static object Whole(decimal number, Type type) =>
        decimal.IsInteger(number) ? Convert.ChangeType(number, type, CultureInfo.InvariantCulture) : throw new OverflowException();

    private static float Part(JsonElement from, string name) => from.TryGetProperty(name, out var value) ? Finite(value.GetSingle()) : 0;

    private static float Finite(float number) => float.IsFinite(number) ? number : throw new OverflowException();
}
