namespace Fernhallow.Tools;

/// <summary>
/// What a build makes is whole or not there, whatever ends it: a full disk, a key or a power cut. Later ones rely on that.
/// </summary>
public static class BuildOutput
{
    /// <summary>How Linux, macOS and Windows say that a file is in another's hands.</summary>
    private static readonly int[] _sharingViolations = [11, 35, unchecked((int)0x80070020)];

    public static void Write(string file, Action<Stream> write)
    {
        var partial = $"{file}.{Guid.NewGuid():N}"; // other builds may write the same file
        try
        {
            // A dying disk takes everything. Only whoever waits for each piece hears its refusal, so they are large.
            using (var stream = File.Create(partial, 1 << 20, FileOptions.WriteThrough))
            {
                write(stream);
                stream.Flush(flushToDisk: true); // or a name may be kept, and not what it stands for
            }
            File.Move(partial, file, overwrite: true);
        }
        finally
        {
            File.Delete(partial); // what found no room
        }
    }

    public static void Write(string file, IEnumerable<string> lines) => Write(file, into =>
    {
        using var writer = new StreamWriter(into, leaveOpen: true);
        foreach (var line in lines) writer.WriteLine(line);
    });

    /// <summary>
    /// Makes the folder, and waits while another build fills it, which leaves little to do. What is partial there belongs to nobody then.
    /// </summary>
    public static IDisposable LockFolder(string folder)
    {
        Directory.CreateDirectory(folder);
        var mark = Path.TrimEndingDirectorySeparator(folder) + ".lock";
        while (true)
        {
            try
            {
                return new FileStream(mark, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException fault) when (_sharingViolations.Contains(fault.HResult)) // a disk that takes no files is none to wait for
            {
                Task.Delay(100).Wait();
            }
        }
    }

    /// <summary>Ends the program in words when a disk is full, or a file may not be written.</summary>
    public static void ReportFileErrors() => AppDomain.CurrentDomain.UnhandledException += static (_, end) =>
    {
        var fault = end.ExceptionObject as Exception;
        if (fault is AggregateException several) fault = several.Flatten().InnerException;
        if (fault is not (IOException or UnauthorizedAccessException)) return;
        Console.Error.WriteLine($"Content: error: {fault.Message}");
        Environment.Exit(1);
    };
}
