namespace Fernhallow.Engine;

/// <summary>What a game has left in its folder.</summary>
internal static class SavedFiles
{
    /// <summary>The latest last.</summary>
    internal static string[] In(string folder) => !Directory.Exists(SavedStates.FolderIn(folder)) ? []
        : [.. Directory.GetFiles(SavedStates.FolderIn(folder), "*" + StateFile.Extension).Order(StringComparer.Ordinal)];

    internal static IReadOnlyDictionary<string, object> Read(string file) => SavedState.Read(File.ReadAllBytes(file)).Values;

    internal static IReadOnlyDictionary<string, object> ReadLatest(string folder) =>
        In(folder) is [.., var latest] ? Read(latest) : new Dictionary<string, object>();

    /// <summary>A folder beside the other ones, as a kill at this moment would leave it.</summary>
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
