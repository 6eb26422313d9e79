namespace Fernhallow;

/// <summary>Finds folders of the project for authoring tools.</summary>
public static class KVR_FrameworkEditorPaths
{
    public static readonly string SystemSlash = OperatingSystem.IsWindows() ? "\\" : "/";
    public static readonly string EditorResourcesDirectoryPath = GetDirectoryWithPartialPath(
        "KVR Framework" + SystemSlash + "EditorResources");
    public static readonly string ScriptsDirectoryPath = GetDirectoryWithPartialPath("KVR Framework" + SystemSlash + "Scripts");

    public static string GetDirectoryWithPartialPath(string partialPath) => GetDirectoryWithPartialPath("Assets", partialPath);

    /// <summary>The first folder below <paramref name="root"/> whose path holds the text, or nothing. Paths with a dot are
    /// skipped.</summary>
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
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                // A player's machine has no project folder at all; only a folder inside one is worth a line.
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
