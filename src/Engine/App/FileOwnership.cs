using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Checks on Linux whether files belong to the player. This matters in shared folders, where other users can place files, too.
/// </summary>
internal static unsafe partial class FileOwnership
{
    private const int CurrentDirectory = -100;
    private const int NoFollow = 0x100;
    private const uint TypeModeAndOwner = 0x1 | 0x2 | 0x8;
    private const int FileTypeMask = 0xF000;
    private const int DirectoryType = 0x4000;
    private const int RegularFileType = 0x8000;
    private const int WritableByOthers = 0x2;

    private static readonly EnumerationOptions _includeHidden = new() { AttributesToSkip = 0 };

    /// <summary>Id of the user who runs the game.</summary>
    internal static uint UserId { get; set; } = OperatingSystem.IsLinux() ? GetUserId() : 0;

    /// <summary>
    /// Whether the folder and all its content belong to the player. Links, files of other users and files that everybody may change are not
    /// accepted.
    /// </summary>
    internal static bool OwnsEverythingIn(string folder) =>
        GetFileType(folder) == DirectoryType
        && Directory.EnumerateFileSystemEntries(folder, "*", _includeHidden)
            .All(static e => GetFileType(e) == RegularFileType || OwnsEverythingIn(e));

    /// <summary>Whether the folder itself belongs to the player, even if other users may write to it.</summary>
    internal static bool OwnsFolder(string folder) => GetFileType(folder, mayBeOpen: true) == DirectoryType;

    /// <returns>Type of the file. 0 if the file doesn't belong to the player.</returns>
    private static int GetFileType(string path, bool mayBeOpen = false)
    {
        var status = stackalloc byte[256];
        try
        {
            if (Statx(CurrentDirectory, path, NoFollow, TypeModeAndOwner, status) != 0) return 0;
        }
        catch (EntryPointNotFoundException)
        {
            return 0; // the system is too old to tell the owner, so the file counts as that of another user
        }
        var (owner, mode) = (*(uint*)(status + 20), *(ushort*)(status + 28));
        return owner == UserId && (mayBeOpen || (mode & WritableByOthers) == 0) ? mode & FileTypeMask : 0;
    }

    [LibraryImport("libc", EntryPoint = "geteuid")]
    private static partial uint GetUserId();

    [LibraryImport("libc", EntryPoint = "statx", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Statx(int from, string path, int flags, uint wanted, byte* status);
}
