namespace Fernhallow.Engine;

/// <summary>The game's log. Colour tags in a text are kept letter for letter.</summary>
public static class Log
{
    private static readonly Lock _gate = new();

    /// <summary>Every line as it is written, from whatever thread wrote it.</summary>
    public static event Action<LogLine>? Written;

    /// <summary>How many errors there were since the start of the process.</summary>
    public static int Errors { get; private set; }

    /// <summary>Where lines go besides the listeners; null for nowhere.</summary>
    public static TextWriter? Output { get; set; } = Console.Error;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>An exception that ended one call of a hook, routine, callback or handler.</summary>
    public static void Failure(object where, Exception exception) => Write(LogLevel.Error, $"{where}: {exception}");

    /// <summary>What a full disk or a closed terminal doesn't take is left unsaid: the game plays on.</summary>
    internal static void TryWriteLine(TextWriter? to, string text)
    {
        try
        {
            to?.WriteLine(text);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // Nobody would hear of it either.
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
