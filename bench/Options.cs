using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>Numbers behind the names of figures on the command line.</summary>
internal static class Options
{
    internal static int Number(string option, int otherwise)
    {
        var args = Environment.GetCommandLineArgs();
        var at = Array.IndexOf(args, option);
        return at >= 0 && at + 1 < args.Length ? int.Parse(args[at + 1], CultureInfo.InvariantCulture) : otherwise;
    }
}
