namespace Fernhallow.Engine;

/// <summary>What developers can type into the <see cref="DevConsole"/>. It stays known for the whole process.</summary>
public static class DevCommands
{
    private static readonly SortedDictionary<string,
        (string About, Func<IReadOnlyList<string>, string?> Run)> _known = new(StringComparer.OrdinalIgnoreCase);

    /// <param name="about">What follows the name, and what it does: "AMOUNT gives coins".</param>
    /// <param name="run">Gets the words after the name, and answers with a line or nothing.</param>
    public static void Add(string name, string about, Func<IReadOnlyList<string>, string?> run) => _known[name] = (about, run);

    /// <summary>Runs one line and gives the answer. A command that fails answers with its fault.</summary>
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
        catch (Exception fault)
        {
            return $"{words[0]} failed: {fault.Message}";
        }
    }
}
