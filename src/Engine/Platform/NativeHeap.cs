using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Where the pixels of pictures lie. Linux learns to keep what a program lets go of, up to 32 MB at once, for each thread that reads
/// pictures: after a while the process would hold 200 MB more than it uses.
/// </summary>
internal static partial class NativeHeap
{
    private const int MappedFrom = -3;
    private const int LargePiece = 1 << 20;

    private static volatile bool _hasTrim = true;

    /// <summary>From now on whatever is large goes back to the system as soon as it is free.</summary>
    internal static void ReturnLargePieces()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(MappedFrom, LargePiece);
        }
        catch (EntryPointNotFoundException)
        {
            // This system has another heap, which knows no such option.
        }
    }

    /// <summary>Small pictures that came and went leave holes. On another thread, as it takes a moment.</summary>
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
