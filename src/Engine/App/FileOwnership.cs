using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>Tells, on Linux, the player's own files from what somebody else has laid into a folder that all share.</summary>
internal static unsafe partial class FileOwnership
{
    private const int CurrentDirectory = -100;
    private const int NoFollow = 0x100;
    private const uint TypeModeAndOwner = 0x1 | 0x2 | 0x8;
    private const int FileTypeMask = 0xF000;
    private const int DirectoryType = 0x4000;
    private const int RegularFileType = 0x8000;
    private const int WritableByOthers = 0x2;

    /// <summary>Also what is hidden.</summary>
    private static readonly EnumerationOptions _includeHidden = new() { AttributesToSkip = 0 };

    /// <summary>Who plays.</summary>
    internal static uint UserId { get; set; } = OperatingSystem.IsLinux() ? GetUserId() : 0;

    /// <summary>The folder and all in it belong to the player: no links, nothing of others, nothing that everybody may change.</summary>
    internal static bool OwnsEverythingIn(string folder) =>
        GetFileType(folder) == DirectoryType
        && Directory.EnumerateFileSystemEntries(folder, "*", _includeHidden)
            .All(static e => GetFileType(e) == RegularFileType || OwnsEverythingIn(e));

    /// <summary>The folder itself belongs to the player, whoever may write there.</summary>
    internal static bool OwnsFolder(string folder) => GetFileType(folder, mayBeOpen: true) == DirectoryType;

    /// <returns>0 for what is not the player's own.</returns>
    private static int GetFileType(string path, bool mayBeOpen = false)
    {
        var status = stackalloc byte[256];
        try
        {
            if (Statx(CurrentDirectory, path, NoFollow, TypeModeAndOwner, status) != 0) return 0;
        }
        catch (EntryPointNotFoundException)
        {
            return 0; // a system that is too old to tell
        }
        var (owner, mode) = (*(uint*)(status + 20), *(ushort*)(status + 28));
        return owner == UserId && (mayBeOpen || (mode & WritableByOthers) == 0) ? mode & FileTypeMask : 0;
    }

    [LibraryImport("libc", EntryPoint = "geteuid")]
    private static partial uint GetUserId();

    [LibraryImport("libc", EntryPoint = "statx", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Statx(int from, string path, int flags, uint wanted, byte* status);
}
