namespace Fernhallow.Engine;

/// <summary>What a test can ask of the system, before it begins: in older Wines nothing goes on after one that gives up in its middle.
/// </summary>
public static class TestPlatform
{
    public static bool IsLinux => OperatingSystem.IsLinux();

    public static bool IsWindows => OperatingSystem.IsWindows();

    /// <summary>Files can be kept from whoever runs the tests.</summary>
    public static bool EnforcesPermissions => !IsWindows && !Environment.IsPrivilegedProcess;
}
