namespace Fernhallow.Engine;

/// <summary>Names the game's own files in messages. The build copies them beside each program, and a copy is nothing to mend.</summary>
public static class SourceFile
{
    /// <summary>The file from which a copy was made: it has the same path below a folder further up. Where there is none, as at players',
    /// the copy itself.</summary>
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
