using System.Globalization;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>What the program needs of a Linux system and can't bring along. Nearly every desktop has all of it.</summary>
public static partial class SystemLibraries
{
    /// <summary>
    /// Goes before everything else. Without the system's library for languages the runtime ends the process as soon as it wants one, unless
    /// it was told before. The game has words and numbers of its own; only accents in a secret word must then be right.
    /// </summary>
    public static void FallBackWithoutIcu()
    {
        if (!OperatingSystem.IsLinux() || LoadIcu() != 0) return;
        AppContext.SetSwitch("System.Globalization.Invariant", true);
        AppContext.SetSwitch("System.Globalization.PredefinedCulturesOnly", false);
        var language = new[] { "LC_ALL", "LC_MESSAGES", "LANG" }.Select(Environment.GetEnvironmentVariable)
            .FirstOrDefault(static l => l is { Length: > 0 });
        if (language?.Split('.', '@')[0] is { Length: > 1 } name && name.All(static l => l == '_' || char.IsAsciiLetter(l)))
            CultureInfo.CurrentUICulture = new CultureInfo(name.Replace('_', '-'));
    }

    /// <summary>Without it the program would end at the first name of a pipe.</summary>
    /// <exception cref="StartupException">Tells the player what to install.</exception>
    public static void CheckOpenSsl() => Check("openssl", static () => HasOpenSsl() != 0);

    /// <summary>What draws doesn't load without it.</summary>
    /// <inheritdoc cref="CheckOpenSsl"/>
    internal static void CheckFonts() => Check("fontconfig", static () =>
        NativeLibrary.TryLoad("libSkiaSharp", typeof(SKImage).Assembly, null, out _) || NativeLibrary.TryLoad("libfontconfig.so.1", out _));

    private static void Check(string package, Func<bool> isThere)
    {
        if (OperatingSystem.IsLinux() && !isThere())
            throw new StartupException(string.Format(CultureInfo.InvariantCulture, StartupMessages.Current.MissingLibrary, package));
    }

    [LibraryImport("libSystem.Globalization.Native", EntryPoint = "GlobalizationNative_LoadICU")]
    private static partial int LoadIcu();

    [LibraryImport("libSystem.Security.Cryptography.Native.OpenSsl", EntryPoint = "CryptoNative_OpenSslAvailable")]
    private static partial int HasOpenSsl();
}
