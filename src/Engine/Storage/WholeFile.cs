namespace Fernhallow.Engine;

/// <summary>
/// Writes files that hold the old state or the new one, and never half of it, whatever ends the game meanwhile. For a moment the new one
/// stands beside it under a name that ends with <see cref="Unfinished"/>.
/// </summary>
public static class WholeFile
{
    public const string Unfinished = ".new";

    /// <summary>Two who write the same file would do it under the same name. With another one nobody waits: its drive may be
    /// slow.</summary>
    private static readonly HashSet<string> _busy = new(StringComparer.Ordinal);

    /// <param name="before">Where the state stays that is replaced; null when nobody needs it.</param>
    /// <param name="isPrivate">Only this user of the machine may read it.</param>
    public static void Write(string file, Action<Stream> write, string? before = null, bool isPrivate = false)
    {
        lock (_busy)
        {
            while (!_busy.Add(file)) Monitor.Wait(_busy);
        }
        try
        {
            Replace(file, write, before, isPrivate);
        }
        finally
        {
            lock (_busy)
            {
                _busy.Remove(file);
                Monitor.PulseAll(_busy);
            }
        }
    }

    public static void Write(string file, ReadOnlyMemory<byte> bytes, string? before = null, bool isPrivate = false) =>
        Write(file, stream => stream.Write(bytes.Span), before, isPrivate);

    private static void Replace(string file, Action<Stream> write, string? before, bool isPrivate)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var made = file + Unfinished;
        try
        {
            using (var stream = Create(made, isPrivate))
            {
                write(stream);
                stream.Flush(flushToDisk: true); // a machine without power may have kept the name and lost what it stands for
            }
            // At no moment the file is missing.
            if (before != null && File.Exists(file)) File.Replace(made, file, before, ignoreMetadataErrors: true);
            else File.Move(made, file, overwrite: true);
        }
        catch
        {
            if (File.Exists(made)) File.Delete(made); // what found no room
            throw;
        }
    }

    /// <summary>An empty file in the place of the one that was there.</summary>
    private static FileStream Create(string file, bool isPrivate)
    {
        var how = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows()) how.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        File.Delete(file); // or it would keep its rights, and a link would lead elsewhere
        return new FileStream(file, how);
    }
}
