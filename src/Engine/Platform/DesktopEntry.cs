using System.Text;

namespace Fernhallow.Engine;

/// <summary>
/// The file by which the desktops of Linux know a program: without it they call the game by its id, and give it any picture. It
/// also puts the game among the player's programs.
/// </summary>
public static class DesktopEntry
{
    /// <summary>Keeps it true, for the game's folder may have moved. Nobody has to clear it away: the desktops leave it out when that
    /// folder is gone.</summary>
    public static void Write()
    {
        if (!OperatingSystem.IsLinux() || Environment.ProcessPath is not { } program) return;
        var file = Path.Combine(UserFolder.DataFolder, "applications", App.Id + ".desktop");
        try
        {
            var text = Text(program);
            if (!File.Exists(file) || File.ReadAllText(file) != text) AtomicFile.Write(file, Encoding.UTF8.GetBytes(text));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The desktop doesn't learn the game's name: {exception.Message}");
        }
    }

    /// <summary>A picture of the same name lies beside the program. Its lines end as the desktops want them, whatever those of this file
    /// do.</summary>
    internal static string Text(string program) => $"""
        [Desktop Entry]
        Type=Application
        Name={App.ProductName}
        Exec={Plain(Quoted(program))}
        TryExec={Plain(program)}
        Icon={Plain(program)}.png
        StartupWMClass={App.Id}
        Categories=Game;Simulation;

        """.Replace("\r\n", "\n", StringComparison.Ordinal);

    private static string Plain(string value) => value.Replace("\\", "\\\\", StringComparison.Ordinal);

    /// <summary>As in a shell; a per cent sign alone would stand for something else.</summary>
    private static string Quoted(string path)
    {
        var quoted = new StringBuilder("\"");
        foreach (var letter in path)
        {
            if (letter is '"' or '`' or '$' or '\\') quoted.Append('\\');
            if (letter == '%') quoted.Append('%');
            quoted.Append(letter);
        }
        return quoted.Append('"').ToString();
    }
}
