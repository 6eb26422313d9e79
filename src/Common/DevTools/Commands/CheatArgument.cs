using System.Globalization;

namespace Fernhallow;

/// <summary>The six kinds of arguments that a command may have. Types are told by these names and never looked up by others.</summary>
internal static class CheatArgument
{
    private static readonly Dictionary<string, Type> _kinds =
        new Type[] { typeof(string), typeof(bool), typeof(float), typeof(int), typeof(double), typeof(DateTime) }
            .ToDictionary(static t => t.FullName!, StringComparer.Ordinal);

    internal static bool IsKnown(Type type) => _kinds.ContainsValue(type);

    internal static string Write(object value) => Convert.ToString(value, CultureInfo.CurrentCulture) ?? "";

    /// <summary>Null, and an error in the log, for anything that doesn't fit.</summary>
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
        catch (Exception fault) when (fault is FormatException or OverflowException)
        {
            // told below
        }
        Log.Error("The value cannot be parsed.");
        return null;
    }
}
