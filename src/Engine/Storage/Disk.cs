using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Fernhallow.Engine;

internal static partial class Disk
{
    private const int Interrupted = 4;

    /// <summary>How Linux and macOS say that the disk can't be asked.</summary>
    private static readonly int[] _unsupportedErrors = [22, 38, 45, 78, 95, 102];

    /// <summary>Waits until the disk has kept what was written to the file. A dying one takes everything, and refuses only here; on Linux
    /// and macOS the runtime doesn't hear that.</summary>
    internal static void Flush(SafeFileHandle file)
    {
        while (!OperatingSystem.IsWindows() && Fsync(file) != 0)
        {
            var error = Marshal.GetLastPInvokeError();
            if (_unsupportedErrors.Contains(error)) break;
            if (error != Interrupted) throw new IOException($"The disk doesn't keep it: {Marshal.GetPInvokeErrorMessage(error)}", error);
        }
        if (!OperatingSystem.IsLinux()) RandomAccess.FlushToDisk(file); // on a Mac the drive may still hold it in its own memory
    }

    [LibraryImport("libc", EntryPoint = "fsync", SetLastError = true)]
    private static partial int Fsync(SafeFileHandle file);
}
