namespace Fernhallow.Engine;

/// <summary>Commands that developers can type into the <see cref="DevConsole"/>. They stay registered for the whole process.</summary>
public static class DevCommands
{
    private static readonly SortedDictionary<string,
        (string About, Func<IReadOnlyList<string>, string?> Run)> _known = new(StringComparer.OrdinalIgnoreCase);

    /// <param name="about">Arguments and effect of the command, such as "AMOUNT gives coins".</param>
    /// <param name="run">Receives the words after the name, and returns a text to show or null.</param>
    public static void Add(string name, string about, Func<IReadOnlyList<string>, string?> run) => _known[name] = (about, run);

    /// <summary>Runs one line and returns the text to show. If the command throws an exception, this is the error message.</summary>
    public static string Run(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (words.Length == 0) return "";
        if (words[0].Equals("help", StringComparison.OrdinalIgnoreCase))
            return string.Join('\n', _known.Select(static c => $"{c.Key} {c.Value.About}").Prepend("help lists the commands"));
        if (!_known.TryGetValue(words[0], out var command)) return $"There is no command \"{words[0]}\". \"help\" lists them.";
        try
        {
            return command.Run(words[1..]) ?? "";
        }
        catch (Exception exception)
        {
            return $"{words[0]} failed: {exception.Message}";
        }
    }
}
