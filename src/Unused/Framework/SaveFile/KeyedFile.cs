using DovrinFramework;

namespace Fernhallow;

/// <summary>
/// File with values by key. Changes stay in memory until <see cref="Write"/> is called. A backup of the last valid file lies beside it.
/// </summary>
internal sealed class KeyedFile(string path, SaveFileSettings settings)
{
    private const string Damaged = ".unreadable";

    private readonly string _backup = path + ".backup";

    /// <summary>
    /// Whether the file is encrypted with another password. If so, nothing is written, because that would destroy the file.
    /// </summary>
    private bool _isLocked;

    internal SerializableDictionary<string, string> Values { get; private set; } = [];

    internal byte[] Bytes
    {
        get => settings.Write(RecordJson.Write(Values));
        set => Values = RecordJson.Read<SerializableDictionary<string, string>>(settings.Read(value))
            ?? throw new FormatException("An empty file.");
    }

    /// <summary>
    /// Reads the stored values. A damaged file is renamed, and its backup is used instead. If the password is wrong, the file stays as it
    /// is.
    /// </summary>
    /// <returns>False if the file can't be read and there is no backup. The values in memory then stay the same.</returns>
    internal bool Read()
    {
        _isLocked = false;
        if (!File.Exists(path))
        {
            Values = [];
            return true;
        }
        if (TryRead(path, out var stored)) return true;
        var hasCopy = TryRead(_backup, out _);
        if (!hasCopy && SaveFileSettings.IsEncrypted(stored))
        {
            _isLocked = true;
            Log.Error($"The password doesn't open {path}: the file is kept unchanged, and nothing is saved.");
            return false;
        }
        if (hasCopy)
        {
            AtomicFile.Write(path, File.ReadAllBytes(_backup), backup: path + Damaged);
            Log.Info("Save data restored from backup");
        }
        else
        {
            File.Move(path, path + Damaged, overwrite: true);
            Log.Error($"{path} could not be read and has no backup, so a new file is created.");
        }
        return hasCopy;
    }

    /// <summary>
    /// Writes all values to the disk. Even if this fails, at least one readable file is left: the old file, the new file or the backup.
    /// </summary>
    internal void Write()
    {
        if (_isLocked)
        {
            Log.Error($"Nothing was saved: the password doesn't open {path}.");
            return;
        }
        AtomicFile.Write(path, Bytes);
        File.Copy(path, _backup, overwrite: true);
    }

    /// <summary>Deletes all values and the file, but not the backup.</summary>
    internal void Clear()
    {
        Values.Clear();
        File.Delete(path);
        _isLocked = false;
    }

    private bool TryRead(string from, out byte[] data)
    {
        data = [];
        try
        {
            Bytes = data = File.ReadAllBytes(from);
            return true;
        }
        catch (Exception exception) when (
            exception is FormatException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
