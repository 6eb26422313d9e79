using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Where the system keeps what belongs to a player and outlasts every program.</summary>
public static class UserFolder
{
    /// <summary>Lies in the new folder until everything has arrived.</summary>
    private const string MoveMarker = "moving-in";

    /// <summary>Also when it isn't there yet: a new user's home is empty. A relative one would lie wherever the game is started
    /// from.</summary>
    internal static string DataFolder => DataHomeVariable is { } given && Path.IsPathFullyQualified(given) ? given
        : Environment.GetFolderPath(
            OperatingSystem.IsWindows() ? Environment.SpecialFolder.ApplicationData : Environment.SpecialFolder.LocalApplicationData,
            Environment.SpecialFolderOption.DoNotVerify);

    private static string? DataHomeVariable => Environment.GetEnvironmentVariable("XDG_DATA_HOME");

    /// <summary>
    /// Older versions kept the save among the temporary files when the user's folder wasn't there, or beside whatever the game was
    /// started from. It moves in, unless there is one here already. The player hears of one that can't.
    /// </summary>
    /// <param name="markerFile">Names the file that remembers of which other save the player has heard already.</param>
    /// <returns>Where the save is: this folder, or the old one when it finds no room here, or an older version still plays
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
        if (found == null) return folder; // it has gone before everything was here
        Log.Info($"The save has moved from {found} to {folder}.");
        try
        {
            Directory.Delete(found, recursive: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Nobody needs {found} any more, and it can't be deleted: {exception.Message}");
        }
        return folder;
    }

    /// <summary>Of a save that stays in its passing place: there is another one here already, or others may have changed it. What belongs
    /// to somebody else is none of the player's business.</summary>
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
            Log.Warning($"It will be told again: {exception.Message}");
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

    /// <summary>Whatever ends the game meanwhile, the next start begins it anew: by then the save may be a later one.</summary>
    private static void MoveSave(string save, string folder)
    {
        Directory.CreateDirectory(folder);
        File.Create(Path.Combine(folder, MoveMarker)).Dispose();
        foreach (var incomplete in Directory.GetFiles(folder, OldPreferences.FileName + "*")) File.Delete(incomplete);
        // The latest first: whatever ends the game, it is there.
        foreach (var file in Directory.GetFiles(save, "*", SearchOption.AllDirectories).OrderByDescending(File.GetLastWriteTimeUtc))
            if (Path.GetFileName(file) != ProcessLock.FileName) Copy(file, Path.Combine(folder, Path.GetRelativePath(save, file)));
    }

    /// <summary>With its times: they tell which of two is the later one.</summary>
    private static void Copy(string file, string to)
    {
        if (File.Exists(to) && File.GetLastWriteTimeUtc(to) >= File.GetLastWriteTimeUtc(file)) return;
        Directory.CreateDirectory(Path.GetDirectoryName(to)!);
        var temporary = to + AtomicFile.TemporaryExtension;
        File.Copy(file, temporary, overwrite: true);
        FlushToDisk(temporary);
        File.Move(temporary, to, overwrite: true);
        FlushToDisk(to); // with its name: the old place goes soon
    }

    private static void FlushToDisk(string file)
    {
        using var kept = File.OpenHandle(file, access: FileAccess.ReadWrite);
        Disk.Flush(kept);
    }
}
