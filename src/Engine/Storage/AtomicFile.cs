namespace Fernhallow.Engine;

/// <summary>
/// Writes files that hold the old state or the new one, and never half of it, whatever ends the game meanwhile. For a moment the new one
/// stands beside it under a name that ends with <see cref="TemporaryExtension"/>.
/// </summary>
public static class AtomicFile
{
    public const string TemporaryExtension = ".new";

    private const int MaxAttempts = 20;

    private static readonly TimeSpan _retryDelay = TimeSpan.FromMilliseconds(50);

    /// <summary>Two who write the same file would do it under the same name. With another one nobody waits: its drive may be
    /// slow.</summary>
    private static readonly HashSet<string> _busy = new(StringComparer.Ordinal);

    /// <param name="backup">Where the state stays that is replaced; null when nobody needs it.</param>
    /// <param name="isPrivate">Only this user of the machine may read it.</param>
    public static void Write(string file, Action<Stream> write, string? backup = null, bool isPrivate = false)
    {
        lock (_busy)
        {
            while (!_busy.Add(file)) Monitor.Wait(_busy);
        }
        try
        {
            Replace(file, write, backup, isPrivate);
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

    public static void Write(string file, ReadOnlyMemory<byte> bytes, string? backup = null, bool isPrivate = false) =>
        Write(file, stream => stream.Write(bytes.Span), backup, isPrivate);

    private static void Replace(string file, Action<Stream> write, string? backup, bool isPrivate)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var temporary = file + TemporaryExtension;
        try
        {
            using (var stream = Create(temporary, isPrivate))
            {
                write(stream);
                stream.Flush();
                Disk.Flush(stream.SafeFileHandle); // a machine without power may have kept the name and lost what it stands for
            }
#pragma warning disable RS0030 // it is nearly always another thread than the game's
            for (var attempt = 1; !TryMove(temporary, file, backup, isLast: attempt == MaxAttempts); attempt++) Thread.Sleep(_retryDelay);
#pragma warning restore RS0030
        }
        catch
        {
            if (File.Exists(temporary)) File.Delete(temporary); // what found no room
            throw;
        }
    }

    /// <returns>False while a scanner for viruses looks at the new file: on Windows nobody can move it meanwhile.</returns>
    private static bool TryMove(string temporaryFile, string file, string? backup, bool isLast)
    {
        try
        {
            // At no moment the file is missing.
            if (backup != null && File.Exists(file)) File.Replace(temporaryFile, file, backup, ignoreMetadataErrors: true);
            else File.Move(temporaryFile, file, overwrite: true);
            return true;
        }
        catch (Exception exception) when (!isLast && OperatingSystem.IsWindows() && exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>An empty file in the place of the one that was there.</summary>
    private static FileStream Create(string file, bool isPrivate)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        File.Delete(file); // or it would keep its rights, and a link would lead elsewhere
        return new FileStream(file, options);
    }
}
