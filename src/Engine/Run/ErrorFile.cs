using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Fernhallow.Engine;

/// <summary>
/// Writes errors to a short file that players can send to support. The file must hold no personal data, so text between « and » is removed.
/// Put these marks around saved or typed text when you log it.
/// </summary>
public static partial class ErrorFile
{
    public const string FileName = "errors.txt";

    private const int MaxEntryLength = 4_000;
    private const int MaxFileLength = 200_000;

    /// <summary>
    /// Number of different errors that are written in one run of the game. An error that occurs in every frame counts once.
    /// </summary>
    private const int MaxErrorsPerRun = 100;

    private static readonly HashSet<string> _written = new(StringComparer.Ordinal);
    private static string _file = "";

    /// <summary>Path of the file, or null if there are no errors in it.</summary>
    public static string? FilePath => File.Exists(_file) ? _file : null;

    /// <summary>Starts to write errors to a file in this folder.</summary>
    public static void WriteTo(string folder)
    {
        Stop();
        _file = Path.Combine(folder, FileName);
        Log.Written += OnLogged;
    }

    internal static void Stop()
    {
        Log.Written -= OnLogged;
        _written.Clear();
    }

    /// <summary>Returns the text without user names, addresses, and the parts between « and ».</summary>
    internal static string RemovePersonalData(string text)
    {
        foreach (var (folder, name) in ((string, string)[])[
            (App.PersistentFolder, "SAVES"), (Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory), "GAME"),
            (Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), "HOME"), (Environment.UserName, "USER")])
        {
            if (folder.Length > 2) text = text.Replace(folder, name, StringComparison.OrdinalIgnoreCase);
        }
        return PersonalData().Replace(text, "…");
    }

    private static void OnLogged(LogLine line)
    {
        if (line.Level != LogLevel.Error || _written.Count == MaxErrorsPerRun || !_written.Add(line.Text)) return;
        try
        {
            var before = FilePath == null ? "" : File.ReadAllText(_file);
            if (before.Length > MaxFileLength) before = before[(before.IndexOf('\n', before.Length - MaxFileLength / 2) + 1)..];
            var head = _written.Count > 1 ? "" : $"\n{App.ProductName} {App.Version}, {App.OSDescription}, {App.DeviceModel}\n";
            var (now, text) = (Time.Device.GetUtcNow().ToString("u", CultureInfo.InvariantCulture), RemovePersonalData(line.Text));
            if (text.Length > MaxEntryLength) text = text[..MaxEntryLength];
            AtomicFile.Write(_file, Encoding.UTF8.GetBytes($"{before}{head}{now} {text}\n")); // if the disk is full, the old file stays
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The error is ignored, because the save system tells the player if the disk can't be written to.
        }
    }

    [GeneratedRegex("""«[^»]*»?|(?<=string )'[^']*'|(?<=https?://[^/\s]+/)[^\s"]+|(?<![^\s"'<>»])[^\s"'<>]+@[^\s"'<>]+""")]
    private static partial Regex PersonalData();
}
