namespace Fernhallow.Engine;

/// <summary>
/// Tells whether the player can see a window or a terminal. The program contains a copy of this class, because it needs the answer even if
/// the engine is missing.
/// </summary>
internal static class DesktopSession
{
    /// <summary>
    /// Whether there is a display. On Linux, an environment variable of each desktop program holds the name of the display.
    /// </summary>
    internal static bool HasDisplay => !OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 }
        || Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 };

    /// <summary>
    /// Whether the player can read the output of the program. A desktop that was started from a text console hides this console, although
    /// its programs still write there. Terminals in a window are pseudo terminals instead.
    /// </summary>
    internal static bool IsOutputVisible => !Console.IsErrorRedirected && (!OperatingSystem.IsLinux() || !HasDisplay
        || new FileInfo("/proc/self/fd/2").LinkTarget?.StartsWith("/dev/pts/", StringComparison.Ordinal) == true);
}
