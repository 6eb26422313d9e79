namespace Fernhallow.Engine;

/// <summary>
/// Writes files that hold either the old content or the new one, even if the process is killed meanwhile. The new content is first written
/// to a temporary file in the same folder. The name of the temporary file ends with <see cref="TemporaryExtension"/>.
/// </summary>
public static class AtomicFile
{
    public const string TemporaryExtension = ".new";

    private const int MaxAttempts = 20;

    private static readonly TimeSpan _retryDelay = TimeSpan.FromMilliseconds(50);

    /// <summary>
    /// Files that are being written. Two threads that write the same file take turns, because they would use the same temporary name.
    /// Writes to other files don't wait, because a drive may be slow.
    /// </summary>
    private static readonly HashSet<string> _busy = new(StringComparer.Ordinal);

    /// <summary>Replaces the content of a file.</summary>
    /// <param name="backup">Path under which the old content is kept, or null.</param>
    /// <param name="isPrivate">Whether only the current user may read the file.</param>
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
                Disk.Flush(stream.SafeFileHandle); // otherwise, after a power failure the file may have its new name but lack its content
            }
#pragma warning disable RS0030 // the thread may sleep here, because it is a background thread in nearly all cases
            for (var attempt = 1; !TryMove(temporary, file, backup, isLast: attempt == MaxAttempts); attempt++) Thread.Sleep(_retryDelay);
#pragma warning restore RS0030
        }
        catch
        {
            // an incomplete file is left after an error, for example if the disk is full
            if (File.Exists(temporary)) File.Delete(temporary);
            throw;
        }
    }

    /// <returns>False if the new file can't be moved yet, because a virus scanner is reading it. This happens only on Windows.</returns>
    private static bool TryMove(string temporaryFile, string file, string? backup, bool isLast)
    {
        try
        {
            // Both calls replace the file in one step, so it is never missing.
            if (backup != null && File.Exists(file)) File.Replace(temporaryFile, file, backup, ignoreMetadataErrors: true);
            else File.Move(temporaryFile, file, overwrite: true);
            return true;
        }
        catch (Exception exception) when (!isLast && OperatingSystem.IsWindows() && exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Creates an empty file. An existing one is deleted first.</summary>
    private static FileStream Create(string file, bool isPrivate)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        File.Delete(file); // an existing file would keep its permissions, and a link would lead to another file
        return new FileStream(file, options);
    }
}
