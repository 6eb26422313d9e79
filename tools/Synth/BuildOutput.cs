namespace Fernhallow.Tools;

/// <summary>
/// Writes the files of a build. Each file is either complete or missing, even if the disk is full or the power fails. Later builds rely on
/// this.
/// </summary>
public static class BuildOutput
{
    /// <summary>Error codes with which Linux, macOS and Windows report a locked file.</summary>
    private static readonly int[] _sharingViolations = [11, 35, unchecked((int)0x80070020)];

    public static void Write(string file, Action<Stream> write)
    {
        var partial = $"{file}.{Guid.NewGuid():N}"; // other builds may write the same file
        try
        {
            // A failing disk reports errors only to programs that wait for each write. The blocks are large, because waiting takes time.
            using (var stream = File.Create(partial, 1 << 20, FileOptions.WriteThrough))
            {
                write(stream);
                stream.Flush(flushToDisk: true); // otherwise a power failure may leave a file with the right name but without content
            }
            File.Move(partial, file, overwrite: true);
        }
        finally
        {
            File.Delete(partial); // the incomplete file of a failed write
        }
    }

    public static void Write(string file, IEnumerable<string> lines) => Write(file, into =>
    {
        using var writer = new StreamWriter(into, leaveOpen: true);
        foreach (var line in lines) writer.WriteLine(line);
    });

    /// <summary>
    /// Creates a folder and locks it for this build. If another build is using the folder, the method waits for its end. Incomplete files
    /// in a locked folder come from interrupted builds.
    /// </summary>
    public static IDisposable LockFolder(string folder)
    {
        Directory.CreateDirectory(folder);
        var lockFile = Path.TrimEndingDirectorySeparator(folder) + ".lock";
        while (true)
        {
            try
            {
                return new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            // other errors, such as a full disk, don't go away by waiting
            catch (IOException exception) when (_sharingViolations.Contains(exception.HResult))
            {
                Task.Delay(100).Wait();
            }
        }
    }

    /// <summary>Ends the program with a readable message if a file can't be written, for example because the disk is full.</summary>
    public static void ReportFileErrors() => AppDomain.CurrentDomain.UnhandledException += static (_, end) =>
    {
        var exception = end.ExceptionObject as Exception;
        if (exception is AggregateException several) exception = several.Flatten().InnerException;
        if (exception is not (IOException or UnauthorizedAccessException)) return;
        Console.Error.WriteLine($"Content: error: {exception.Message}");
        Environment.Exit(1);
    };
}
