using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Reads and writes a record in a file that only the current user of the computer may open. A backup copy lies beside it, in case one of
/// the two files is damaged.
/// </summary>
internal static class PrivateFile
{
    private const string BackupSuffix = ".old";

    /// <summary>
    /// Suffix of damaged files. They are kept, because a newer version of the game or an expert may be able to read them.
    /// </summary>
    private const string DamagedSuffix = ".damaged";

    /// <summary>Reads a record from the file, or from its backup.</summary>
    /// <param name="record">The record, or null if there is none that can be used.</param>
    /// <param name="isValid">Checks whether the record is complete, because values may be missing in a damaged file.</param>
    /// <returns>False if the file exists, but can't be read at the moment. It must not be overwritten then.</returns>
    internal static bool TryRead<T>(string file, out T? record, Func<T, bool>? isValid = null) where T : class
    {
        record = null;
        foreach (var path in (string[])[file, file + BackupSuffix])
        {
            try
            {
                if (!File.Exists(path)) continue;
                record = ServiceJson.Read<T>(File.ReadAllText(path));
                if (record != null && isValid?.Invoke(record) != false) return true;
                record = null;
                Log.Warning($"{Path.GetFileName(path)} is damaged"); // the content must not be logged, because it contains secrets
                IgnoreFileErrors(() => File.Move(path, file + DamagedSuffix, overwrite: true));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{Path.GetFileName(path)} can't be read: {exception.GetType().Name}");
                return false;
            }
        }
        return true;
    }

    /// <summary>Writes a record and its backup.</summary>
    /// <param name="isAnother">True if the record belongs to another player than before. All copies of the previous player's record are
    /// deleted.</param>
    internal static void Write<T>(string file, T record, bool isAnother = false)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(record);
        if (isAnother) Delete([file + DamagedSuffix, file + BackupSuffix]);
        AtomicFile.Write(file, text, isPrivate: true);
        // the file itself was written, so a missing backup is no error
        IgnoreFileErrors(() => AtomicFile.Write(file + BackupSuffix, text, isPrivate: true));
    }

    /// <summary>
    /// Deletes the file and all its copies. The file itself is deleted last. Otherwise, if the deletion fails halfway, its backup would be
    /// used again.
    /// </summary>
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
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A backup can't be written: {exception.GetType().Name}");
        }
    }
}
