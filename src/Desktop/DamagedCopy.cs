using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Fernhallow.Engine;

namespace Fernhallow.Desktop;

/// <summary>
/// Tells the player when a library of the program is missing or cut short: programs against viruses take away just such files. Any of them
/// may be the one, so what finds it out needs no other, and each way to tell it may fail.
/// </summary>
internal static partial class DamagedCopy
{
    private const string Title = "Fernhallow";

    /// <summary>Before the program's first line, which doesn't load without them.</summary>
    [ModuleInitializer]
    internal static void Check()
    {
        var damaged = FindDamaged(AppContext.BaseDirectory);
        if (damaged == "") return;
        // What looks for the system's languages may be the one.
        if (OperatingSystem.IsLinux()) AppContext.SetSwitch("System.Globalization.Invariant", true);
        var text = (Speaks("es") ? StartTexts.IsDamagedInSpanish : StartTexts.IsDamagedInEnglish).Replace("{0}", damaged);
        _ = Try(() => TellTerminal(text)) || Try(() => ShowBox(text, damaged)) || AskDesktop(text) || Try(() => Note(damaged));
        Environment.Exit(1);
    }

    /// <returns>One in each line.</returns>
    private static string FindDamaged(string folder)
    {
        var damaged = "";
        try
        {
            var list = folder + "libraries.txt";
            if (!File.Exists(list)) return ""; // nobody has published it
            foreach (var line in File.ReadAllLines(list))
            {
                if (line.Split(' ') is not [var length, var name]) continue;
                var (file, least) = (new FileInfo(folder + name), 0L);
                foreach (var digit in length) least = least * 10 + digit - '0'; // numbers would ask for the system's languages
                if (!file.Exists || file.Length < least) damaged += file.FullName + "\n";
            }
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Somebody else reads the list just now.
        }
        return damaged;
    }

    /// <summary>As .NET finds it out where it has the system's languages.</summary>
    private static bool Speaks(string language)
    {
        var spoken = CultureInfo.CurrentUICulture.Name;
        foreach (var name in (string[])["LANG", "LC_MESSAGES", "LC_ALL"])
            if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable(name) is { Length: > 0 } told) spoken = told;
        return spoken.StartsWith(language, StringComparison.Ordinal);
    }

    private static bool Try(Func<bool> tell)
    {
        try
        {
            return tell();
        }
        catch (Exception)
        {
            return false;
        }
    }

    /// <returns>Whether somebody reads it there.</returns>
    private static bool TellTerminal(string text)
    {
        Console.Error.WriteLine(text);
        return !Console.IsErrorRedirected;
    }

    private static unsafe bool ShowBox(string text, string damaged)
    {
        const uint error = 0x10;
        if (!OperatingSystem.IsWindows()) return !damaged.Contains("libSDL3") && ShowSimpleMessageBox(error, Title, text, 0) != 0;
        fixed (char* words = text, title = Title) return MessageBox(0, words, title, error) != 0; // strings would need another library
    }

    /// <summary>Each desktop of Linux brings a program of its own for it.</summary>
    private static bool AskDesktop(string text) =>
        Try(() => Start("zenity", "--error", "--no-markup", "--title", Title, "--text", text))
        || Try(() => Start("kdialog", "--title", Title, "--error", text))
        || Try(() => Start("xmessage", "-center", "-xrm", "*international: true", "-title", Title, text))
        || Try(() => Start("notify-send", Title, text));

    private static bool Start(string program, params string[] arguments) => Process.Start(program, arguments) != null;

    /// <summary>For whoever may help.</summary>
    private static bool Note(string damaged)
    {
        Directory.CreateDirectory(App.PersistentFolder);
        ErrorFile.Keep(App.PersistentFolder);
        Log.Error($"This copy is damaged: {damaged}");
        return true;
    }

    [LibraryImport("SDL3", EntryPoint = "SDL_ShowSimpleMessageBox", StringMarshalling = StringMarshalling.Utf8)]
    private static partial byte ShowSimpleMessageBox(uint kind, string title, string text, nint window);

    [LibraryImport("user32", EntryPoint = "MessageBoxW")]
    private static unsafe partial int MessageBox(nint window, char* text, char* title, uint kind);
}
