namespace Fernhallow;

/// <summary>Values by key, kept in memory until they are written. Beside the file lies a copy of the last one that was good.</summary>
internal sealed class KeyedFile(string path)
{
    private readonly string _backup = path + ".backup";

    internal SerializableDictionary<string, string> Values { get; private set; } = [];

    internal string Text
    {
        get => RecordJson.Write(Values);
        set => Values = RecordJson.Read<SerializableDictionary<string, string>>(value) ?? throw new FormatException("An empty file.");
    }

    /// <summary>Reads what is stored. A file that can't be read is kept aside, and the copy takes its place.</summary>
    internal void Read()
    {
        Values = [];
        if (!File.Exists(path) || TryRead(path)) return;
        File.Move(path, path + ".unreadable", overwrite: true);
        if (File.Exists(_backup) && TryRead(_backup)) Log.Info("Save data restored from backup");
        else Log.Error($"{path} could not be read and there is no copy: a new file begins.");
    }

    /// <summary>However it ends, the old file, the new one or the copy can be read.</summary>
    internal void Write()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path + ".new", Text);
        File.Move(path + ".new", path, overwrite: true);
        File.Copy(path, _backup, overwrite: true);
    }

    /// <summary>Forgets all values and deletes the file; the copy stays.</summary>
    internal void Clear()
    {
        Values.Clear();
        File.Delete(path);
    }

    private bool TryRead(string from)
    {
        try
        {
            Text = File.ReadAllText(from);
            return true;
        }
        catch (Exception fault) when (fault is FormatException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
