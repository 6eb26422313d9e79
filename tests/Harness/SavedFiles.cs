namespace Fernhallow.Engine;

/// <summary>Reads and copies the save files in a game's folder.</summary>
internal static class SavedFiles
{
    /// <summary>Paths of the save files, with the latest one last.</summary>
    internal static string[] In(string folder) => !Directory.Exists(SavedStates.FolderIn(folder)) ? []
        : [.. Directory.GetFiles(SavedStates.FolderIn(folder), "*" + StateFile.Extension).Order(StringComparer.Ordinal)];

    internal static IReadOnlyDictionary<string, object> Read(string file) => SavedState.Read(File.ReadAllBytes(file)).Values;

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
