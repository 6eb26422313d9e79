using System.Collections.Concurrent;

namespace Fernhallow.Engine;

/// <summary>
/// Reads texts, tables and letters of the game itself. One that another program holds, as those do that look for viruses or keep copies,
/// is awaited. Those of a player's copy are kept from the start on: whoever holds them later stops nobody.
/// </summary>
public static class ContentFile
{
    /// <summary>How often a file is looked for, ten times a second, that can't be read though nobody holds it, or for which the game itself
    /// would stand still.</summary>
    private const int MaxAttempts = 100;

    /// <summary>Most let go before the player has to know.</summary>
    private const int AttemptsUntilWarning = 10;

    private static readonly ConcurrentDictionary<string, string> _awaited = new();

    /// <summary>Between two looks. A test need not wait for it.</summary>
#pragma warning disable RS0030 // nothing goes on without the file
    internal static Action WaitBeforeRetry { get; set; } = static () => Thread.Sleep(100);
#pragma warning restore RS0030

    /// <summary>A file for which the start has been waiting for a while. Null when there is none.</summary>
    internal static string? LockedFile => _awaited.Keys.FirstOrDefault();

    /// <summary>What was proven, by its whole path.</summary>
    internal static IReadOnlyDictionary<string, byte[]> VerifiedContent { get; set; } = new Dictionary<string, byte[]>();

    public static byte[] Read(string file) =>
    VerifiedContent.GetValueOrDefault(Path.GetFullPath(file)) ?? ReadWithRetry(file, File.ReadAllBytes);

    /// <summary>Some editors on Windows begin a file with a mark that no reader of JSON knows.</summary>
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

    /// <returns>Null while another program holds the file.</returns>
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

    /// <summary>Waits until a file can be opened. One that is missing is nobody's.</summary>
    internal static void WaitUntilUnlocked(string file)
    {
        if (File.Exists(file)) ReadWithRetry(file, File.OpenRead).Dispose();
    }

    /// <exception cref="OperationCanceledException">The player has ended the game meanwhile.</exception>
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
                        Log.Warning($"Another program holds {file}: the game waits for it.");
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
