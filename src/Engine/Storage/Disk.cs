using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Fernhallow.Engine;

internal static partial class Disk
{
    private const int Interrupted = 4;

    /// <summary>Error codes with which Linux and macOS report that a file system can't flush its files.</summary>
    private static readonly int[] _unsupportedErrors = [22, 38, 45, 78, 95, 102];

    /// <summary>
    /// Waits until the disk has stored everything that was written to a file. A failing disk may accept all data and report an error only
    /// here. On Linux and macOS, the runtime ignores this error.
    /// </summary>
    internal static void Flush(SafeFileHandle file)
    {
        while (!OperatingSystem.IsWindows() && Fsync(file) != 0)
        {
            var error = Marshal.GetLastPInvokeError();
            if (_unsupportedErrors.Contains(error)) break;
            if (error != Interrupted) throw new IOException($"The file can't be stored: {Marshal.GetPInvokeErrorMessage(error)}", error);
        }
        if (!OperatingSystem.IsLinux()) RandomAccess.FlushToDisk(file); // on a Mac, the drive may still have the data in its cache
    }

    [LibraryImport("libc", EntryPoint = "fsync", SetLastError = true)]
    private static partial int Fsync(SafeFileHandle file);
}
