namespace Fernhallow.Tools;

/// <summary>
/// What a build makes is whole or not there, whatever ends it: a full disk, a key or a power cut. Later ones rely on that.
/// </summary>
public static class Whole
{
    public static void Write(string file, Action<Stream> write)
    {
        var partial = $"{file}.{Guid.NewGuid():N}"; // other builds may write the same file
        try
        {
            using (var stream = File.Create(partial))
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
    public static IDisposable Alone(string folder)
    {
        Directory.CreateDirectory(folder);
        var mark = Path.TrimEndingDirectorySeparator(folder) + ".lock";
        if (!File.Exists(mark)) File.WriteAllBytes(mark, []); // a folder that takes no files is none to wait for
        while (true)
        {
            try
            {
                return new FileStream(mark, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(mark))
            {
                Task.Delay(100).Wait();
            }
        }
    }
}
