/*
 * Looks options up in the command line of the whole process, where an option's value is the
 * argument right after its first occurrence.
 */
using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>Options with numbers and texts on the command line.</summary>
internal static class Options
{
    /// <summary>
    /// A missing option and an empty value both give the default, but text that is no whole number
    /// throws.
    /// </summary>
    internal static int Number(string option, int otherwise) =>
        Text(option, "") is { Length: > 0 } number ? int.Parse(number, CultureInfo.InvariantCulture) : otherwise;

    internal static bool Has(string option) => Environment.GetCommandLineArgs().Contains(option);

    internal static string Text(string option, string otherwise)
    {
        var args = Environment.GetCommandLineArgs();
        var at = Array.IndexOf(args, option);
        return at >= 0 && at + 1 < args.Length ? args[at + 1] : otherwise;
    }
}
