using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Finds the folder for the player's data, and moves saves to it from the folders of older versions.</summary>
public static class UserFolder
{
    /// <summary>Name of a file that lies in the new folder until all files of a save have been moved there.</summary>
    private const string MoveMarker = "moving-in";

    /// <summary>
    /// Folder for the data of all programs, even if it doesn't exist yet, as for a new user. A relative path in the environment variable is
    /// ignored, because it would depend on the folder from which the game is started.
    /// </summary>
    internal static string DataFolder => DataHomeVariable is { } given && Path.IsPathFullyQualified(given) ? given
        : Environment.GetFolderPath(
            OperatingSystem.IsWindows() ? Environment.SpecialFolder.ApplicationData : Environment.SpecialFolder.LocalApplicationData,
            Environment.SpecialFolderOption.DoNotVerify);

    private static string? DataHomeVariable => Environment.GetEnvironmentVariable("XDG_DATA_HOME");

    /// <summary>
    /// Moves the save of an older version to this folder, unless the folder already contains a save. Older versions saved in the temporary
    /// folder if the user's folder was missing. Others used a path relative to the folder from which they were started. The player is told
    /// if a save can't be moved.
    /// </summary>
    /// <param name="markerFile">File that stores the path of an old save after the player was told about it, so that the message appears
    /// only once.</param>
    /// <returns>Folder that contains the save. This is the old folder if the save can't be moved, or if an older version is still running
    /// there.</returns>
    public static string MoveOldSaves(string folder, string markerFile)
    {
        if (!OperatingSystem.IsLinux()) return folder;
        var isMoving = File.Exists(Path.Combine(folder, MoveMarker));
        var isHome = HasSave(folder) && !isMoving;
        var old = OldLocations().Select(p => Path.GetFullPath(Path.Combine(p, Path.GetFileName(folder))))
            .Where(p => p != Path.GetFullPath(folder)).Where(HasSave).ToArray();
        var found = isHome ? null
            : old.Where(FileOwnership.OwnsEverythingIn).MaxBy(static p => Saves(p).Max(File.GetLastWriteTimeUtc));
        foreach (var other in old.Where(p => p != found)) ReportOldSave(other, Path.Combine(folder, markerFile));
        if (isHome || (found == null && !isMoving)) return folder;
        using var claim = found == null ? null : ProcessLock.Claim(found);
        if (found != null && claim == null) return found;
        try
        {
            if (found != null) MoveSave(found, folder);
            File.Delete(Path.Combine(folder, MoveMarker));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The save stays in {found ?? folder}: {exception.Message}");
            if (found == null) return folder;
            DesktopHost.ReportFailure(string.Format(CultureInfo.InvariantCulture, StartupMessages.Current.SaveInTemporaryFolder, found));
            return found;
        }
        if (found == null) return folder; // nothing is left to move, because the old folder was deleted after an interrupted move
        Log.Info($"The save has moved from {found} to {folder}.");
        try
        {
            Directory.Delete(found, recursive: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The old folder {found} is no longer needed, but it can't be deleted: {exception.Message}");
        }
        return folder;
    }

    /// <summary>
    /// Tells the player that an old save stays where it is. Either there is another save in the new folder, or other users may have changed
    /// the old save. Saves that belong to other users are not mentioned.
    /// </summary>
    private static void ReportOldSave(string save, string markerFile)
    {
        Log.Warning($"There is another save in {save}. It stays there.");
        try
        {
            if (!FileOwnership.OwnsFolder(save) || (File.Exists(markerFile) && File.ReadAllText(markerFile) == save)) return;
            Directory.CreateDirectory(Path.GetDirectoryName(markerFile)!);
            File.WriteAllText(markerFile, save);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The message about {save} will appear again at the next start: {exception.Message}");
        }
        DesktopHost.ReportFailure(string.Format(CultureInfo.InvariantCulture, StartupMessages.Current.OtherSaveIgnored, save));
    }

    private static IEnumerable<string> OldLocations()
    {
        yield return Path.GetTempPath();
        if (DataHomeVariable is not { Length: > 0 } given || Path.IsPathFullyQualified(given)) yield break;
        yield return given;
        yield return Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), given);
    }

    private static bool HasSave(string folder) => Saves(folder).Any();

    private static IEnumerable<string> Saves(string folder) => ((string[])[folder, SavedStates.FolderIn(folder)]).Where(Directory.Exists)
        .SelectMany(static f => Directory.EnumerateFiles(f, "*", new EnumerationOptions())).Where(SavedStates.IsSave);

    /// <summary>
    /// Copies a save to its new folder. If the process ends meanwhile, the next start copies everything again, because the old save may
    /// have changed by then.
    /// </summary>
    private static void MoveSave(string save, string folder)
    {
        Directory.CreateDirectory(folder);
        File.Create(Path.Combine(folder, MoveMarker)).Dispose();
        foreach (var incomplete in Directory.GetFiles(folder, OldPreferences.FileName + "*")) File.Delete(incomplete);
        // The latest file is copied first. If the process ends early, at least this file is in the new folder.
        foreach (var file in Directory.GetFiles(save, "*", SearchOption.AllDirectories).OrderByDescending(File.GetLastWriteTimeUtc))
            if (Path.GetFileName(file) != ProcessLock.FileName) Copy(file, Path.Combine(folder, Path.GetRelativePath(save, file)));
    }

    /// <summary>Copies a file and its modification time. The times tell which of two files is the later one.</summary>
    private static void Copy(string file, string to)
    {
        if (File.Exists(to) && File.GetLastWriteTimeUtc(to) >= File.GetLastWriteTimeUtc(file)) return;
        Directory.CreateDirectory(Path.GetDirectoryName(to)!);
        var temporary = to + AtomicFile.TemporaryExtension;
        File.Copy(file, temporary, overwrite: true);
        FlushToDisk(temporary);
        File.Move(temporary, to, overwrite: true);
        FlushToDisk(to); // the new name must be on the disk, too, before the old file is deleted
    }

    private static void FlushToDisk(string file)
    {
        using var kept = File.OpenHandle(file, access: FileAccess.ReadWrite);
        Disk.Flush(kept);
    }
}
