namespace Fernhallow.Engine;

/// <summary>What a player has before them. The program is built with it as well, for it also asks where the engine is missing.</summary>
internal static class DesktopSession
{
    /// <summary>Linux names it to every program of a desktop.</summary>
    internal static bool HasDisplay => !OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 }
        || Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 };

    /// <summary>Somebody reads what the program writes. A desktop that was started from a text console hides it, and still has its
    /// programs write there; terminals in a window are pseudo ones.</summary>
    internal static bool IsOutputVisible => !Console.IsErrorRedirected && (!OperatingSystem.IsLinux() || !HasDisplay
        || new FileInfo("/proc/self/fd/2").LinkTarget?.StartsWith("/dev/pts/", StringComparison.Ordinal) == true);
}
