using System.Globalization;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Libraries of a Linux system that the program needs and can't bring along. Nearly every desktop has them.</summary>
public static partial class SystemLibraries
{
    /// <summary>
    /// Lets the program run without the library for languages (ICU). Call this before everything else, because the runtime ends the process
    /// at the first use of the missing library. The game has its own texts and number formats. Without the library, texts with accents only
    /// match if the accents are correct.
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

    /// <summary>Checks for the library OpenSSL. Without it, the program would end when it calculates its first checksum.</summary>
    /// <exception cref="StartupException">The library is missing. The message tells the player what to install.</exception>
    public static void CheckOpenSsl() => Check("openssl", static () => HasOpenSsl() != 0);

    /// <summary>Checks for the library fontconfig. The drawing library can't be loaded without it.</summary>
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
