using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Converts arguments of commands to text and back. Only six simple types are accepted, so that a code can't create any other object.
/// </summary>
internal static class CheatArgument
{
    private static readonly Dictionary<string, Type> _kinds =
        new Type[] { typeof(string), typeof(bool), typeof(float), typeof(int), typeof(double), typeof(DateTime) }
            .ToDictionary(static t => t.FullName!, StringComparer.Ordinal);

    internal static bool IsKnown(Type type) => _kinds.ContainsValue(type);

    internal static string Write(object value) => Convert.ToString(value, CultureInfo.CurrentCulture) ?? "";

    /// <summary>Converts a text to a value of the given type. If that is impossible, logs an error and returns null.</summary>
    internal static object? Read(string type, string value)
    {
        try
        {
            if (_kinds.TryGetValue(type, out var kind))
            {
                return kind == typeof(string) ? value
                    : kind == typeof(bool) ? bool.Parse(value)
                    : kind == typeof(DateTime) ? DateTime.Parse(value, CultureInfo.CurrentCulture)
                    : Convert.ChangeType(value, kind, CultureInfo.InvariantCulture);
            }
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            // The error is logged below.
        }
        Log.Error("The value cannot be parsed.");
        return null;
    }
}
