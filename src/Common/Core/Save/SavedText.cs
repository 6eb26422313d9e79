using System.Globalization;

namespace Fernhallow;

/// <summary>Values as the texts in which the save keeps them, and back.</summary>
internal static class SavedText
{
    internal static string Write<T>(T value)
    {
        if (typeof(T) == typeof(int)) return ((int)(object)value!).ToString(CultureInfo.InvariantCulture);
        if (typeof(T) == typeof(float)) return NumberText.Of((float)(object)value!);
        if (typeof(T) == typeof(double)) return NumberText.Of((double)(object)value!);
        if (typeof(T) == typeof(bool)) return (bool)(object)value! ? "True" : "False";
        if (typeof(T) == typeof(DateTime)) return NumberText.Of((DateTime)(object)value!);
        if (typeof(T) == typeof(string)) return (string?)(object?)value ?? "";
        return RecordJson.Write(value);
    }

    /// <exception cref="FormatException">The text is no such value.</exception>
    internal static T? Read<T>(string text)
    {
        try
        {
            return Parse<T>(text);
        }
        catch (OverflowException fault)
        {
            throw new FormatException($"Too large: {text}", fault);
        }
    }

    private static T? Parse<T>(string text)
    {
        // The casts cost nothing: the compiler knows the type in each branch.
        if (typeof(T) == typeof(int)) return (T)(object)int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
        if (typeof(T) == typeof(float)) return (T)(object)float.Parse(text, CultureInfo.InvariantCulture);
        if (typeof(T) == typeof(double)) return (T)(object)double.Parse(text, CultureInfo.InvariantCulture);
        if (typeof(T) == typeof(bool)) return (T)(object)bool.Parse(text);
        if (typeof(T) == typeof(string)) return (T)(object)text;
        if (typeof(T) == typeof(DateTime))
        {
            return NumberText.TryReadDate(text, out var date) ? (T)(object)date : throw new FormatException($"No date: {text}");
        }
        if (string.IsNullOrWhiteSpace(text)) return default;
        var faults = new List<string>();
        var record = (T?)RecordJson.ReadWhatFits(text, typeof(T), null, faults);
        return faults.Count == 0 ? record : throw new FormatException(string.Join("; ", faults));
    }

    /// <summary>Reads a value of a type known only now.</summary>
    internal static object? Read(string text, Type type) =>
        type == typeof(int) ? Read<int>(text)
        : type == typeof(float) ? Read<float>(text)
        : type == typeof(double) ? Read<double>(text)
        : type == typeof(bool) ? Read<bool>(text)
        : type == typeof(string) ? text
        : type == typeof(DateTime) ? Read<DateTime>(text)
        : RecordJson.Read(text, type);

    /// <summary>The value that comes nearest to a number or a yes of another kind, such as 3 to 2.7; null when none does.</summary>
    internal static string? NearestValue(string text, PersistentTypeData.TypeData kind)
    {
        var number = double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var read) ? read
            : bool.TryParse(text, out var isYes) ? isYes ? 1 : 0 : double.NaN;
        return kind switch
        {
            PersistentTypeData.TypeData.Int when Math.Abs(number) <= int.MaxValue => Write((int)Math.Round(number)),
            PersistentTypeData.TypeData.Float or PersistentTypeData.TypeData.Double when double.IsFinite(number) => Write(number),
            PersistentTypeData.TypeData.Bool when double.IsFinite(number) => Write(number != 0),
            _ => null,
        };
    }

    /// <summary>Whether a later read of this kind will understand the text.</summary>
    internal static bool CanRead(string text, PersistentTypeData.TypeData kind) => kind switch
    {
        PersistentTypeData.TypeData.Int => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out _),
        PersistentTypeData.TypeData.Float => float.TryParse(text, CultureInfo.InvariantCulture, out _),
        PersistentTypeData.TypeData.Double => double.TryParse(text, CultureInfo.InvariantCulture, out _),
        PersistentTypeData.TypeData.Bool => bool.TryParse(text, out _),
        PersistentTypeData.TypeData.DateTime => NumberText.TryReadDate(text, out _),
        _ => true,
    };
}
