namespace Fernhallow.Bench;

/// <summary>
/// Knows from outside, by the files beside the saves, when a game writes: each writing has a file of its own until it is whole. Whoever is
/// killed in the middle leaves that one behind.
/// </summary>
internal sealed class WriteWatch : IDisposable
{
    internal const string Preferences = "preferences";
    internal const string Card = "player's card";
    internal const string Token = "token";
    internal const string Accounts = "accounts";
    internal const string Villages = "villages sent up";
    internal const string Photos = "pictures";

    private readonly string _folder;
    private readonly DateTime _began = Time.Device.GetUtcNow().UtcDateTime;
    private readonly FileSystemWatcher _watcher;

    /// <param name="seen">Gets the kind of each file that comes into being; in the thread that looks, for there is no time to lose.</param>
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

    /// <summary>What the killed game was writing; null when it was nothing.</summary>
    internal string? FindInterrupted() => new DirectoryInfo(_folder).EnumerateFiles("*", SearchOption.AllDirectories)
        .Where(f => f.LastWriteTimeUtc >= _began) // others were left by an earlier one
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
