using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Fernhallow.Engine;

namespace Fernhallow.Desktop;

/// <summary>
/// Checks at startup whether libraries are missing, truncated or locked, for example by an antivirus program, or need a newer Linux. If so,
/// the player sees a message, and the program ends. This class uses none of the libraries, because any of them may be damaged. For the same
/// reason, it tries several ways to show the message.
/// </summary>
internal static partial class LibraryCheck
{
    private const string Title = "Fernhallow";

    /// <summary>Libraries that require a newer glibc than the game's other libraries. They are loaded whenever the game starts.</summary>
    private static readonly string[] _newestDependencies = ["libSDL3.so", "libe_sqlite3.so"];

    /// <summary>Runs before the first line of the program, because that line can't be loaded without the libraries.</summary>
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
        else if (OperatingSystem.IsLinux() && FindTooNewLibrary(AppContext.BaseDirectory) is { } missingVersion)
        {
            ShowErrorAndExit(IsSystemLanguage("es") ? GameStartupMessages.SystemTooOldSpanish
                : GameStartupMessages.SystemTooOldEnglish, missingVersion);
        }
        else if (OperatingSystem.IsWindows() && FindLockedLibrary(AppContext.BaseDirectory) is { } locked)
        {
            ShowErrorAndExit(IsSystemLanguage("es") ? GameStartupMessages.LibraryLockedSpanish
                : GameStartupMessages.LibraryLockedEnglish, locked);
        }
    }

    private static void ShowErrorAndExit(string words, string about)
    {
        var text = words.Replace("{0}", about);
        _ = Try(() => WriteToTerminal(text)) || Try(() => ShowMessageBox(text, about)) || ShowDesktopDialog(text)
            || Try(() => WriteErrorFile(about));
        Environment.Exit(1);
    }

    /// <summary>Turns off the system's language data, because the library that reads it may be the damaged one.</summary>
    private static void DisableSystemLanguages()
    {
        if (OperatingSystem.IsLinux()) AppContext.SetSwitch("System.Globalization.Invariant", true);
    }

    /// <summary>
    /// Finds a library that another program has locked. Windows can't load such a library. Waits up to ten seconds until it is released.
    /// </summary>
    /// <returns>Path of the locked library, or null.</returns>
    private static string? FindLockedLibrary(string folder)
    {
        if (!File.Exists(folder + "libraries.txt")) return null; // only a published build has this list, and only its libraries are checked
        foreach (var library in Directory.GetFiles(folder, "*.dll"))
        {
            for (var attempt = 0; ; attempt++)
            {
                try
                {
                    File.OpenHandle(library).Dispose();
                    break;
                }
                catch (UnauthorizedAccessException)
                {
                    break; // the error will be reported when the library is loaded
                }
                catch (IOException)
                {
                    if (attempt == 50) return library;
                    Task.Delay(200).Wait();
                }
            }
        }
        return null;
    }

    /// <returns>The system's message that names the missing version of glibc, or null.</returns>
    private static string? FindTooNewLibrary(string folder)
    {
        foreach (var name in _newestDependencies)
        {
            if (!File.Exists(folder + name) || NativeLibrary.TryLoad(folder + name, out _)) continue;
            DisableSystemLanguages(); // must come first, because reading the exception's message would load the language data
            try
            {
                NativeLibrary.Load(folder + name);
            }
            catch (DllNotFoundException exception)
            {
                foreach (var line in exception.Message.Split('\n'))
                    if (line.Contains("GLIBC_")) return line;
                // Any other missing dependency is reported when the library is loaded.
            }
        }
        return null;
    }

    /// <returns>Paths of all damaged libraries, one in each line; empty if there are none.</returns>
    private static string FindDamagedLibrary(string folder)
    {
        var damaged = "";
        try
        {
            var (list, part) = (folder + "libraries.txt", new byte[1 << 18]);
            if (!File.Exists(list)) return ""; // only a published build has this list
            foreach (var line in File.ReadAllLines(list))
            {
                if (line.Split(' ') is not [var length, var name]) continue;
                var (file, minimumLength) = (new FileInfo(folder + name), 0L);
                // The number is read digit by digit, because int.Parse would load the system's language data.
                foreach (var digit in length) minimumLength = minimumLength * 10 + digit - '0';
                if (!file.Exists || file.Length < minimumLength || IsRefused(file.FullName, part)) damaged += file.FullName + "\n";
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Another program has the list open, so the check is skipped.
        }
        return damaged;
    }

    /// <summary>
    /// Whether the disk can't read the library. The whole file is read here, because the system would read some parts only later, and end
    /// the program without a message if that failed.
    /// </summary>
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
            return false; // the error will be reported when the library is loaded
        }
        catch (IOException exception)
        {
            return exception.HResult is not (isHeld or isLocked);
        }
    }

    /// <summary>
    /// Whether the system's language is the given one. On Linux the environment variables are read here, because .NET ignores them while
    /// its language data is turned off.
    /// </summary>
    private static bool IsSystemLanguage(string language)
    {
        var systemLanguage = CultureInfo.CurrentUICulture.Name;
        foreach (var name in (string[])["LANG", "LC_MESSAGES", "LC_ALL"])
            if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable(name) is { Length: > 0 } value) systemLanguage = value;
        return systemLanguage.StartsWith(language, StringComparison.Ordinal);
    }

    private static bool Try(Func<bool> show)
    {
        try
        {
            return show();
        }
        catch (Exception)
        {
            return false;
        }
    }

    /// <summary>Writes the text to the terminal. Returns false if the player can't see the terminal.</summary>
    private static bool WriteToTerminal(string text)
    {
        Console.Error.WriteLine(text);
        return DesktopSession.IsOutputVisible;
    }

    private static unsafe bool ShowMessageBox(string text, string about)
    {
        const uint error = 0x10;
        if (!OperatingSystem.IsWindows()) return !about.Contains("libSDL3") && ShowSimpleMessageBox(error, Title, text, 0) != 0;
        // The message box gets pointers instead of strings, because the conversion of strings would need another library.
        fixed (char* words = text, title = Title) return MessageBox(0, words, title, error) != 0;
    }

    /// <summary>Shows the message with the first dialog program that is installed. The Linux desktops have different ones.</summary>
    private static bool ShowDesktopDialog(string text) =>
        Try(() => Start("zenity", "--error", "--no-markup", "--title", Title, "--text", text))
        || Try(() => Start("kdialog", "--title", Title, "--error", text))
        || Try(() => Start("xmessage", "-center", "-xrm", "*international: true", "-title", Title, text))
        || Try(() => Start("notify-send", Title, text));

    private static bool Start(string program, params string[] arguments) => Process.Start(program, arguments) != null;

    /// <summary>Writes the cause of the failed start to the error file, which the player can send to the support team.</summary>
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
