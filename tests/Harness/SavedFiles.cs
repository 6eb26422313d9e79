namespace Fernhallow.Engine;

/// <summary>Reads and copies the save files in a game's folder.</summary>
internal static class SavedFiles
{
    /// <summary>Paths of the save files, with the latest one last.</summary>
    internal static string[] In(string folder) => !Directory.Exists(SavedStates.FolderIn(folder)) ? []
        : [.. Directory.GetFiles(SavedStates.FolderIn(folder), "*" + StateFile.Extension).Order(StringComparer.Ordinal)];

    /// <summary>
    /// Reads the values of a state. The game's thread for writing may be renaming or deleting the file at the same time. Windows allows this
    /// only if the reader shares the file for deletion, which <see cref="File.ReadAllBytes(string)"/> doesn't do.
    /// </summary>
    internal static IReadOnlyDictionary<string, object> Read(string file)
    {
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return SavedState.Read(bytes).Values;
    }

    internal static IReadOnlyDictionary<string, object> ReadLatest(string folder) =>
        In(folder) is [.., var latest] ? Read(latest) : new Dictionary<string, object>();

    /// <summary>Copies a game's folder into a new temporary one. The copy is what a kill at this moment would leave.</summary>
    internal static string Copy(string folder)
    {
        var copy = Directory.CreateTempSubdirectory("killed-").FullName;
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
        {
            var to = Path.Combine(copy, Path.GetRelativePath(folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(to)!);
            File.Copy(file, to);
        }
        return copy;
    }
}
