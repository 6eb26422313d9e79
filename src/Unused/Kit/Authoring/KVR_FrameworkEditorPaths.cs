namespace Fernhallow;

/// <summary>Finds folders of the project for authoring tools.</summary>
public static class KVR_FrameworkEditorPaths
{
    public static readonly string SystemSlash = OperatingSystem.IsWindows() ? "\\" : "/";
    public static readonly string EditorResourcesDirectoryPath = GetDirectoryWithPartialPath(
        "KVR Framework" + SystemSlash + "EditorResources");
    public static readonly string ScriptsDirectoryPath = GetDirectoryWithPartialPath("KVR Framework" + SystemSlash + "Scripts");

    public static string GetDirectoryWithPartialPath(string partialPath) => GetDirectoryWithPartialPath("Assets", partialPath);

    /// <summary>
    /// Returns the first folder below <paramref name="root"/> whose path contains <paramref name="partialPath"/>, or an empty text. Paths
    /// with a dot are ignored.
    /// </summary>
    internal static string GetDirectoryWithPartialPath(string root, string partialPath)
    {
        var open = new Stack<string>([root]);
        while (open.TryPop(out var directory))
        {
            string[] below;
            try
            {
                below = Directory.GetDirectories(directory);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // A missing folder isn't logged, because players have no project folder. An unreadable folder inside the project is logged.
                if (directory != root) Log.Error("Directory " + directory + " couldn't be read from.");
                continue;
            }
            foreach (var path in below)
            {
                if (path.Contains('.')) continue;
                if (path.Contains(partialPath, StringComparison.Ordinal)) return path;
                open.Push(path);
            }
        }
        return "";
    }
}
