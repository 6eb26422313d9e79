namespace Fernhallow.Engine;

/// <summary>
/// Conditions for skipping a test before it begins. Under older versions of Wine, the whole test run hangs if a test that is already
/// running skips itself.
/// </summary>
public static class TestPlatform
{
    public static bool IsLinux => OperatingSystem.IsLinux();

    public static bool IsWindows => OperatingSystem.IsWindows();

    /// <summary>Whether files can be made unreadable for the user who runs the tests.</summary>
    public static bool EnforcesPermissions => !IsWindows && !Environment.IsPrivilegedProcess;
}
