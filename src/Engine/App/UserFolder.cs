using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Where the system keeps what belongs to a player and outlasts every program.</summary>
public static class UserFolder
{
    private const string Village = "preferences.db";

    /// <summary>Lies in the new folder until everything has arrived.</summary>
    private const string Moving = "moving-in";

    /// <summary>Also when it isn't there yet: a new user's home is empty. A relative one would lie wherever the game is started
    /// from.</summary>
    internal static string Place => Given is { } given && Path.IsPathFullyQualified(given) ? given
        : Environment.GetFolderPath(
            OperatingSystem.IsWindows() ? Environment.SpecialFolder.ApplicationData : Environment.SpecialFolder.LocalApplicationData,
            Environment.SpecialFolderOption.DoNotVerify);

    /// <summary>Of which other village the player has heard already.</summary>
    private const string Told = "other-village";

    private static string? Given => Environment.GetEnvironmentVariable("XDG_DATA_HOME");

    /// <summary>
    /// Older versions kept the village among the temporary files when the user's folder wasn't there, or beside whatever the game was
    /// started from. It moves in, unless one lives here already. The player hears of one that can't.
    /// </summary>
    /// <returns>Where the village is: this folder, or the old one when it finds no room here, or an older version still plays
    /// there.</returns>
    public static string Settle(string folder)
    {
        if (!OperatingSystem.IsLinux()) return folder;
        var isMoving = File.Exists(Path.Combine(folder, Moving));
        var isHome = HasVillage(folder) && !isMoving;
        var old = OldPlaces().Select(p => Path.GetFullPath(Path.Combine(p, Path.GetFileName(folder))))
            .Where(p => p != Path.GetFullPath(folder)).Where(HasVillage).ToArray();
        var found = isHome ? null
            : old.Where(OwnFiles.AreAllIn).MaxBy(static p => File.GetLastWriteTimeUtc(Path.Combine(p, Village)));
        foreach (var other in old.Where(p => p != found)) TellOf(other, folder);
        if (isHome || (found == null && !isMoving)) return folder;
        using var claim = found == null ? null : OneProgram.Claim(found);
        if (found != null && claim == null) return found;
        try
        {
            if (found != null) Bring(found, folder);
            File.Delete(Path.Combine(folder, Moving));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The village stays in {found ?? folder}: {fault.Message}");
            if (found == null) return folder;
            DesktopHost.Tell(string.Format(CultureInfo.InvariantCulture, StartWords.Current.MayGetLost, found));
            return found;
        }
        if (found == null) return folder; // it has gone before everything was here
        Log.Info($"The village has moved from {found} to {folder}.");
        try
        {
            Directory.Delete(found, recursive: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Nobody needs {found} any more, and it can't be deleted: {fault.Message}");
        }
        return folder;
    }

    /// <summary>Of a village that stays in its passing place: another one lives here already, or others may have changed it. What belongs
    /// to somebody else is none of the player's business.</summary>
    private static void TellOf(string village, string folder)
    {
        Log.Warning($"There is another village in {village}. It stays there.");
        var told = Path.Combine(folder, Told);
        try
        {
            if (!OwnFiles.IsOwnFolder(village) || (File.Exists(told) && File.ReadAllText(told) == village)) return;
            Directory.CreateDirectory(folder);
            File.WriteAllText(told, village);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"It will be told again: {fault.Message}");
        }
        DesktopHost.Tell(string.Format(CultureInfo.InvariantCulture, StartWords.Current.IsElsewhere, village));
    }

    private static IEnumerable<string> OldPlaces()
    {
        yield return Path.GetTempPath();
        if (Given is not { Length: > 0 } given || Path.IsPathFullyQualified(given)) yield break;
        yield return given;
        yield return Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), given);
    }

    /// <summary>A copy alone is one, too.</summary>
    private static bool HasVillage(string folder) =>
        Directory.Exists(folder) && Directory.EnumerateFiles(folder, Village + "*", new EnumerationOptions()).Any();

    /// <summary>Whatever ends the game meanwhile, the next start begins it anew: by then the village may be a later one.</summary>
    private static void Bring(string village, string folder)
    {
        Directory.CreateDirectory(folder);
        File.Create(Path.Combine(folder, Moving)).Dispose();
        foreach (var half in Directory.GetFiles(folder, Village + "*")) File.Delete(half);
        foreach (var file in Directory.GetFiles(village, "*", SearchOption.AllDirectories))
            if (Path.GetFileName(file) != OneProgram.FileName) Copy(file, Path.Combine(folder, Path.GetRelativePath(village, file)));
    }

    /// <summary>With its times: they tell which of two is the later one.</summary>
    private static void Copy(string file, string to)
    {
        if (File.Exists(to) && File.GetLastWriteTimeUtc(to) >= File.GetLastWriteTimeUtc(file)) return;
        Directory.CreateDirectory(Path.GetDirectoryName(to)!);
        var made = to + WholeFile.Unfinished;
        File.Copy(file, made, overwrite: true);
        using (var copy = File.OpenHandle(made, access: FileAccess.ReadWrite)) RandomAccess.FlushToDisk(copy);
        File.Move(made, to, overwrite: true);
    }
}
