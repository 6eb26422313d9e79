using System.Globalization;

namespace Fernhallow;

/// <summary>Converts values to the texts that are saved, and back.</summary>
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

    /// <exception cref="FormatException">The text can't be read as a value of this type.</exception>
    internal static T? Read<T>(string text)
    {
        try
        {
            return Parse<T>(text);
        }
        catch (OverflowException exception)
        {
            throw new FormatException($"Too large: {text}", exception);
        }
    }

    private static T? Parse<T>(string text)
    {
        // The casts cost no time, because the compiler knows the type in each branch.
        if (typeof(T) == typeof(int)) return (T)(object)int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
        if (typeof(T) == typeof(float)) return (T)(object)float.Parse(text, CultureInfo.InvariantCulture);
        if (typeof(T) == typeof(double)) return (T)(object)double.Parse(text, CultureInfo.InvariantCulture);
        if (typeof(T) == typeof(bool)) return (T)(object)bool.Parse(text);
        if (typeof(T) == typeof(string)) return (T)(object)text;
        if (typeof(T) == typeof(DateTime))
        {
            return NumberText.TryReadDate(text, out var date) ? (T)(object)date : throw new FormatException($"Not a date: {text}");
        }
        if (string.IsNullOrWhiteSpace(text)) return default;
        var errors = new List<string>();
        var record = (T?)RecordJson.ReadWhatFits(text, typeof(T), null, errors);
        return errors.Count == 0 ? record : throw new FormatException(string.Join("; ", errors));
    }

    /// <summary>Reads a value whose type is only known at run time.</summary>
    internal static object? Read(string text, Type type) =>
        type == typeof(int) ? Read<int>(text)
        : type == typeof(float) ? Read<float>(text)
        : type == typeof(double) ? Read<double>(text)
        : type == typeof(bool) ? Read<bool>(text)
        : type == typeof(string) ? text
        : type == typeof(DateTime) ? Read<DateTime>(text)
        : RecordJson.Read(text, type);

    /// <summary>
    /// Converts a number or a boolean to the nearest value of another type, such as 2.7 to 3. Returns null if that is impossible.
    /// </summary>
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

    /// <summary>Whether a text can be read as a value of this type.</summary>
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
