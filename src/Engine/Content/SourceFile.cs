namespace Fernhallow.Engine;

/// <summary>
/// Finds the original of a content file for error messages. The build copies these files next to each program, but errors must be corrected
/// in the original.
/// </summary>
public static class SourceFile
{
    /// <summary>
    /// Returns the file from which a copy was made. It has the same relative path in one of the parent folders. If there is none, as on a
    /// player's computer, the copy itself is returned.
    /// </summary>
    public static string Of(string copy)
    {
        if (DesktopHost.IsPlayerBuild || !copy.StartsWith(App.Folder, StringComparison.Ordinal)) return copy;
        var path = Path.GetRelativePath(App.Folder, copy);
        for (var folder = Path.GetDirectoryName(App.Folder); (folder = Path.GetDirectoryName(folder)) != null;)
        {
            var source = Path.Combine(folder, path);
            if (File.Exists(source)) return source;
        }
        return copy;
    }
}
