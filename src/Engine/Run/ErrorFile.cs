using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Fernhallow.Engine;

/// <summary>
/// Keeps errors in a file that players can send to whoever may help: short enough to read, and with nothing in it that is their own. So
/// whoever logs a piece of what they have saved or typed puts it between « and ».
/// </summary>
public static partial class ErrorFile
{
    public const string FileName = "errors.txt";

    private const int Longest = 4_000;
    private const int MaxEntries = 200_000;

    /// <summary>What fails in every frame says the same each time.</summary>
    private const int MaxInOneRun = 100;

    private static readonly HashSet<string> _written = new(StringComparer.Ordinal);
    private static string _file = "";

    /// <summary>Where to look for it, if something is in it.</summary>
    public static string? FilePath => File.Exists(_file) ? _file : null;

    /// <summary>Keeps the errors in this folder from now on.</summary>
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

    /// <summary>The text without names, addresses, and what lies between « and ».</summary>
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
        if (line.Level != LogLevel.Error || _written.Count == MaxInOneRun || !_written.Add(line.Text)) return;
        try
        {
            var before = FilePath == null ? "" : File.ReadAllText(_file);
            if (before.Length > MaxEntries) before = before[(before.IndexOf('\n', before.Length - MaxEntries / 2) + 1)..];
            var head = _written.Count > 1 ? "" : $"\n{App.ProductName} {App.Version}, {App.OSDescription}, {App.DeviceModel}\n";
            var (now, text) = (Time.Device.GetUtcNow().ToString("u", CultureInfo.InvariantCulture), RemovePersonalData(line.Text));
            if (text.Length > Longest) text = text[..Longest];
            AtomicFile.Write(_file, Encoding.UTF8.GetBytes($"{before}{head}{now} {text}\n")); // a full disk leaves what was there
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // A disk that takes no save takes no errors either; the player hears of it otherwise.
        }
    }

    [GeneratedRegex("""«[^»]*»?|(?<=string )'[^']*'|(?<=https?://[^/\s]+/)[^\s"]+|(?<![^\s"'<>»])[^\s"'<>]+@[^\s"'<>]+""")]
    private static partial Regex PersonalData();
}
