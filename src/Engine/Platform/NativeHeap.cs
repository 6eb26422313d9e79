using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Native memory, which holds the pixels of images. By default, Linux keeps up to 32 MB of released memory for each thread that loads
/// images. After a while, the process would hold 200 MB more than it uses.
/// </summary>
internal static partial class NativeHeap
{
    private const int MappedFrom = -3;
    private const int LargePiece = 1 << 20;

    private static volatile bool _hasTrim = true;

    /// <summary>Returns large blocks of memory to the system as soon as they are released.</summary>
    internal static void ReturnLargePieces()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(MappedFrom, LargePiece);
        }
        catch (EntryPointNotFoundException)
        {
            // The error is ignored, because the C library of this system has no such option.
        }
    }

    /// <summary>Returns unused memory between small images to the system. Runs on another thread, because it takes a moment.</summary>
    internal static void ReturnHoles()
    {
        if (OperatingSystem.IsLinux() && _hasTrim) Task.Run(Trim);
    }

    private static void Trim()
    {
        try
        {
            Trim(0);
        }
        catch (EntryPointNotFoundException)
        {
            _hasTrim = false;
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
