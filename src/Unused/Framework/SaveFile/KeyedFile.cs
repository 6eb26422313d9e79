using DovrinFramework;

namespace Fernhallow;

/// <summary>Values by key, kept in memory until they are written. Beside the file lies a copy of the last one that was good.</summary>
internal sealed class KeyedFile(string path, SaveFileSettings settings)
{
    private const string Damaged = ".unreadable";

    private readonly string _backup = path + ".backup";

    /// <summary>Somebody else's password keeps it: it is neither read nor written.</summary>
    private bool _isLocked;

    internal SerializableDictionary<string, string> Values { get; private set; } = [];

    internal byte[] Bytes
    {
        get => settings.Write(RecordJson.Write(Values));
        set => Values = RecordJson.Read<SerializableDictionary<string, string>>(settings.Read(value))
            ?? throw new FormatException("An empty file.");
    }

    /// <summary>
    /// Reads what is stored. A damaged file is kept aside, and the copy takes its place; one that the password doesn't open stays as it is.
    /// </summary>
    /// <returns>False when there is something that can't be read. The values stay what they were.</returns>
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
            Log.Error($"The password doesn't open {path}: it stays as it is, and nothing is saved.");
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
            Log.Error($"{path} could not be read and there is no copy: a new file begins.");
        }
        return hasCopy;
    }

    /// <summary>However it ends, the old file, the new one or the copy can be read.</summary>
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

    /// <summary>Forgets all values and deletes the file; the copy stays.</summary>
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
        catch (Exception fault) when (fault is FormatException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
