namespace Fernhallow.Engine;

/// <summary>Log of the game. Colour tags in a text are written unchanged.</summary>
public static class Log
{
    private static readonly Lock _gate = new();

    /// <summary>Raised for every line, on the thread that writes it.</summary>
    public static event Action<LogLine>? Written;

    /// <summary>Number of errors since the process started.</summary>
    public static int Errors { get; private set; }

    /// <summary>Writer that receives each line, besides the subscribers of <see cref="Written"/>. Null for none.</summary>
    public static TextWriter? Output { get; set; } = Console.Error;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Logs an exception that ended one call of a hook, routine, callback or event handler.</summary>
    public static void Failure(object where, Exception exception) => Write(LogLevel.Error, $"{where}: {exception}");

    /// <summary>Writes a line. Errors are ignored, so that a full disk or a closed terminal doesn't stop the game.</summary>
    internal static void TryWriteLine(TextWriter? to, string text)
    {
        try
        {
            to?.WriteLine(text);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // A log that can't be written can't report its own error either.
        }
    }

    private static void Write(LogLevel level, string text)
    {
        lock (_gate)
        {
            if (level == LogLevel.Error) Errors++;
            TryWriteLine(Output, level == LogLevel.Info ? text : $"{level}: {text}");
            Written?.Invoke(new LogLine(level, text));
        }
    }
}
