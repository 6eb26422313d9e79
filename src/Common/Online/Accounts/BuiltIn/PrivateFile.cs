using System.Text.Json;

namespace Fernhallow;

/// <summary>A record in a file that only this user of the machine may read, and once more beside it, should one of the two be
/// damaged.</summary>
internal static class PrivateFile
{
    private const string BackupSuffix = ".old";

    /// <summary>What nobody could read: a newer version of the game, or somebody with patience, may.</summary>
    private const string DamagedSuffix = ".damaged";

    /// <param name="record">Null when there is none that can be used.</param>
    /// <param name="isValid">Looks for what a damaged record may lack.</param>
    /// <returns>False when it is there and can't be read just now: then none may take its place.</returns>
    internal static bool TryRead<T>(string file, out T? record, Func<T, bool>? isValid = null) where T : class
    {
        record = null;
        foreach (var one in (string[])[file, file + BackupSuffix])
        {
            try
            {
                if (!File.Exists(one)) continue;
                record = ServiceJson.Read<T>(File.ReadAllText(one));
                if (record != null && isValid?.Invoke(record) != false) return true;
                record = null;
                Log.Warning($"{Path.GetFileName(one)} is damaged"); // never its text: it holds secrets
                IgnoreFileErrors(() => File.Move(one, file + DamagedSuffix, overwrite: true));
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{Path.GetFileName(one)} can't be read: {fault.GetType().Name}");
                return false;
            }
        }
        return true;
    }

    /// <param name="isAnother">It belongs to somebody else than the one before, of which nothing may be left.</param>
    internal static void Write<T>(string file, T record, bool isAnother = false)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(record);
        if (isAnother) Delete([file + DamagedSuffix, file + BackupSuffix]);
        AtomicFile.Write(file, text, isPrivate: true);
        IgnoreFileErrors(() => AtomicFile.Write(file + BackupSuffix, text, isPrivate: true)); // one is enough
    }

    /// <summary>The file itself goes last: alone, its twin would count again.</summary>
    internal static void Delete(string file) => Delete(
        [file + AtomicFile.TemporaryExtension, file + BackupSuffix + AtomicFile.TemporaryExtension, file + DamagedSuffix,
        file + BackupSuffix, file]);

    private static void Delete(string[] files)
    {
        foreach (var file in files.Where(File.Exists)) File.Delete(file);
    }

    private static void IgnoreFileErrors(Action action)
    {
        try
        {
            action();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No second copy can be kept: {fault.GetType().Name}");
        }
    }
}
