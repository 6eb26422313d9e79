namespace Fernhallow.Bench;

/// <summary>
/// Watches the folder of the saves to find out when a game writes a file. Each file has a temporary name until it is complete. If the game
/// is killed before, the temporary file stays in the folder.
/// </summary>
internal sealed class WriteWatch : IDisposable
{
    internal const string Preferences = "preferences";
    internal const string Card = "player's ID";
    internal const string Token = "token";
    internal const string Accounts = "accounts";
    internal const string Villages = "uploaded villages";
    internal const string Photos = "photos";

    private readonly string _folder;
    private readonly DateTime _began = Time.Device.GetUtcNow().UtcDateTime;
    private readonly FileSystemWatcher _watcher;

    /// <param name="seen">Called with the kind of each new temporary file. Runs in the thread of the watcher, so that the game can be
    /// killed at once.</param>
    internal WriteWatch(string folder, Action<string> seen)
    {
        _folder = folder;
        _watcher = new FileSystemWatcher(folder) { IncludeSubdirectories = true, NotifyFilter = NotifyFilters.FileName };
        _watcher.Created += (_, made) =>
        {
            if (KindOf(made.Name!) is { } kind) seen(kind);
        };
        _watcher.EnableRaisingEvents = true;
    }

    public void Dispose() => _watcher.Dispose();

    /// <summary>Kind of the file that the killed game was writing. Null if there was none.</summary>
    internal string? FindInterrupted() => new DirectoryInfo(_folder).EnumerateFiles("*", SearchOption.AllDirectories)
        .Where(f => f.LastWriteTimeUtc >= _began) // older files were left by an earlier kill
        .Select(f => KindOf(Path.GetRelativePath(_folder, f.FullName))).FirstOrDefault(static k => k != null);

    private static string? KindOf(string file)
    {
        return file.EndsWith(".save.new", StringComparison.Ordinal) ? Preferences
            : file.EndsWith(".png.new", StringComparison.Ordinal) ? Photos
            : file.EndsWith(".village.new", StringComparison.Ordinal) ? Villages
            : Path.GetFileName(file) switch
            {
                "player.json.new" => Card,
                "session.json.new" => Token,
                "accounts.json.new" => Accounts,
                _ => null,
            };
    }
}
