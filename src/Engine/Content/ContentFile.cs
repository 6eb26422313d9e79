using System.Collections.Concurrent;

namespace Fernhallow.Engine;

/// <summary>
/// Reads the game's own texts, tables and fonts. If another program, such as a virus scanner, has locked a file, the game waits until it is
/// unlocked. In a player's build, these files stay in memory from the start, so that later locks have no effect.
/// </summary>
public static class ContentFile
{
    /// <summary>
    /// Number of attempts to read a file before an error is reported. There are ten attempts per second. If another program has locked the
    /// file, the game continues to try without a limit, except where waiting would freeze the game.
    /// </summary>
    private const int MaxAttempts = 100;

    /// <summary>Number of attempts before the player is told that the game is waiting. Most programs release a file earlier.</summary>
    private const int AttemptsUntilWarning = 10;

    private static readonly ConcurrentDictionary<string, string> _awaited = new();

    /// <summary>Waits between two attempts to read a file. Tests replace this function to save time.</summary>
#pragma warning disable RS0030 // the thread may sleep here, because the game can't continue without the file
    internal static Action WaitBeforeRetry { get; set; } = static () => Thread.Sleep(100);
#pragma warning restore RS0030

    /// <summary>Path of a file for which the start of the game has been waiting for some time, or null.</summary>
    internal static string? LockedFile => _awaited.Keys.FirstOrDefault();

    /// <summary>Content of all files that have passed the <see cref="InstallCheck"/>, by full path.</summary>
    internal static IReadOnlyDictionary<string, byte[]> VerifiedContent { get; set; } = new Dictionary<string, byte[]>();

    public static byte[] Read(string file) =>
    VerifiedContent.GetValueOrDefault(Path.GetFullPath(file)) ?? ReadWithRetry(file, File.ReadAllBytes);

    /// <summary>
    /// Reads a JSON file and removes the byte order mark. Some editors on Windows add this mark, but JSON readers don't accept it.
    /// </summary>
    public static byte[] ReadJson(string file) => Read(file) switch
    {
        [0xEF, 0xBB, 0xBF, .. var text] => text,
        var text => text,
    };

    public static string ReadText(string file)
    {
        using var reader = new StreamReader(new MemoryStream(Read(file)));
        return reader.ReadToEnd();
    }

    public static string[] ReadLines(string file)
    {
        using var reader = new StringReader(ReadText(file));
        var lines = new List<string>();
        while (reader.ReadLine() is { } line) lines.Add(line);
        return [.. lines];
    }

    /// <returns>Null while another program has locked the file.</returns>
    internal static byte[]? TryRead(string file)
    {
        try
        {
            return VerifiedContent.GetValueOrDefault(Path.GetFullPath(file)) ?? File.ReadAllBytes(file);
        }
        catch (IOException exception) when (ProcessLock.IsTaken(exception))
        {
            return null;
        }
    }

    /// <summary>Waits until no other program has locked the file. Returns immediately if the file doesn't exist.</summary>
    internal static void WaitUntilUnlocked(string file)
    {
        if (File.Exists(file)) ReadWithRetry(file, File.OpenRead).Dispose();
    }

    /// <exception cref="OperationCanceledException">The player has closed the game while it was waiting.</exception>
    private static T ReadWithRetry<T>(string file, Func<string, T> read)
    {
        try
        {
            for (var attempt = 1; ; attempt++)
            {
                try
                {
                    return read(file);
                }
                catch (IOException exception) when (File.Exists(file))
                {
                    var mayWait = ProcessLock.IsTaken(exception) && !Loop.FrameLock.IsHeldByCurrentThread;
                    if (attempt >= MaxAttempts && !mayWait) throw;
                    if (mayWait && Loop.QuitRequested) throw new OperationCanceledException();
                    if (mayWait && attempt == AttemptsUntilWarning && _awaited.TryAdd(file, file))
                        Log.Warning($"Another program has locked {file}. The game waits until it is unlocked.");
                }
                WaitBeforeRetry();
            }
        }
        finally
        {
            _awaited.TryRemove(file, out _);
        }
    }
}
