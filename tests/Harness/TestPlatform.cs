namespace Fernhallow.Engine;

/// <summary>
/// Conditions under which a test is skipped before it begins. Under older versions of Wine the whole run hangs when a test skips itself
/// later.
/// </summary>
public static class TestPlatform
{
    public static bool IsLinux => OperatingSystem.IsLinux();

    public static bool IsWindows => OperatingSystem.IsWindows();

    /// <summary>Whether files can be made unreadable for the user who runs the tests.</summary>
    public static bool EnforcesPermissions => !IsWindows && !Environment.IsPrivilegedProcess;
}
