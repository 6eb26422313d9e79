using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>Tells, on Linux, the player's own files from what somebody else has laid into a folder that all share.</summary>
internal static unsafe partial class OwnFiles
{
    private const int FromHere = -100;
    private const int NoFollow = 0x100;
    private const uint KindModeAndOwner = 0x1 | 0x2 | 0x8;
    private const int Kinds = 0xF000;
    private const int Folder = 0x4000;
    private const int Plain = 0x8000;
    private const int OthersWrite = 0x2;

    /// <summary>Also what is hidden.</summary>
    private static readonly EnumerationOptions _all = new() { AttributesToSkip = 0 };

    /// <summary>Who plays.</summary>
    internal static uint User { get; set; } = OperatingSystem.IsLinux() ? GetUser() : 0;

    /// <summary>The folder and all in it belong to the player: no links, nothing of others, nothing that everybody may change.</summary>
    internal static bool AreAllIn(string folder) =>
        KindOf(folder) == Folder
        && Directory.EnumerateFileSystemEntries(folder, "*", _all).All(static e => KindOf(e) == Plain || AreAllIn(e));

    /// <summary>The folder itself belongs to the player, whoever may write there.</summary>
    internal static bool IsOwnFolder(string folder) => KindOf(folder, mayBeOpen: true) == Folder;

    /// <returns>0 for what is not the player's own.</returns>
    private static int KindOf(string path, bool mayBeOpen = false)
    {
        var facts = stackalloc byte[256];
        try
        {
            if (Ask(FromHere, path, NoFollow, KindModeAndOwner, facts) != 0) return 0;
        }
        catch (EntryPointNotFoundException)
        {
            return 0; // a system that is too old to tell
        }
        var (owner, mode) = (*(uint*)(facts + 20), *(ushort*)(facts + 28));
        return owner == User && (mayBeOpen || (mode & OthersWrite) == 0) ? mode & Kinds : 0;
    }

    [LibraryImport("libc", EntryPoint = "geteuid")]
    private static partial uint GetUser();

    [LibraryImport("libc", EntryPoint = "statx", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Ask(int from, string path, int flags, uint wanted, byte* facts);
}
