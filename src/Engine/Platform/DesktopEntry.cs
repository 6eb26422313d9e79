using System.Text;

namespace Fernhallow.Engine;

/// <summary>
/// Desktop file that describes the program to the desktops of Linux. Without this file, they show the program's id instead of its name, and
/// a generic icon. The file also adds the game to the player's list of programs.
/// </summary>
public static class DesktopEntry
{
    /// <summary>
    /// Writes the file, and updates it if the game's folder has moved. It never has to be deleted, because desktops ignore a program that
    /// is missing.
    /// </summary>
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
            Log.Info($"The desktop entry of the game can't be written: {exception.Message}");
        }
    }

    /// <summary>
    /// Returns the text of the file. The icon lies next to the program and has the same name. The lines must end with \n, whatever the line
    /// endings of this source file are.
    /// </summary>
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

    /// <summary>
    /// Puts a path in quotes, as in a shell. Each percent sign is doubled, because a single one would begin a placeholder.
    /// </summary>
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
