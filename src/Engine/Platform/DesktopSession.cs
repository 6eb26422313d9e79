namespace Fernhallow.Engine;

/// <summary>
/// Tells whether the player can see a window or a terminal. This file is also compiled into the program that starts the game, because the
/// program needs the answer even if the engine is missing.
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
    /// Whether the player can read the output of the program. On Linux with a display, this is the case only in a terminal window, which is
    /// a pseudo terminal. Otherwise, the output may go to the text console from which the desktop was started, and the desktop hides this
    /// console.
    /// </summary>
    internal static bool IsOutputVisible => !Console.IsErrorRedirected && (!OperatingSystem.IsLinux() || !HasDisplay
        || new FileInfo("/proc/self/fd/2").LinkTarget?.StartsWith("/dev/pts/", StringComparison.Ordinal) == true);
}
