using System.Globalization;
using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>The program and the machine it runs on.</summary>
public static class App
{
    private static readonly string[] _schemes = [Uri.UriSchemeHttps, Uri.UriSchemeHttp, Uri.UriSchemeMailto];

    private static volatile TaskCompletionSource? _frontRequest;

    public static string Version { get; } =
        Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion.Split('+')[0]
            ?? "1.0.0";

    public static string ProductName { get; set; } =
        Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyProductAttribute>()?.Product ?? "Game";

    /// <summary>Names the program to the system.</summary>
    public static string Id { get; set; } = $"org.{ProductName.ToLowerInvariant()}.game";

    /// <summary>The picture that stands for the program on the desktop.</summary>
    public static string? Icon { get; set; }

    /// <summary>What the maker calls the machine. Never its name in the network, which often is its owner's.</summary>
    public static string DeviceModel { get; } = $"{ReadModel() ?? "Computer"} ({RuntimeInformation.OSArchitecture})";

    public static string OSDescription { get; } = RuntimeInformation.OSDescription;

    public static int MemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>From 0 to 1; 1 without a battery.</summary>
    public static float Battery => Services.Battery;

    public static TimeSpan UtcOffset => Time.Device.GetLocalNow().Offset;

    public static bool NetworkReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>The system's language and country, such as "pt-BR"; empty where it names none.</summary>
    public static string Locale { get; internal set; } = CultureInfo.CurrentUICulture.Name;

    /// <summary>Where the program lies. Windows marks a long path, and behind its mark finds no file with a slash before its name; where
    /// the mark is needed it comes back by itself.</summary>
    public static string Folder { get; } = AppContext.BaseDirectory.Replace(@"\\?\UNC\", @"\\").Replace(@"\\?\", "");

    /// <summary>Where everything lives that outlasts the process.</summary>
    public static string PersistentFolder { get; set; } = Path.Combine(UserFolder.DataFolder, ProductName);

    /// <summary>Where the player looks for pictures.</summary>
    public static string PicturesFolder => Path.Combine(Services.PicturesFolder ?? PersistentFolder, ProductName);

    /// <summary>That folder lies where players keep all their pictures.</summary>
    public static bool HasPictures => Services.PicturesFolder != null;

    /// <summary>For files that may be gone tomorrow. It is the player's own: others could lay traps in a folder that all share.</summary>
    public static string TemporaryFolder => Path.Combine(PersistentFolder, "temporary");

    /// <summary>The same on every start, and not part of the preferences: deleting a save makes no new device.</summary>
    public static string DeviceId => field ??= ReadDeviceId();

    public static string Clipboard { get => Services.Clipboard; set => Services.Clipboard = value; }

    internal static DesktopServices Services { get; set; } = new();

    /// <summary>Opens a web or mail address. Anything else could start a program, and is refused.</summary>
    /// <param name="onFailed">The system found out later that it has no program for it.</param>
    public static bool OpenAddress(string address, Action? onFailed = null)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && _schemes.Contains(uri.Scheme))
            return Services.Open(uri.AbsoluteUri, onFailed);
        Log.Warning($"Not a web or mail address: {address}");
        return false;
    }

    /// <summary>Shows a folder in the system's own program for files. A file is refused: opening it could start something.</summary>
    /// <inheritdoc cref="OpenAddress"/>
    public static bool OpenFolder(string folder, Action? onFailed = null) =>
        Directory.Exists(folder) && Services.OpenFolder(Path.GetFullPath(folder), onFailed);

    /// <summary>A message of the desktop, for a player who has put the game aside. Where there are none, the taskbar blinks.</summary>
    public static void Notify(string title, string text) => Services.Notify(title, text);

    /// <summary>The messages that are still seen vanish.</summary>
    public static void ClearNotifications() => Services.ClearNotifications();

    /// <summary>Asks for the window, from any thread and also while the game is put aside.</summary>
    /// <returns>Ends when the game has answered: its process may live on without it.</returns>
    internal static Task BringToFront()
    {
        var call = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        return (Interlocked.CompareExchange(ref _frontRequest, call, null) ?? call).Task;
    }

    internal static void HandleBringToFront()
    {
        if (_frontRequest == null || Interlocked.Exchange(ref _frontRequest, null) is not { } call) return;
        Services.BringToFront();
        call.SetResult();
    }

    /// <summary>Asks the player before the window closes, and says whether it does. The end of a session never waits for it.</summary>
    public static Func<bool>? AskBeforeClosing { get; set; }

    public static void Quit() => Loop.RequestQuit();

    /// <summary>The player closes the window.</summary>
    internal static void Close()
    {
        if (AskBeforeClosing?.Invoke() != true) Quit();
        else if (Loop.IsPaused) BringToFront(); // nobody sees a question of a minimised window
    }

    private static string? ReadModel()
    {
        const string linux = "/sys/devices/virtual/dmi/id/product_name";
        const string windows = @"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\BIOS";
        try
        {
            var model = OperatingSystem.IsWindows() ? Microsoft.Win32.Registry.GetValue(windows, "SystemProductName", null) as string
                : File.Exists(linux) ? File.ReadAllText(linux).Trim() : null;
            return string.IsNullOrWhiteSpace(model) ? null : model;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            return null;
        }
    }

    internal static string ReadDeviceId()
    {
        var file = Path.Combine(PersistentFolder, "device");
        try
        {
            if (File.Exists(file) && Guid.TryParse(File.ReadAllText(file), out var known)) return known.ToString();
            var made = Guid.NewGuid().ToString();
            Directory.CreateDirectory(PersistentFolder);
            File.WriteAllText(file, made);
            return made;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The device id can't be kept: {exception.Message}");
            return Guid.NewGuid().ToString();
        }
    }
}
