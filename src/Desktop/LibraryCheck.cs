using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Fernhallow.Engine;

namespace Fernhallow.Desktop;

/// <summary>
/// Tells the player when a library of the program is missing or cut short: programs against viruses take away just such files. Or none is,
/// but an old Linux lacks what one of them asks for, or another program holds it. Any of them may be the one, so what finds it out needs no
/// other, and each way to tell it may fail.
/// </summary>
internal static partial class LibraryCheck
{
    private const string Title = "Fernhallow";

    /// <summary>They ask for the newest Linux of all, and every game needs them.</summary>
    private static readonly string[] _newestDependencies = ["libSDL3.so", "libe_sqlite3.so"];

    /// <summary>Before the program's first line, which doesn't load without them.</summary>
    [ModuleInitializer]
    internal static void Check()
    {
        var damaged = FindDamagedLibrary(AppContext.BaseDirectory);
        if (damaged != "")
        {
            DisableSystemLanguages();
            ShowErrorAndExit(IsSystemLanguage("es") ? GameStartupMessages.GameDamagedSpanish
                : GameStartupMessages.GameDamagedEnglish, damaged);
        }
        else if (OperatingSystem.IsLinux() && FindTooNewLibrary(AppContext.BaseDirectory) is { } lack)
        {
            ShowErrorAndExit(IsSystemLanguage("es") ? GameStartupMessages.SystemTooOldSpanish
                : GameStartupMessages.SystemTooOldEnglish, lack);
        }
        else if (OperatingSystem.IsWindows() && FindLockedLibrary(AppContext.BaseDirectory) is { } held)
        {
            ShowErrorAndExit(IsSystemLanguage("es") ? GameStartupMessages.LibraryLockedSpanish
                : GameStartupMessages.LibraryLockedEnglish, held);
        }
    }

    private static void ShowErrorAndExit(string words, string about)
    {
        var text = words.Replace("{0}", about);
        _ = Try(() => WriteToTerminal(text)) || Try(() => ShowMessageBox(text, about)) || ShowDesktopDialog(text)
            || Try(() => WriteErrorFile(about));
        Environment.Exit(1);
    }

    /// <summary>What looks for the system's languages may be the one that is damaged.</summary>
    private static void DisableSystemLanguages()
    {
        if (OperatingSystem.IsLinux()) AppContext.SetSwitch("System.Globalization.Invariant", true);
    }

    /// <summary>Windows loads nothing that another program holds. Most let go in a moment.</summary>
    private static string? FindLockedLibrary(string folder)
    {
        if (!File.Exists(folder + "libraries.txt")) return null; // nobody has published it
        foreach (var library in Directory.GetFiles(folder, "*.dll"))
        {
            for (var look = 0; ; look++)
            {
                try
                {
                    File.OpenHandle(library).Dispose();
                    break;
                }
                catch (UnauthorizedAccessException)
                {
                    break; // whoever needs it tells that
                }
                catch (IOException)
                {
                    if (look == 50) return library;
                    Task.Delay(200).Wait();
                }
            }
        }
        return null;
    }

    /// <returns>What the system says that it lacks.</returns>
    private static string? FindTooNewLibrary(string folder)
    {
        foreach (var name in _newestDependencies)
        {
            if (!File.Exists(folder + name) || NativeLibrary.TryLoad(folder + name, out _)) continue;
            DisableSystemLanguages(); // the reason would ask for them
            try
            {
                NativeLibrary.Load(folder + name);
            }
            catch (DllNotFoundException fault)
            {
                foreach (var line in fault.Message.Split('\n'))
                    if (line.Contains("GLIBC_")) return line;
                // It lacks something else, and whoever needs it tells that.
            }
        }
        return null;
    }

    /// <returns>One in each line.</returns>
    private static string FindDamagedLibrary(string folder)
    {
        var damaged = "";
        try
        {
            var (list, part) = (folder + "libraries.txt", new byte[1 << 18]);
            if (!File.Exists(list)) return ""; // nobody has published it
            foreach (var line in File.ReadAllLines(list))
            {
                if (line.Split(' ') is not [var length, var name]) continue;
                var (file, least) = (new FileInfo(folder + name), 0L);
                foreach (var digit in length) least = least * 10 + digit - '0'; // numbers would ask for the system's languages
                if (!file.Exists || file.Length < least || IsRefused(file.FullName, part)) damaged += file.FullName + "\n";
            }
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Somebody else reads the list just now.
        }
        return damaged;
    }

    /// <summary>The system reads a library when its lines are needed, and ends a program without a word when the disk refuses
    /// them.</summary>
    private static bool IsRefused(string library, byte[] part)
    {
        const int isHeld = unchecked((int)0x80070020), isLocked = isHeld + 1;
        try
        {
            using var file = File.OpenHandle(library);
            for (long at = 0, count; (count = RandomAccess.Read(file, part, at)) > 0;) at += count;
            return false;
        }
        catch (UnauthorizedAccessException)
        {
            return false; // whoever needs it tells that
        }
        catch (IOException fault)
        {
            return fault.HResult is not (isHeld or isLocked);
        }
    }

    /// <summary>As .NET finds it out where it has the system's languages.</summary>
    private static bool IsSystemLanguage(string language)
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
    private static bool WriteToTerminal(string text)
    {
        Console.Error.WriteLine(text);
        return DesktopSession.IsOutputVisible;
    }

    private static unsafe bool ShowMessageBox(string text, string about)
    {
        const uint error = 0x10;
        if (!OperatingSystem.IsWindows()) return !about.Contains("libSDL3") && ShowSimpleMessageBox(error, Title, text, 0) != 0;
        fixed (char* words = text, title = Title) return MessageBox(0, words, title, error) != 0; // strings would need another library
    }

    /// <summary>Each desktop of Linux brings a program of its own for it.</summary>
    private static bool ShowDesktopDialog(string text) =>
        Try(() => Start("zenity", "--error", "--no-markup", "--title", Title, "--text", text))
        || Try(() => Start("kdialog", "--title", Title, "--error", text))
        || Try(() => Start("xmessage", "-center", "-xrm", "*international: true", "-title", Title, text))
        || Try(() => Start("notify-send", Title, text));

    private static bool Start(string program, params string[] arguments) => Process.Start(program, arguments) != null;

    /// <summary>For whoever may help.</summary>
    private static bool WriteErrorFile(string about)
    {
        Directory.CreateDirectory(App.PersistentFolder);
        ErrorFile.WriteTo(App.PersistentFolder);
        Log.Error($"The game can't load its libraries: {about}");
        return true;
    }

    [LibraryImport("SDL3", EntryPoint = "SDL_ShowSimpleMessageBox", StringMarshalling = StringMarshalling.Utf8)]
    private static partial byte ShowSimpleMessageBox(uint kind, string title, string text, nint window);

    [LibraryImport("user32", EntryPoint = "MessageBoxW")]
    private static unsafe partial int MessageBox(nint window, char* text, char* title, uint kind);
}
