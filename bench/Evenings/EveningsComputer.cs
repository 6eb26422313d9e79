namespace Fernhallow.Bench;

/// <summary>A simulated computer: its folder with saves, and what people and programs do with the files in it.</summary>
internal sealed class EveningsComputer(string name, string folder)
{
    private static readonly string[] _copyNames = ["{0} (1)", "{0} - Copy", "Copy of {0}", "{0} copy"];

    private readonly Dictionary<string, byte[]> _removedFiles = [];
    private Dictionary<string, byte[]> _backup = [];

    internal string Folder => folder;

    /// <summary>The game that still runs since the last simulated evening. Null if the player has closed it.</summary>
    internal OpenGame? OpenGame { get; set; }

    /// <summary>IDs of saves about which the player was told, and which have been in the folder since then.</summary>
    internal HashSet<string> AnnouncedSaves { get; } = [];

    /// <summary>Names of the files that the game's last messages mentioned.</summary>
    internal string[] LastMessageFiles { get; set; } = [];

    /// <summary>The save that the player kept when removing all others, and a description of the folder after that.</summary>
    internal (SaveContent? Saved, string There) ChosenSave { get; set; }

    internal Dictionary<string, byte[]> Files => !Directory.Exists(folder) ? []
        : Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .ToDictionary(f => Path.GetRelativePath(folder, f), File.ReadAllBytes);

    public override string ToString() => name;

    internal void WriteFile(string file, byte[] bytes)
    {
        var path = Path.Combine(folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
    }

    /// <summary>Copies files into the folder. Some file managers give copies another name.</summary>
    /// <returns>Pattern of the new names.</returns>
    internal string AddCopies(IEnumerable<KeyValuePair<string, byte[]>> files, Random dice)
    {
        var form = dice.Next(2) == 0 ? "{0}" : dice.GetItems(_copyNames, 1)[0];
        foreach (var (file, bytes) in files)
        {
            var isState = file.EndsWith(".save", StringComparison.Ordinal);
            var copy = string.Format(null, form, Path.GetFileNameWithoutExtension(file)) + ".save";
            WriteFile(isState ? Path.Combine(Path.GetDirectoryName(file)!, copy) : file, bytes);
        }
        return string.Format(null, form, "X");
    }

    /// <param name="known">Files that both computers had after the last synchronisation. If such a file is missing on one of them now, it
    /// was deleted there.</param>
    internal void SynchronizeWith(EveningsComputer other, HashSet<string> known)
    {
        var (mine, others) = (Files, other.Files);
        foreach (var (file, bytes) in mine)
        {
            if (others.ContainsKey(file) || !known.Contains(file)) other.WriteFile(file, bytes);
            else File.Delete(Path.Combine(folder, file));
        }
        foreach (var (file, bytes) in others.Where(f => !mine.ContainsKey(f.Key)))
        {
            if (!known.Contains(file)) WriteFile(file, bytes);
            else File.Delete(Path.Combine(other.Folder, file));
        }
        known.Clear();
        known.UnionWith(Files.Keys);
    }

    internal void KeepOnly(string left)
    {
        foreach (var (file, bytes) in Files.Where(f => Path.Combine(folder, f.Key) != left))
        {
            _removedFiles[file] = bytes;
            File.Delete(Path.Combine(folder, file));
        }
    }

    internal void RestoreRemoved()
    {
        foreach (var (file, bytes) in _removedFiles) WriteFile(file, bytes);
        _removedFiles.Clear();
    }

    internal void MakeBackup() => _backup = Files;

    internal void RestoreBackup(bool inItsPlace)
    {
        if (_backup.Count == 0) return;
        if (inItsPlace) Directory.Delete(folder, recursive: true);
        foreach (var (file, bytes) in _backup) WriteFile(file, bytes);
    }
}
